using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Characters;

/// <summary>
/// The stage of a run: its characters and who of them sings what. All rules and numbers stand in its record.
/// </summary>
public sealed class MapData : Component
{
    readonly List<Character> foundPlayers = [], foundOpponents = [], foundCompanions = [];

    public StageRecord Record { get; init; } = new();
    public Backdrop Backdrop { get; init; } = null!;

    /// <summary>Which stage is seen now: a song can lead through several.</summary>
    public StageRecord Seen { get => field ?? Record; private set; }

    /// <summary>Runs behind the singers, if the stage has one.</summary>
    public Film? Film { get; internal set; }

    /// <summary>Who sings the player's notes, the opponent's, and who dances between them. Sides may be empty.</summary>
    public Character? myPlayer, opPlayer, companionPlayer;

    /// <summary>All characters of a side, also those that wait for an event to bring them in.</summary>
    public List<Character> myPlayers = [], opPlayers = [], companionPlayers = [];

    /// <summary>Hidden objects that play before the song, after it and after a loss.</summary>
    public List<Node> listStartAnimation = [], listEndAnimation = [], listLoseAnimation = [];

    /// <summary>A page of art with the words and digits of judgements, in place of the player's own.</summary>
    public string textScoreBonusEffect = "";

    /// <summary>Holds the scenery and the singers that are seen: another stage of the song may have taken over.</summary>
    public Node Present => later ?? Node;
    Node? later;

    /// <summary>Where the stage has written something.</summary>
    public List<Label> Words { get; private set; } = [];

    /// <summary>Something still stands there to be read.</summary>
    public bool HasWords => Words.Exists(static words => words is { IsActive: true, IsEmpty: false });

    /// <summary>The stage's own picture of a loss, hidden until then; none for the usual one.</summary>
    public Animator? animCustomGameOver;

    /// <summary>Things that move on the beat, besides the characters.</summary>
    public List<Node> listTick = [];

    /// <summary>Everyone and everything that moves on the beat.</summary>
    public IEnumerable<Node> MovingOnBeat =>
        myPlayers.Concat(opPlayers).Concat(companionPlayers).Select(character => character.Node).Concat(listTick);

    Character? currentMyPlayer, currentOpPlayer;
    bool isSwapped;

    /// <summary>Another character has taken a side: the health bar shows other heads.</summary>
    public event Action? SingersChanged;

    /// <summary>Who sang last, or will sing first.</summary>
    public Character? CurrentMyPlayer => currentMyPlayer ?? myPlayer;
    public Character? CurrentOpPlayer => currentOpPlayer ?? opPlayer;

    /// <summary>Someone sings the voice chart.</summary>
    public bool HasVoicePlayer => HasVoice(myPlayer) || HasVoice(opPlayer);

    /// <summary>Both sides sing it, so that the recorded voices aren't needed.</summary>
    public bool HasBothVoicePlayer => HasVoice(myPlayer) && HasVoice(opPlayer);

    /// <summary>Who sings for a side has a voice for this song, and needs no recorded one.</summary>
    public bool HasVoice(Side side) => HasVoice(side == Side.Player ? myPlayer : opPlayer);

    bool HasVoice(Character? singer) => Record.voiceData.Length > 0 && singer is { IsVoiceEnabled: true };

    // Who sings: the lists are used again at the next question

    /// <summary>The visible characters of the player's side with a tag, or else its singer.</summary>
    public List<Character> GetMyPlayer(string tag) => Find(tag, myPlayers, myPlayer, foundPlayers);

    public List<Character> GetOpPlayer(string tag) => Find(tag, opPlayers, opPlayer, foundOpponents);

    public List<Character> GetCompanionPlayer(string tag) => Find(tag, companionPlayers, companionPlayer, foundCompanions);

    public List<Character> GetPlayer(string tag) => [.. GetMyPlayer(tag), .. GetOpPlayer(tag), .. GetCompanionPlayer(tag)];

    /// <summary>Some charts give notes of either side to the companion.</summary>
    public bool IsCompanions(Note note) => Record.isUseGfSection && note.Data.gfSection && companionPlayer.Exists();

    public List<Character> SingersOf(Note note)
    {
        var tag = note.Data.note_tag;
        return IsCompanions(note) ? GetCompanionPlayer(tag) : note.Side == Side.Player ? GetMyPlayer(tag) : GetOpPlayer(tag);
    }

