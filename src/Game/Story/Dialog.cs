using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>
/// A dialog box in which characters talk. Each line is typed letter by letter to the speaker's voice. A press completes the line,
/// the next press continues. The end is reported exactly once, even if there is nothing to say.
/// </summary>
public class Dialog : Component
{
    const float SecondsPerLetter = 0.05f, ReadingPause = 1, NearMiddle = 2;

    DialogueLine[] lines = [];
    int currentIndex = -1;
    Action? onEnd;
    float typed, sinceVoice, sinceTyped;
    bool isTyping;
    Sound? voice;

    public required Label dialogText { get; init; }

    /// <summary>Name of the box's own dialogue, a file in content/maps; empty if <see cref="Load"/> names the dialogue.</summary>
    public string dialogTextId = "";

    /// <summary>Text of the box's own dialogue, for languages without a file of their own.</summary>
    public string? dialogTextAsset;

    /// <summary>Whether to say only one of the lines, chosen at random.</summary>
    public bool isRandomText;

    /// <summary>Whether the dialogue continues without a press.</summary>
    public bool autoRun;

    /// <summary>Whether the line is a question, which the player has to answer to continue.</summary>
    public bool AwaitsAnswer;

    /// <summary>
    /// Returns true when a key was pressed that also continues the dialogue, in addition to the usual ones. Only asked once the
    /// player has had time to read the line.
    /// </summary>
    public Func<bool> WasAnswered = () => false;

    /// <summary>Portraits of the two sides, or one for each speaker by name.</summary>
    public Node? opPlayer, myPlayer;
    public Node[] listCustomPlayer = [];

    /// <summary>In a dialogue between two characters: the previous line, and the portraits for its speaker.</summary>
    public Label? dialogTextBefore;
    public Node[] listCustomPlayerBefore = [];

    public Sound? opPlayerSound, myPlayerSound, dialogCloseSound;
    /// <summary>Voices that lines can refer to by name.</summary>
    public List<Sound> listCustomSound = [];

    /// <summary>Animates the speech bubble; its triggers have the names of the box states.</summary>
    public Animator? animBoxState;

    DialogueLine Line => lines[currentIndex];

    /// <summary>Whether something lies over the box, such as the pause screen, and receives the keys.</summary>
    bool IsCovered => Get<Button>() is { } box && !UIInput.IsReachable(box);

    bool CanBeSkipped => isTyping || !AwaitsAnswer;

    bool WasRead => sinceTyped >= ReadingPause;

    /// <summary>The portrait of the current speaker.</summary>
    public Node? GetCurrentPlayer() =>
        listCustomPlayer.FirstOrDefault(player => player.Name.Equals(Line.Speaker, StringComparison.OrdinalIgnoreCase))
        ?? (Line.IsPlayers ? myPlayer : opPlayer) ?? listCustomPlayer.FirstOrDefault();

    public Sound? GetSound(string name) =>
        listCustomSound.Find(sound => sound.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Starts the dialogue.</summary>
    /// <param name="name">Path of the dialogue without its extension; ignored if the box has its own dialogue.</param>
    /// <param name="onEnd">Called once, at the end.</param>
    public void Load(string name = "", Action? onEnd = null)
    {
        this.onEnd = onEnd;
        if (dialogTextId.Length > 0) name = "maps/" + dialogTextId;
        try
        {
            var (file, text) = Find(name);
            if (text is null) throw new FormatException("the file is missing");
            lines = DialogueLine.Read(text, (line, fault) => Log.Error($"{file}: line {line}: {fault}"));
            if (isRandomText && lines.Length > 0) lines = [Dice.Shared.Pick(lines)];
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

    /// <summary>Completes the line that is being typed; otherwise shows the next one, or ends the dialogue.</summary>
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
        var callback = onEnd;
        onEnd = null;
        callback?.Invoke();
    }

    protected override void OnFrame()
    {
        if (CanBeSkipped && !IsCovered && ConsumeAnswer()) OnSkip();
        if (isTyping)
        {
            Type(GameTime.Delta);
            return;
        }
        sinceTyped += GameTime.Delta;
        if (autoRun && WasRead) NextLine();
    }

    bool ConsumeAnswer() => Input.Consume(Key.Enter) || Input.Consume(Key.Space) || (WasRead && WasAnswered());

    // When the whole scene ends, nobody waits for the end of the dialogue any more
    protected override void OnHide()
    {
        if (!Scenes.IsUnloading) End();
    }

    (string File, string? Text) Find(string name)
    {
        var code = SettingController.CurrentLanguageCode;
        var file = name + ".txt";
        var translated = code == "en" ? file : $"{name}-{code}.txt";
        if (GameConfig.SETTING_LANGUAGE_ENABLE > 0 && Folder.Content.ReadText(translated) is { } text) return (translated, text);
        return (file, dialogTextAsset ?? Folder.Content.ReadText(file));
    }

    void ShowLine(DialogueLine? before)
    {
        var speaker = GetCurrentPlayer();
        foreach (var player in listCustomPlayer.Append(opPlayer).Append(myPlayer))
            if (player.Exists()) player.Active = player == speaker;
        if (before is not null) ShowPreviousLine(before);
        dialogText.ShowTranslated(Line.Text);
        dialogText.ShownCount = 0;
        typed = sinceVoice = sinceTyped = 0;
        isTyping = true;
        voice = GetSound(Line.Sound)
            ?? (Line.IsPlayers ? myPlayerSound : opPlayerSound)
            ?? Resources.Find<Sound>("Audio/pixelText");
        if (speaker.Exists())
        {
            MoveBox(speaker.Position.X,
                isNewSpeaker: before?.Speaker != Line.Speaker, isNewState: before?.BoxState != Line.BoxState);
            PlayExpression(speaker);
        }
    }

    void ShowPreviousLine(DialogueLine line)
    {
        if (dialogTextBefore.OrNull() is not { } text) return;
        text.ShowTranslated(line.Text);
        foreach (var player in listCustomPlayerBefore)
            player.Active = player.Name.Equals(line.Speaker, StringComparison.OrdinalIgnoreCase);
        text.Node.Parent!.Active = true;
    }

    void Type(float seconds)
    {
        typed += seconds / SecondsPerLetter;
        dialogText.ShownCount = (int)typed;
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
        dialogText.ShownCount = int.MaxValue;
        if (GetCurrentPlayer() is not { } speaker) return;
        speaker.Get<ImageAnimate>()?.Stop();
        if (speaker.Get<Animator>() is not { } animator) return;
        Express(animator, atOnce: true); // keeps the expression of the line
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
        var state = speaker.StateMachine?.States
            .FirstOrDefault(state => state.Name.Equals(Line.Expression, StringComparison.OrdinalIgnoreCase));
        if (state is not null) speaker.Play(state.Name, skipBlend: atOnce);
    }

    /// <summary>Opens the speech bubble towards a new speaker, or adapts it to the mood of the same one.</summary>
    void MoveBox(float speakerX, bool isNewSpeaker, bool isNewState)
    {
        if (animBoxState.OrNull() is not { } box) return;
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
