System.Console.WriteLine("Hitline");
