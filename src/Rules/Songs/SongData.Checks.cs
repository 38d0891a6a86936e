using System.Globalization;
using System.Text;

namespace Hitline.Rules.Songs;

// Checks for people who edit catalogues. Both return an empty text if everything is correct.
public sealed partial class SongData
{
    public string CheckSongData()
    {
        var report = new StringBuilder();
        foreach (var song in listSong)
        {
            var other = listSong.Find(one => one.weekId == song.weekId && one.isIncludeInBuild != song.isIncludeInBuild);
            if (other is null) continue;
            report.Append("Song data error week id (isIncludeInBuild khac nhau giua cac bai): ")
                .Append(CultureInfo.InvariantCulture, $"{other.weekId} song id : {other.id}")
                .Append(" (some songs of the week ship, others don't)");
        }

        foreach (var week in listSong.Where(song => !song.isFreePlayOnly).GroupBy(song => song.weekId.ToLowerInvariant()))
            if (week.Count() > 5)
                report.Append(CultureInfo.InvariantCulture, $"\nSong data error week id (qua 5 bai) : {week.First().weekId}")
                    .Append(CultureInfo.InvariantCulture, $"  song id : {week.First().id} (more than 5 songs)");

        foreach (var songs in listSong.GroupBy(song => song.id.ToLowerInvariant()))
            if (songs.Count() > 1)
                report.Append("\nSong data error id bi lap lai: ")
                    .Append(CultureInfo.InvariantCulture, $"{songs.First().id} song id : {songs.First().id}")
                    .Append(" kiem tra xem co bi trung lap map giua 2 mod khong? (the id is used twice)");

        foreach (var song in listSong)
            if (song.myCharacterIcon.Length == 0 || song.opCharacterIcon.Length == 0)
                report.Append(CultureInfo.InvariantCulture, $"\nSong data error id icon null: {song.id} song id : {song.id}")
                    .Append(song.myCharacterIcon.Length == 0 ? " player " : "")
                    .Append(song.opCharacterIcon.Length == 0 ? " op " : "");

        foreach (var song in listSong)
            if (song.isIncludeInBuild && (song.isFastFollow || song.isInstallTime))
                report.Append("\nSong data error id khong co trong build nhung co trong bundle: ")
                    .Append(CultureInfo.InvariantCulture, $"song id : {song.id}")
                    .Append(" (it ships with the game, but is marked as a download)");
        return report.ToString();
    }

    public string CheckDownloadLinks()
    {
        const float MaxMegabytes = 20;
        var report = new StringBuilder();
        var lost = listSong.FindAll(song => song.NeedToAddDownloadLink);
        if (lost.Count > 0) report.Append("Song data error id not include in build but not have download link: ");
        foreach (var song in lost)
            report.Append(CultureInfo.InvariantCulture, $"\n song id : {song.id} - week id : {song.weekId},");
        foreach (var song in listSong)
            if (song.bundleFileSize > MaxMegabytes)
                report.Append("\nSong data error id file size over 20MB: ")
                    .Append(CultureInfo.InvariantCulture, $"{song.id} song id : {song.id} - week id : {song.weekId},");
        return report.ToString();
    }
}
