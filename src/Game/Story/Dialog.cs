using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>
/// A box in which characters talk: each line is typed letter by letter to the speaker's voice. A press shows the whole
/// line, the next one goes on. Whoever waits for the end is told once, also when there is nothing to say.
/// </summary>
public class Dialog : Component
{
    const float SecondsPerLetter = 0.05f, AutoRunPause = 1, NearMiddle = 2;

    DialogueLine[] lines = [];
    int currentIndex = -1;
    Action? onEnd;
    float typed, sinceVoice, sinceTyped;
    bool isTyping;
    Sound? voice;

    public required Label dialogText { get; init; }

    /// <summary>Name of the box's own dialogue, a file in content/maps; others are named when it is loaded.</summary>
    public string dialogTextId = "";

    /// <summary>The box's own dialogue where there is no file in the player's language.</summary>
    public string? dialogTextAsset;

    /// <summary>Says one of the lines, chosen by chance.</summary>
    public bool isRandomText;

    /// <summary>Goes on by itself.</summary>
    public bool autoRun;

    /// <summary>The line is a question: only whoever answers it goes on.</summary>
    public bool AwaitsAnswer;

    /// <summary>Other keys than the usual ones were pressed that go on, too.</summary>
    public Func<bool> WasAnswered = () => false;

    /// <summary>Portraits of the two sides, or one for each speaker by name.</summary>
    public Node? opPlayer, myPlayer;
    public Node[] listCustomPlayer = [];

    /// <summary>In a talk between two: what the other one has said, and the portraits for it.</summary>
    public Label? dialogTextBefore;
    public Node[] listCustomPlayerBefore = [];

    public Sound? opPlayerSound, myPlayerSound, dialogCloseSound;
    /// <summary>Voices that lines ask for by name.</summary>
    public List<Sound> listCustomSound = [];

    /// <summary>Moves the speech bubble; its triggers are named after the box states.</summary>
    public Animator? animBoxState;

    DialogueLine Line => lines[currentIndex];

    /// <summary>The keys are for what lies over the box, such as the pause screen.</summary>
    bool IsCovered => Get<Button>() is { } box && !Fingers.Reaches(box);

    bool CanBeSkipped => isTyping || !AwaitsAnswer;

    /// <summary>The portrait of who speaks.</summary>
    public Node? GetCurrentPlayer() =>
        listCustomPlayer.FirstOrDefault(player => player.Name.Equals(Line.Speaker, StringComparison.OrdinalIgnoreCase))
        ?? (Line.IsPlayers ? myPlayer : opPlayer) ?? listCustomPlayer.FirstOrDefault();

