namespace Hitline.Rules.Video;

/// <summary>An intro video and the part of it that plays, in seconds; an end of 0 or less is the end of the video.</summary>
public sealed record GameIntroData(string url, int startTime = 0, int endTime = 0);
