using Hitline.Base;

namespace Hitline.Rules.Stages;

/// <summary>Reads the events of a song that come from files. Files that can't be read are logged and left out.</summary>
sealed class StageEventFiles(StageScript stage)
{
    public List<NoteEventData> Read() =>
    [
        .. Read(stage.asset, text => EventFiles.FromChart(Json.Parse(text), stage.isConvertEventV1ToV2)),
        .. Read(stage.eventJsonV2, text => EventFiles.FromEvents(Json.Parse(text))),
        .. Read(stage.eventLua, text => LuaEventScriptConverter.Convert(text, ReportLine)),
    ];

    void ReportLine(int line, string fault) => Log.Error($"{stage.eventLua}: line {line}: {fault}");

    static List<NoteEventData> Read(string file, Func<string, IEnumerable<NoteEventData>> read)
    {
        if (file.Length == 0) return [];
        try
        {
            var text = Folder.Content.ReadText(file) ?? throw new FormatException("there is no such file");
            return [.. read(text)];
        }
        catch (FormatException error)
        {
            Log.Error($"{file}: {error.Message}");
            return [];
        }
    }
}
