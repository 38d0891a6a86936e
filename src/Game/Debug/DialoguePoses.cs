using Hitline.Base;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;
using Hitline.Rules.Story;

namespace Hitline.Game.Debug;

/// <summary>Finds poses in dialogues that their speaker doesn't have, and poses that would be shown as words.</summary>
public static class DialoguePoses
{
    /// <summary>Returns a line for each such pose. <see cref="Rules.Debug.ContentChecker"/> reports unreadable files.</summary>
    public static IEnumerable<string> FindFaults()
    {
        foreach (var file in Folder.Content.List("maps", ".txt"))
            foreach (var line in Read(file))
            {
                var speaker = PuppetRecord.FileOf(line.IsPlayers ? Cast.DefaultPlayer : line.Speaker);
                if (!Folder.Content.Has(speaker) || ContentFile.Read<PuppetRecord>(speaker) is not { } puppet) continue;
                var poses = new HashSet<string>(
                    PuppetMotions.Of(puppet).States.Select(state => state.Name), StringComparer.OrdinalIgnoreCase);
                if (line.Expression.Length > 0 && !poses.Contains(line.Expression))
                    yield return $"{file}: {line.Speaker} has no pose '{line.Expression}'";
                if (line.Expression.Length == 0 && poses.Contains(line.Text.Split(':')[0]))
                    yield return $"{file}: '{line.Text}' is shown with its pose, because another line has none";
            }
    }

    static DialogueLine[] Read(string file)
    {
        try
        {
            return DialogueLine.Read(Folder.Content.ReadText(file)!);
        }
        catch (FormatException)
        {
            return [];
        }
    }
}
