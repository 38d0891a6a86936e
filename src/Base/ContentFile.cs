namespace Hitline.Base;

/// <summary>A file of the content folder, read into a record.</summary>
public static class ContentFile
{
    /// <summary>None when it is missing or no JSON. What doesn't fit keeps its start value; all of it is told in the log.</summary>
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
