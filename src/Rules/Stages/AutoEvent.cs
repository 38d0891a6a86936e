using Hitline.Base;

namespace Hitline.Rules.Stages;

/// <summary>Additional events that come with each event of a given name. Their values are made from that event's.</summary>
public sealed class AutoEvent
{
    public string eventName = "";
    /// <summary>The additional events. "$1" to "$3" stand for values of the original event; empty ones are copied.</summary>
    public List<NoteEventItem> mappingEventItems = [];

    public IEnumerable<NoteEventItem> GetMappingNotes(NoteEventItem source)
    {
        string[] values = [source.mappingEventData1, source.mappingEventData2, source.mappingEventData3];
        foreach (var item in mappingEventItems)
        {
            var first = Fill(item.mappingEventData1, 0);
            var second = Fill(item.mappingEventData2, 1);
            var third = Fill(item.mappingEventData3, 2);
            yield return new()
            {
                eventName = item.eventName,
                noteID = item.noteID,
                noteTag = $"{item.eventName}_{first}_{second}_{third}",
                triggerType = item.triggerType,
                onTrigger = item.onTrigger,
                mappingEventData1 = first,
                mappingEventData2 = second,
                mappingEventData3 = third,
            };
        }

        // The digit after the first "$" decides which value is put in
        string Fill(string pattern, int index)
        {
            if (pattern.Length == 0) return values[index];
            var at = pattern.IndexOf('$');
            if (at < 0) return pattern;
            var number = at + 1 < pattern.Length ? pattern[at + 1] : ' ';
            if (!char.IsAsciiDigit(number))
                Log.ErrorOnce($"The autoEvents of '{eventName}': '{pattern}' has no number after '$'");
            return number is >= '1' and <= '3' ? pattern.Replace($"${number}", values[number - '1']) : values[index];
        }
    }
}
