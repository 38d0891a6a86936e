using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Characters;

/// <summary>
/// The stage of a run: its characters, and which of them sings which notes. Its settings are in <see cref="Record"/>.
/// </summary>
public sealed class MapData : Component
{
    readonly List<Character> foundPlayers = [], foundOpponents = [], foundCompanions = [];

    public StageRecord Record { get; init; } = new();
    public Backdrop Backdrop { get; init; } = null!;

    /// <summary>The record of the stage that is visible now, as the stage can change during a song.</summary>
    public StageRecord ShownRecord { get => field ?? Record; private set; }

    /// <summary>The film behind the singers; null if the stage has none.</summary>
    public Film? Film { get; internal set; }

    /// <summary>
    /// The singers of the player's and the opponent's notes, and the companion between them. Any of them can be null.
    /// </summary>
    public Character? myPlayer, opPlayer, companionPlayer;

    /// <summary>All characters of each role, including hidden ones that an event can bring in.</summary>
    public List<Character> myPlayers = [], opPlayers = [], companionPlayers = [];

    /// <summary>Hidden nodes with animations that play before the song, after it, and after a loss.</summary>
    public List<Node> listStartAnimation = [], listEndAnimation = [], listLoseAnimation = [];

    /// <summary>Atlas with the stage's own words and digits for judgements; empty to use the player's choice.</summary>
    public string textScoreBonusEffect = "";

    /// <summary>
    /// The node of the scenery and singers that are visible now: this stage, or one that has replaced it during the song.
    /// </summary>
    public Node CurrentNode => later ?? Node;
    Node? later;

    /// <summary>Labels in which the stage shows text.</summary>
    public List<Label> Texts { get; private set; } = [];

    /// <summary>Whether any of the stage's text is visible now.</summary>
    public bool HasVisibleText => Texts.Exists(static words => words is { IsActive: true, IsEmpty: false });

    /// <summary>The stage's own animation of a loss, hidden until then; null for the default one.</summary>
    public Animator? animCustomGameOver;

    /// <summary>Nodes that move on the beat, apart from the characters.</summary>
    public List<Node> listTick = [];

    /// <summary>All characters and other nodes that move on the beat.</summary>
    public IEnumerable<Node> BeatListeners =>
        myPlayers.Concat(opPlayers).Concat(companionPlayers).Select(character => character.Node).Concat(listTick);

    Character? currentMyPlayer, currentOpPlayer;
    bool isSwapped;

    /// <summary>Raised when another character takes over a role, so that the health bar can change its portraits.</summary>
    public event Action? SingersChanged;

    /// <summary>The last singer of each side; before the first note, its main singer.</summary>
    public Character? CurrentMyPlayer => currentMyPlayer ?? myPlayer;
    public Character? CurrentOpPlayer => currentOpPlayer ?? opPlayer;

    /// <summary>Whether at least one side has a voice that can sing the melody.</summary>
    public bool HasVoicePlayer => HasVoice(myPlayer) || HasVoice(opPlayer);

    /// <summary>Whether both sides have a voice that can sing the melody, so that the recorded vocals aren't needed.</summary>
    public bool HasBothVoicePlayer => HasVoice(myPlayer) && HasVoice(opPlayer);

    /// <summary>Whether the singer of a side has a voice that can sing the melody, and needs no recorded vocals.</summary>
    public bool HasVoice(Side side) => HasVoice(side == Side.Player ? myPlayer : opPlayer);

    bool HasVoice(Character? singer) => Record.voiceData.Length > 0 && singer is { IsVoiceEnabled: true };

    // Singers. The returned lists are reused by the next call

    /// <summary>Returns the visible characters on the player's side that have the tag, or else the side's main singer.</summary>
    public List<Character> GetMyPlayer(string tag) => Find(tag, myPlayers, myPlayer, foundPlayers);

    public List<Character> GetOpPlayer(string tag) => Find(tag, opPlayers, opPlayer, foundOpponents);

    public List<Character> GetCompanionPlayer(string tag) => Find(tag, companionPlayers, companionPlayer, foundCompanions);

    public List<Character> GetPlayer(string tag) => [.. GetMyPlayer(tag), .. GetOpPlayer(tag), .. GetCompanionPlayer(tag)];

    /// <summary>Whether the companion sings the note, as some charts want for notes of either side.</summary>
    public bool IsCompanionNote(Note note) => Record.isUseGfSection && note.Data.gfSection && companionPlayer.Exists();

    public List<Character> SingersOf(Note note)
    {
        var tag = note.Data.note_tag;
        if (IsCompanionNote(note)) return GetCompanionPlayer(tag);
        return note.Side == Side.Player ? GetMyPlayer(tag) : GetOpPlayer(tag);
    }

    /// <summary>
    /// Returns the singers of a note that is being played. The first one becomes the current singer of its side.
    /// </summary>
    public List<Character> GetPlayers(Note note)
    {
        var singers = SingersOf(note);
        if (singers.Count == 0) return singers;
        if (IsCompanionNote(note)) return singers;
        if (note.Side == Side.Player) currentMyPlayer = singers[0];
        else currentOpPlayer = singers[0];
        return singers;
    }

    static List<Character> Find(string tag, List<Character> all, Character? singer, List<Character> found)
    {
        found.Clear();
        if (tag.Length > 0)
            foreach (var character in all)
                if (character.Exists() && character.Node.IsActive && character.tags.Contains(tag)) found.Add(character);
        if (found.Count == 0 && singer.Exists()) found.Add(singer);
        return found;
    }

    // Changes

    /// <summary>Swaps the roles of player and opponent. The characters stay where they are.</summary>
    public void SwapCharacter()
    {
        isSwapped = !isSwapped;
        (myPlayer, opPlayer) = (opPlayer, myPlayer);
        (myPlayers, opPlayers) = (opPlayers, myPlayers);
        (currentMyPlayer, currentOpPlayer) = (myPlayer, opPlayer);
    }

