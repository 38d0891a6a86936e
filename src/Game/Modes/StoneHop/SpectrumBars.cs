using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;

namespace Hitline.Game.Modes;

/// <summary>A row of bars on the horizon, behind the singers, that shows the spectrum of the music.</summary>
sealed class SpectrumBars : Visual
{
    const int Bars = 18, Samples = 512;
    const float LowestPitch = 55, Pitches = 6.5f; // in Hz, and the range above it in octaves
    const float Width = 0.34f, Gap = 0.06f, Height = 22, Highest = 1.1f, Foot = 0.08f, BehindDeck = 0.44f;

    /// <summary>Fraction of the distance to its new height that a bar still has to go after 1/60 s.</summary>
    const float Drag = 0.8f;

    static readonly Color color = Color.Hex("#8F7BE8").Fade(0.5f);

    readonly float[] heights = new float[Bars];

    public required Func<SoundSource> Music { get; init; }

    public static void Build(Node stage, Func<SoundSource> music)
    {
        var spectrum = new Node("spectrum", stage) { LocalPosition = new(0, Metrics.WaterLine + BehindDeck) };
        spectrum.Add(new SpectrumBars { Music = music, Order = Layers.CompanionOrder - 1 });
    }

    protected override void OnLateFrame()
    {
        var weight = 1 - MathF.Pow(Drag, 60 * GameTime.Delta);
        var music = Music();
        var sounds = music is { IsPlaying: true, Clip.IsReady: true };
        for (var i = 0; i < Bars; i++)
        {
            var pitch = LowestPitch * MathF.Pow(2, Pitches * i / Bars);
            var loudness = sounds ? Loudness(music.Clip!, music.Position, pitch) : 0;
            heights[i] += (Math.Min(Highest, loudness * Height) - heights[i]) * weight;
        }
    }

    protected override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        var rgba = DrawList.Pack(color);
        for (var i = 0; i < Bars; i++)
        {
            var left = (i - Bars / 2f) * (Width + Gap);
            list.Add(Sprite.White, matrix, left, 0, left + Width, Foot + heights[i], rgba);
        }
    }

    /// <summary>Returns how loud a pitch is at a position in the music, from 0 to 1, by the Goertzel algorithm.</summary>
    static float Loudness(Sound clip, double position, float pitch)
    {
        var frame = Math.Clamp((int)(position * clip.Rate), 0, Math.Max(0, clip.Frames - Samples));
        var first = frame * clip.Channels;
        var turn = 2 * MathF.Cos(MathF.Tau * pitch / clip.Rate);
        float before = 0, last = 0;
        for (var i = 0; i < Samples && first + i * clip.Channels < clip.Samples.Length; i++)
        {
            var next = clip.Samples[first + i * clip.Channels] / 32768f + turn * last - before;
            before = last;
            last = next;
        }
        return MathF.Sqrt(Math.Max(0, before * before + last * last - turn * before * last)) * 2 / Samples;
    }
}
