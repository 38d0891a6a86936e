namespace Hitline.Base.Tests;

public class LogTests
{
    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }

    [Fact]
    public void Logging_to_a_closed_terminal_throws_no_exception()
    {
        var (usual, heard) = (Console.Error, new List<string>());
        void Hear(LogLevel level, string text) => heard.Add(text);
        Log.Written += Hear;
        Console.SetError(new ClosedTerminal());
        try
        {
            Log.Info("a song has ended");
        }
        finally
        {
            Console.SetError(usual);
            Log.Written -= Hear;
        }
        Assert.Contains("a song has ended", heard);
    }
}
