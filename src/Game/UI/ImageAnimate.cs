using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Plays a sequence of sprites, once or in a loop.</summary>
public sealed class ImageAnimate : Component
{
    Image? targetImage;
    SpriteView? targetRenderer;
    Sprite[] currentSprites = [];
    float frameTimer;
    int frameIndex;

    /// <summary>The sequence that plays by default.</summary>
    public Sprite[] spriteList = [];

    /// <summary>Further sequences, by name.</summary>
    public List<(string Name, Sprite[] Sprites)> dataList = [];

    /// <summary>Seconds per sprite; 0 to stay on the first one.</summary>
    public float timeChange;

    public bool isLoop = true;

    /// <summary>Whether the sequence starts automatically when first shown.</summary>
    public bool autoPlay = true;

    public bool isPlaying { get; private set; }

    public void Play() => Restart(spriteList);

    public void Play(string name)
    {
        foreach (var (known, sprites) in dataList)
        {
            if (known != name) continue;
            Restart(sprites);
            return;
        }
        Play();
    }

    /// <summary>Stops on the last sprite.</summary>
    public void Stop()
    {
        isPlaying = false;
        frameIndex = Math.Max(0, currentSprites.Length - 1);
        UpdateSprite(frameIndex);
    }

    public void UpdateSprite(int index)
    {
        if (currentSprites.Length == 0) return;
        var sprite = currentSprites[index % currentSprites.Length];
        if (targetImage.Exists()) targetImage.Sprite = sprite;
        if (targetRenderer.Exists()) targetRenderer.Sprite = sprite;
    }

    protected override void OnCreate()
    {
        (targetImage, targetRenderer) = (Get<Image>(), Get<SpriteView>());
        currentSprites = spriteList;
        if (autoPlay) Play();
    }

    protected override void OnFrame()
    {
        if (!isPlaying || currentSprites.Length == 0 || timeChange <= 0) return;
        frameTimer += GameTime.Delta;
        if (frameTimer <= timeChange) return;
        frameTimer -= timeChange;
        UpdateSprite(frameIndex++);
        if (frameIndex >= currentSprites.Length && !isLoop) isPlaying = false;
    }

    void Restart(Sprite[] sprites)
    {
        currentSprites = sprites;
        frameTimer = 0;
        frameIndex = 0;
        isPlaying = true;
        UpdateSprite(0);
    }
}
