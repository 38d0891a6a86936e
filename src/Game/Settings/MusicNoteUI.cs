using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>A note of the calibration song. It falls onto the line when it is due, and stops where the player taps it.</summary>
public sealed class MusicNoteUI : Component
{
    /// <summary>Pixels above the line at which notes wait before they fall.</summary>
    const float WaitingHeight = 500;

    double startTime;
    double? touched;
    Node picture = null!;
    Label offsetTimeText = null!;

    public static MusicNoteUI Build(Node timeLine, float x, double startTime)
    {
        var node = timeLine.Box("note").Sized(0, 0).Left(x);
        var head = NoteSkin.Chosen().Lanes[0];
        var image = node.Picture("head", head.Head, scale: 0.41f);
        image.Color = head.Tint;
        var text = node.Text("offset", 30, Theme.Cream, Align.Center);
        text.Node.Sized(170, 42).Center(0, -208);
        var picture = image.Node.Center(0, WaitingHeight);
        return node.Add(new MusicNoteUI { startTime = startTime, picture = picture, offsetTimeText = text });
    }

    /// <param name="songTime">Current time of the song, in seconds.</param>
    /// <param name="offset">Note delay, in seconds.</param>
    /// <param name="speed">Falling speed, in pixels per second.</param>
    public void Follow(double songTime, double offset, float speed)
    {
        if (touched is null) MoveTo(speed * (startTime + offset - songTime));
    }

    /// <summary>Shows how late the note was tapped.</summary>
    /// <param name="delay">In seconds; null if the tap was for another note after all.</param>
    public void OnTouchedNote(double? delay, double offset, float speed)
    {
        if (delay == touched) return;
        touched = delay;
        offsetTimeText.Text = delay is { } late ? $"{Math.Floor(late * 1000)} ms" : "";
        if (delay is not null) MoveTo(speed * (offset - delay.Value));
    }

    void MoveTo(double height) => picture.MakeArea().Position = new(0, (float)Math.Min(WaitingHeight, height));
}
