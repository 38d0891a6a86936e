using System.Collections;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Story;
using Hitline.Rules.Config;

namespace Hitline.Game.Play;

/// <summary>Stores whether an object of a cutscene has been played, and whether the player may skip it.</summary>
public sealed class InGameAnimationControl : Component
{
    public bool canIgnore = true;
    public bool isPlayed;
}

/// <summary>
/// Plays the cutscenes of a stage before its song, after it and after a loss: one object after another, each once. The rest of
/// the screen is hidden meanwhile, and the player may skip them.
/// </summary>
public class StageAnimations : RunPiece
{
    List<Node> playing = [];
    InGameAnimationControl? current;
    Coroutine? task;
    Action? onAnimationFinished;

    /// <summary>Whether cutscenes are skipped without being shown, as in a run that nobody watches.</summary>
    public bool IsSkipped { get; set; }

    public bool IsPlaying => task is { IsDone: false };

    /// <summary>Removes dialogues and films, which tell the story, and keeps the other animations.</summary>
    public static List<Node> WithoutStory(List<Node> animations) =>
        animations.FindAll(animation => animation.Find<Dialog>(withHidden: true) is null && animation.Get<FilmScreen>() is null);

    /// <param name="music">Path of a file in the content folder; empty for none.</param>
    /// <param name="onDone">Called after the last animation; at once if there is nothing to play.</param>
    public virtual void Play(List<Node> animations, string music, Action onDone)
    {
        var isWanted = GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY != 0 || Controller.Setup.Mode.IsStory;
        if (animations.Count == 0 || !isWanted || IsSkipped)
        {
            onDone();
            return;
        }
        (playing, onAnimationFinished) = (animations, onDone);
        Controller.gameUI?.StartAnimation();
        if (music.Length > 0) AudioManager2.Instance.PlayBGMusicTemp(Resources.Find<Sound>(music), fade: true);
        task = Controller.Run(PlayAnimationSequence());
    }

    /// <summary>Skips everything up to the first object that can't be skipped. Does nothing while such an object plays.</summary>
    public void SkipAnimation()
    {
        if (!IsPlaying || current is { canIgnore: false }) return;
        foreach (var animation in playing)
        {
            var control = animation.GetOrAddComponent<InGameAnimationControl>();
            if (control.isPlayed)
            {
                animation.Active = false;
                continue;
            }
            if (!control.canIgnore) break;
            control.isPlayed = true;
        }
        task!.Stop();
        task = Controller.Run(PlayAnimationSequence());
    }

    /// <summary>Plays one object to its end: a dialogue, a film or an animation.</summary>
    protected IEnumerator PlayStageAnimation(Node animation)
    {
        if (animation.Find<Dialog>(withHidden: true) is { } dialog)
        {
            animation.Active = true;
            var isOver = false;
            dialog.Load($"maps/{Controller.Setup.Song.id}Dialogue", () => isOver = true);
            while (!isOver) yield return null;
            animation.Active = false;
        }
        else if (animation.Get<FilmScreen>() is { } film)
        {
            if (!film.Open()) yield break;
            while (!film.IsReady) yield return null;
            film.Play();
            animation.Active = true;
            while (!film.IsOver) yield return null;
            animation.Active = false;
        }
        else if (animation.Get<Animator>() is { StateMachine: { } motions } animator)
        {
            animation.Active = true;
            yield return Wait.For(motions.States[0].Clip.Length / Math.Max(0.01f, animator.StateSpeed));
            animation.Active = false;
        }
    }

    IEnumerator PlayAnimationSequence()
    {
        foreach (var animation in playing)
        {
            var control = animation.GetOrAddComponent<InGameAnimationControl>();
            if (control.isPlayed) continue;
            current = control;
            control.isPlayed = true;
            yield return PlayStageAnimation(animation);
        }
        current = null;
        task = null;
        AudioManager2.Instance.StopBGM();
        Controller.gameUI?.EndAnimation();
        onAnimationFinished!();
    }
}
