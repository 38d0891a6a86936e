using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Tests;

[Collection("Static state")]
public class ShippedSoundTests
{
    [Fact]
    public void Every_shipped_sound_can_be_played()
    {
        Loop.Reset();
        var files = new[] { "Audio", "MusicData" }.SelectMany(name => Directory.GetFiles(Folder.Content.PathOf(name)!)).ToList();
        Assert.NotEmpty(files);
        foreach (var piece in files.Chunk(8))
        {
            Sound[] sounds = [.. piece.Select(file => SoundSystem.Main.Load(file))];
            Assert.True(SpinWait.SpinUntil(() =>
            {
                Loop.Step(0.001);
                return sounds.All(sound => sound.IsReady || sound.Error != null);
            }, 60_000));
            Assert.All(sounds, sound => Assert.True(sound.IsReady && sound.Length > 0, $"{sound.Name}: {sound.Error}"));
            foreach (var sound in sounds) sound.Release();
        }
        Loop.Reset();
    }
}
