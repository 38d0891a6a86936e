using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.Play;

/// <summary>The scene in which a song is played.</summary>
public static class GameScene
{
    public static void Build(Node scene)
    {
        new Node("camera", scene).Add(new Camera { IsMain = true });
        var song = new Node("song", scene);
        var music = song.Add(new MusicController { musicPlayer = song.Add<MusicPlayer>() });
        new Node("run", scene).Add(new GameController { musicController = music });
        CommonPopup.Place(scene);
    }
}