    /// <summary>The singers of a note as it is played; the first of them becomes the current one of the side.</summary>
    public List<Character> GetPlayers(Note note)
    {
        var singers = SingersOf(note);
        if (singers.Count == 0) return singers;
        if (IsCompanions(note)) return singers;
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

    /// <summary>The sides change hands; everyone stays where they are.</summary>
    public void SwapCharacter()
    {
        isSwapped = !isSwapped;
        (myPlayer, opPlayer) = (opPlayer, myPlayer);
        (myPlayers, opPlayers) = (opPlayers, myPlayers);
        (currentMyPlayer, currentOpPlayer) = (myPlayer, opPlayer);
    }

    /// <summary>Whom events mean by a role. They know places of the stage, which stay when player and opponent change sides.</summary>
    public Character? Of(CharacterType role) => role switch
    {
        CharacterType.Player => isSwapped ? opPlayer : myPlayer,
        CharacterType.Opponent => isSwapped ? myPlayer : opPlayer,
        CharacterType.Companion => companionPlayer,
        _ => null,
    };

    /// <summary>A character of that side by its name, also one that waits for its event.</summary>
    public Character? Of(CharacterType role, string name)
    {
        var (current, wanted) = (Of(role), Character.GetCharacterName(name));
        var all = current == myPlayer ? myPlayers : current == opPlayer ? opPlayers : companionPlayers;
        return all.Find(character => character.Exists() && Character.GetCharacterName(character.Node.Name) == wanted);
    }

    // Whom the player has chosen stays where it stands, whatever events want

    /// <summary>During a run another character of the stage takes the place of the one on the player's side.</summary>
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
        Character? current = null; // nobody asks which companion sang last
        Change(character, ref companionPlayer, ref current);
    }

    /// <summary>Another character of a role comes in, by its name and as bright as the one before. Without one of that name all stays.</summary>
    public void ChangeCharacter(CharacterType role, string name)
    {
        var (current, next) = (Of(role), Of(role, name));
        if (!current.Exists() || next is null || next == current) return;
        next.SetAlpha(current.GetAlpha());
        BringIn(current, next);
    }

    /// <summary>Another one of the cast takes the place and the name of a character.</summary>
    public void Recast(Character? character, string id)
    {
        if (!character.Exists() || character.characterResource is not null) return;
        Settle(character.Node); // the next one will be as large
        var next = StageBuilder.Replace(character, id);
        foreach (var all in (List<Character>[])[myPlayers, opPlayers, companionPlayers])
            if (all.IndexOf(character) is >= 0 and var at) all[at] = next;
        BringIn(character, next);
        character.Node.Destroy();
    }

    void BringIn(Character before, Character next)
    {
        if (before == myPlayer) Change(next.Node, ref myPlayer, ref currentMyPlayer);
        else if (before == opPlayer) Change(next.Node, ref opPlayer, ref currentOpPlayer);
        else ChangeCompanionInMap(next.Node);
    }

    /// <summary>Scenery and singers of another stage take the place of these. Sides that are empty there keep their singer.</summary>
    public void TakeOn(MapData other)
    {
        foreach (var (singer, stays) in ((Character?, bool)[])[(myPlayer, other.myPlayer is null), (opPlayer, other.opPlayer is null), (companionPlayer, false)])
        {
            if (!singer.Exists()) continue;
            if (stays) singer.Node.SetParent(Node); // the stage on which it stands will go
            else singer.Node.Active = false;
        }
        if (other.myPlayer is not null) (myPlayer, myPlayers, currentMyPlayer) = (other.myPlayer, other.myPlayers, null);
        if (other.opPlayer is not null) (opPlayer, opPlayers, currentOpPlayer) = (other.opPlayer, other.opPlayers, null);
        (companionPlayer, companionPlayers) = (other.companionPlayer, other.companionPlayers);
        (listTick, animCustomGameOver, Film, Seen) = (other.listTick, other.animCustomGameOver, other.Film, other.Record);
        other.Words = Words; // the words of all stages are looked for here
        Backdrop.TakeOn(other.Backdrop);
        later = other.Node;
        SingersChanged?.Invoke();
    }

    void Change(Node? to, ref Character? place, ref Character? current)
    {
        if (!to.Exists() || BPMTick.OfRun is not { } clock || place is { characterResource: not null }) return;
        Log.Info($"{to.Name} comes in");
        if (to.Get<Character>() is not { } next)
        {
            Log.Warning("There is no character to change to");
            return;
        }
        if (place.Exists() && place != next) place.Node.Active = false;
        to.Active = true; // many wait out of sight until then
        if (place != next) SpringUp(to);
        place = current = next;
        clock.Add(to);
        SingersChanged?.Invoke();
    }

    // One singer in place of another from one picture to the next would look like a fault.
    static void SpringUp(Node newcomer)
    {
        Settle(newcomer); // may have been here a moment ago
        var size = newcomer.LocalScale;
        newcomer.LocalScale *= new Vector2(1.2f, 0.7f);
        Tweens.Scale(newcomer, size, 0.3f).With(Ease.OutBack).Tagged(("springs up", newcomer));
    }

    static void Settle(Node newcomer) => Tweens.Stop(("springs up", newcomer), complete: true);
}
