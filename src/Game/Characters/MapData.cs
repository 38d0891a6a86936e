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

    /// <summary>Who sings the player's notes, the opponent's, and who dances between them. Sides may be empty.</summary>
    public Character? myPlayer, opPlayer, companionPlayer;

    /// <summary>All characters of a side, also those that wait for an event to bring them in.</summary>
    public List<Character> myPlayers = [], opPlayers = [], companionPlayers = [];

    /// <summary>Hidden objects that play before the song, after it and after a loss.</summary>
    public List<Node> listStartAnimation = [], listEndAnimation = [], listLoseAnimation = [];

    /// <summary>The stage's own picture of a loss, hidden until then; none for the usual one.</summary>
    public Animator? animCustomGameOver;

    /// <summary>Things that move on the beat, besides the characters.</summary>
    public List<Node> listTick = [];

    /// <summary>Everyone and everything that moves on the beat.</summary>
    public IEnumerable<Node> MovingOnBeat =>
        myPlayers.Concat(opPlayers).Concat(companionPlayers).Select(character => character.Node).Concat(listTick);

    Character? currentMyPlayer, currentOpPlayer, currentCompanionPlayer;
    bool isSwapped;

    /// <summary>Another character has taken a side: the health bar shows other heads.</summary>
    public event Action? SingersChanged;

    /// <summary>Who sang last, or will sing first.</summary>
    public Character? CurrentMyPlayer => currentMyPlayer ?? myPlayer;
    public Character? CurrentOpPlayer => currentOpPlayer ?? opPlayer;
    public Character? CurrentCompanionPlayer => currentCompanionPlayer ?? companionPlayer;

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
        if (IsCompanions(note)) currentCompanionPlayer = singers[0];
        else if (note.Side == Side.Player) currentMyPlayer = singers[0];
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

    public void ChangeCompanionInMap(Node? character) => Change(character, ref companionPlayer, ref currentCompanionPlayer);

    void Change(Node? to, ref Character? place, ref Character? current)
    {
        if (!to.Exists() || BPMTick.OfRun is not { } clock) return;
        Log.Info($"{to.Name} comes in");
        if (to.Get<Character>() is not { } next)
        {
            Log.Warning("There is no character to change to");
            return;
        }
        if (place.Exists() && place != next) place.Node.Active = false;
        place = current = next;
        clock.Add(to);
        SingersChanged?.Invoke();
    }
}