    public Sound? GetSound(string name) => listCustomSound.Find(sound => sound.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Begins to talk.</summary>
    /// <param name="name">The dialogue, unless the box has its own.</param>
    /// <param name="onEnd">Called once.</param>
    public void Load(string name = "", Action? onEnd = null)
    {
        this.onEnd = onEnd;
        if (dialogTextId.Length > 0) name = "maps/" + dialogTextId;
        try
        {
            var (file, text) = Find(name);
            lines = DialogueLine.Read(text ?? throw new FormatException("there is none"), (line, fault) => Log.Error($"{file}: line {line}: {fault}"));
            if (isRandomText && lines.Length > 0) lines = [Dice.Common.Pick(lines)];
        }
        catch (FormatException error)
        {
            Log.Error($"Error load text assets {name}: {error.Message}");
        }
        Node.Active = true;
        NextLine();
    }

    public void OnSkip()
    {
        if (!CanBeSkipped) return;
        NextLine();
        AudioManager2.Instance.PlaySFX("clickText");
    }

    /// <summary>Shows the rest of the line, or the next one if there is no rest.</summary>
    public void NextLine()
    {
        if (isTyping)
        {
            FinishTyping();
            return;
        }
        if (currentIndex >= lines.Length - 1)
        {
            End();
            return;
        }
        var before = currentIndex < 0 ? null : Line;
        currentIndex++;
        ShowLine(before);
    }

    public void End()
    {
        isTyping = false;
        Node.Active = false;
        var told = onEnd;
        onEnd = null;
        told?.Invoke();
    }

    protected override void OnFrame()
    {
        if (CanBeSkipped && !IsCovered && (Controls.Take(Key.Enter) || Controls.Take(Key.Space) || WasAnswered())) OnSkip();
        if (isTyping) Type(GameTime.Delta);
        else if (autoRun && (sinceTyped += GameTime.Delta) >= AutoRunPause) NextLine();
    }

    // A scene that goes takes its boxes along; nobody waits for them any more
    protected override void OnHide()
    {
        if (!Scenes.IsEnding) End();
    }

    (string File, string? Text) Find(string name)
    {
        var (code, file) = (SettingController.CurrentLanguageCode, name + ".txt");
        var own = code == "en" ? file : $"{name}-{code}.txt";
        if (GameConfig.SETTING_LANGUAGE_ENABLE > 0 && Folder.Content.ReadText(own) is { } text) return (own, text);
        return (file, dialogTextAsset ?? Folder.Content.ReadText(file));
    }

    void ShowLine(DialogueLine? before)
    {
        var speaker = GetCurrentPlayer();
        foreach (var player in listCustomPlayer.Append(opPlayer).Append(myPlayer)) if (player.Exists()) player.Active = player == speaker;
        if (before is not null) ShowBefore(before);
        dialogText.ShowTranslated(Line.Text);
        (dialogText.Shown, typed, sinceVoice, sinceTyped, isTyping) = (0, 0, 0, 0, true);
        voice = GetSound(Line.Sound) ?? (Line.IsPlayers ? myPlayerSound : opPlayerSound) ?? Resources.Find<Sound>("Audio/pixelText");
        if (speaker.Exists())
        {
            MoveBox(speaker.Position.X, isNewSpeaker: before?.Speaker != Line.Speaker, isNewState: before?.BoxState != Line.BoxState);
            PlayExpression(speaker);
        }
    }

    void ShowBefore(DialogueLine line)
    {
        if (dialogTextBefore.OrNone() is not { } text) return;
        text.ShowTranslated(line.Text);
        foreach (var player in listCustomPlayerBefore) player.Active = player.Name.Equals(line.Speaker, StringComparison.OrdinalIgnoreCase);
        text.Node.Parent!.Active = true;
    }

    void Type(float seconds)
    {
        typed += seconds / SecondsPerLetter;
        dialogText.Shown = (int)typed;
        if (typed >= dialogText.Letters) FinishTyping();
        else if (voice is not null && (sinceVoice += seconds) >= voice.Length)
        {
            sinceVoice = 0;
            AudioManager2.Instance.PlaySFX(voice);
        }
    }

    void FinishTyping()
    {
        isTyping = false;
        dialogText.Shown = int.MaxValue;
        if (GetCurrentPlayer() is not { } speaker) return;
        speaker.Get<ImageAnimate>()?.Stop();
        if (speaker.Get<Animator>() is not { } animator) return;
        Express(animator, atOnce: true); // its face stays that of the line
        animator.Speed = 0;
    }

    void PlayExpression(Node speaker)
    {
        speaker.Get<ImageAnimate>()?.Play();
        if (speaker.Get<Animator>() is not { } animator) return;
        animator.Speed = 1;
        Express(animator);
    }

    void Express(Animator speaker, bool atOnce = false)
    {
        if (speaker.Motions?.States.FirstOrDefault(state => state.Name.Equals(Line.Expression, StringComparison.OrdinalIgnoreCase)) is { } state)
            speaker.Play(state.Name, atOnce: atOnce);
    }

    /// <summary>The bubble opens towards a new speaker, and changes with the mood of the same one.</summary>
    void MoveBox(float speakerX, bool isNewSpeaker, bool isNewState)
    {
        if (animBoxState.OrNone() is not { } box) return;
        var isNearMiddle = Math.Abs(speakerX) < NearMiddle;
        var state = (isNearMiddle ? "center-" : "") + Line.BoxState;
        if (isNewSpeaker)
        {
            if (!isNearMiddle) box.Node.LocalScale = new(speakerX < 0 ? -1 : 1, 1);
            box.Set(state + "-open");
            if (dialogCloseSound is not null) AudioManager2.Instance.PlaySFX(dialogCloseSound);
        }
        else if (isNewState) box.Set(state);
    }
}