    /// <summary>
    /// Returns the character that an event means by a role. Events refer to places on the stage, so the result stays the same
    /// when player and opponent are swapped.
    /// </summary>
    public Character? ByRole(CharacterType role) => role switch
    {
        CharacterType.Player => isSwapped ? opPlayer : myPlayer,
        CharacterType.Opponent => isSwapped ? myPlayer : opPlayer,
        CharacterType.Companion => companionPlayer,
        _ => null,
    };

    /// <summary>Returns a character of a role by its name, even if it is still hidden; null if there is none.</summary>
    public Character? ByRole(CharacterType role, string name)
    {
        var current = ByRole(role);
        var wanted = Character.GetCharacterName(name);
        var all = companionPlayers;
        if (current == myPlayer) all = myPlayers;
        else if (current == opPlayer) all = opPlayers;
        return all.Find(character => character.Exists() && Character.GetCharacterName(character.Node.Name) == wanted);
    }

    // Events can't replace a character that the player has chosen

    /// <summary>Replaces the character on the player's side with another one of the stage. Only works during a run.</summary>
    public void ChangeMyPlayerInMap(Node? character)
    {
        if (isSwapped) Change(character, ref opPlayer, ref currentOpPlayer);
        else Change(character, ref myPlayer, ref currentMyPlayer);
    }

    public void ChangeOpPlayerInMap(Node? character)
    {
        if (isSwapped) Change(character, ref myPlayer, ref currentMyPlayer);
        else Change(character, ref opPlayer, ref currentOpPlayer);
    }

    public void ChangeCompanionInMap(Node? character)
    {
        Character? current = null; // nothing uses the companion that sang last
        Change(character, ref companionPlayer, ref current);
    }

    /// <summary>
    /// Replaces the character of a role with the one that has the given name, and keeps the alpha. Does nothing if there is no
    /// such character.
    /// </summary>
    public void ChangeCharacter(CharacterType role, string name)
    {
        var current = ByRole(role);
        var next = ByRole(role, name);
        if (!current.Exists() || next is null || next == current) return;
        next.SetAlpha(current.GetAlpha());
        SwitchCharacter(current, next);
    }

    /// <summary>Replaces a character with another one of the cast, which takes over its position and name.</summary>
    public void Recast(Character? character, string id)
    {
        if (!character.Exists() || character.characterResource is not null) return;
        FinishPopIn(character.Node); // ends a running animation, as the new character copies this one's scale
        var next = StageBuilder.Replace(character, id);
        foreach (var all in new[] { myPlayers, opPlayers, companionPlayers })
        {
            var at = all.IndexOf(character);
            if (at >= 0) all[at] = next;
        }
        SwitchCharacter(character, next);
        character.Node.Destroy();
    }

    void SwitchCharacter(Character before, Character next)
    {
        if (before == myPlayer) Change(next.Node, ref myPlayer, ref currentMyPlayer);
        else if (before == opPlayer) Change(next.Node, ref opPlayer, ref currentOpPlayer);
        else ChangeCompanionInMap(next.Node);
    }

    /// <summary>
    /// Replaces the scenery and singers with those of another stage. A side that is empty there keeps its singer.
    /// </summary>
    public void SwitchTo(MapData other)
    {
        KeepOrHide(myPlayer, keeps: other.myPlayer is null);
        KeepOrHide(opPlayer, keeps: other.opPlayer is null);
        KeepOrHide(companionPlayer, keeps: false);
        if (other.myPlayer is not null)
        {
            myPlayer = other.myPlayer;
            myPlayers = other.myPlayers;
            currentMyPlayer = null;
        }
        if (other.opPlayer is not null)
        {
            opPlayer = other.opPlayer;
            opPlayers = other.opPlayers;
            currentOpPlayer = null;
        }
        companionPlayer = other.companionPlayer;
        companionPlayers = other.companionPlayers;
        listTick = other.listTick;
        animCustomGameOver = other.animCustomGameOver;
        Film = other.Film;
        ShownRecord = other.Record;
        other.Texts = Texts; // labels are looked up in this list, whatever the stage
        Backdrop.SwitchTo(other.Backdrop);
        later = other.Node;
        SingersChanged?.Invoke();

        void KeepOrHide(Character? singer, bool keeps)
        {
            if (!singer.Exists()) return;
            if (keeps) singer.Node.SetParent(Node); // the singer's current stage will be destroyed
            else singer.Node.Active = false;
        }
    }

    void Change(Node? to, ref Character? slot, ref Character? current)
    {
        if (!to.Exists() || BPMTick.OfRun is not { } clock) return;
        if (slot?.characterResource is not null) return;
        Log.Info($"Changing to {to.Name}");
        if (to.Get<Character>() is not { } next)
        {
            Log.Warning("There is no character to change to");
            return;
        }
        if (slot.Exists() && slot != next) slot.Node.Active = false;
        to.Active = true; // many characters are hidden until then
        if (slot != next) PopIn(to);
        slot = current = next;
        clock.Add(to);
        SingersChanged?.Invoke();
    }

    // Animates a new singer, because an instant replacement would look like a glitch.
    static void PopIn(Node newcomer)
    {
        FinishPopIn(newcomer); // ends the previous animation, which may still be running
        var size = newcomer.LocalScale;
        newcomer.LocalScale *= new Vector2(1.2f, 0.7f);
        Tweens.Scale(newcomer, size, 0.3f).With(Ease.OutBack).Tagged(("springs up", newcomer));
    }

    static void FinishPopIn(Node newcomer) => Tweens.Stop(("springs up", newcomer), complete: true);
}
