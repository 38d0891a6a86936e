namespace Hitline.Base;

/// <summary>Reads files of the content folder into records.</summary>
public static class ContentFile
{
    /// <summary>Null if the file is missing or not JSON. Values that don't fit keep their defaults. Faults are logged.</summary>
    public static T? Read<T>(string name) where T : class
    {
        if (Folder.Content.Read(name) is not { } bytes)
        {
            Log.Error($"{name} is missing");
            return null;
        }
        try
        {
            var reader = new RecordReader(name);
            var record = reader.Read<T>(Json.Parse(bytes));
            foreach (var problem in reader.Problems) Log.Error(problem);
            return record;
        }
        catch (FormatException error)
        {
            Log.Error($"{name}: {error.Message}");
            return null;
        }
    }
}
