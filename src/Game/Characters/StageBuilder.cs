using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Settings;

namespace Hitline.Game.Characters;

/// <summary>Builds a stage from its record: the scenery, and the characters in their places.</summary>
public static class StageBuilder
{
    /// <summary>Builds a stage without a parent. It becomes active when it is added to the scene.</summary>
    public static MapData Build(StageRecord record)
    {
        var stage = new Node("stage") { Layer = Layers.Map };
        var backdrop = stage.Add<Backdrop>();
        var map = stage.Add(new MapData { Record = record, Backdrop = backdrop });
        AddScenery(map, ReadBackdrop(record.backdrop));

        map.companionPlayer =
            AddRole(record.companionPlayer, record.companionPlayers, map.companionPlayers, CharacterType.Companion);
        map.opPlayer = AddRole(record.opPlayer, record.opPlayers, map.opPlayers, CharacterType.Opponent);
        map.myPlayer = AddRole(record.myPlayer, record.myPlayers, map.myPlayers, CharacterType.Player);
        return map;

        Character? AddRole(StageSinger singer, List<StageSinger> others, List<Character> all, CharacterType role)
        {
            var main = Add(stage, singer, role);
            if (main is not null) all.Add(main);
            foreach (var other in others)
                if (Add(stage, other, role) is { } character) all.Add(character);
            return main;
        }
    }

    /// <summary>Adds a singer to a stage; returns null if the place is left empty.</summary>
    public static Character? Add(Node stage, StageSinger singer, CharacterType role)
    {
        if (singer.character.Length == 0) return null;
        var (substitute, order) = role switch
        {
            CharacterType.Player => (Cast.DefaultPlayer, Layers.PlayerOrder),
            CharacterType.Opponent => (Cast.DefaultOpponent, Layers.OpponentOrder),
            _ => (Cast.DefaultCompanion, Layers.CompanionOrder),
        };
        var character = Cast.Build(singer.character, substitute).Get<Character>()!;
        character.tags = singer.tags;
        character.characterResource = singer.Chosen;
        character.LoadSpriteRenderer();
        character.SetSortingOrder(order);

        // On a wide screen all singers stand over the lanes of their side, the player's on the right
        var isOpponent = role == CharacterType.Opponent;
        var facesLeft = role != CharacterType.Companion && isOpponent != View.IsStageMirrored;
        var side = facesLeft ? CharacterType.Opponent : CharacterType.Player;
        character.SetSwapDirection(role == CharacterType.Companion ? role : side);
        var node = character.Node;
        node.Name = singer.Name;
        node.LocalPosition = View.IsStageMirrored ? singer.at with { X = -singer.at.X } : singer.at;
        var scale = Screen.Landscape ? singer.scale * View.WideSize : singer.scale;
        node.LocalScale = new(facesLeft ? -scale : scale, scale);
        node.Active = !singer.isHidden;
        node.SetLayer(stage.Layer);
        node.SetParent(stage, keepWorldTransform: false);
        return character;
    }

    /// <summary>
    /// Replaces a character with another one of the cast, which has the same position, size, direction and name.
    /// </summary>
    internal static Character Replace(Character current, string id)
    {
        var next = Cast.Build(id, current.Id).Get<Character>()!;
        next.tags = current.tags;
        next.LoadSpriteRenderer();
        next.SetSortingOrder(current.GetSortingOrder());
        next.SetSwapDirection(current.isSwapCharacter ? CharacterType.Opponent : CharacterType.Player);
        var node = next.Node;
        node.Name = current.Node.Name;
        node.LocalPosition = current.Node.LocalPosition;
        var growth = next.Record.characterSelectionScale / current.Record.characterSelectionScale;
        node.LocalScale = current.Node.LocalScale * growth;
        node.SetLayer(current.Node.Layer);
        node.SetParent(current.Node.Parent, keepWorldTransform: false);
        return next;
    }

    static void AddScenery(MapData map, BackdropRecord record)
    {
        map.Backdrop.Water = record.water;
        if (record.around.Length > 0)
        {
            var density = BackdropRecord.AroundDensity * Metrics.PixelsPerUnit;
            map.Node.Add(new LetterboxPicture($"art/{record.around}.png", density));
        }
        var layers = Screen.Landscape ? record.wide : record.layers;
        for (var i = 0; i < layers.Count; i++) AddLayer(map, layers[i], i);
        AddFilm(map, layers.FindIndex(layer => layer.share == 1));
    }

    /// <param name="index">A layer with a higher index is drawn later.</param>
    static void AddLayer(MapData map, BackdropLayer layer, int index)
    {
        var sprite = Atlas.Get(layer.atlas)[layer.sprite];
        if (sprite == Sprite.Missing) return;
        var node = new Node(layer.sprite, map.Node) { LocalPosition = layer.at, Layer = Layers.Map };
        if (layer.overNotes) MoveToField(node);
        // Events of the stage move this node, while its parent follows the camera
        var drawn = new Node("picture", node);
        map.Backdrop.Add(node, layer.share, isZoomed: !layer.overNotes);
        // The node stays, as events may still refer to it
        if (SettingController.IsLowQuality && (layer.sway > 0 || layer.overNotes)) return;
        if (layer is { front: true, overNotes: false }) drawn.Add<WaterMotion>();
        var order = layer.front ? Layers.WaterOrder : Layers.BackdropOrder;
        if (layer.overNotes) order = Layers.FrontOrder;
        var picture = drawn.Add(new SpriteView { Sprite = sprite, Order = order + index });
        map.Backdrop.Pictures.Add(picture);
        if (layer.overNotes) map.Backdrop.Corners.Add(picture);
        if (layer.sway > 0)
        {
            node.Add(new Sway(index % 2 == 0 ? layer.sway : -layer.sway));
            map.listTick.Add(node);
        }
        else if (layer.share == 1)
        {
            var halfWidth = sprite.Size.X / sprite.PixelsPerUnit / 2;
            map.Backdrop.HalfWidth = Math.Max(map.Backdrop.HalfWidth, halfWidth);
        }
    }

    /// <summary>Lets the camera of the play field draw a layer, at the same position on the screen.</summary>
    static void MoveToField(Node layer)
    {
        var (stage, field) = (View.Stage, View.Field);
        var nearness = field.HalfHeight / stage.HalfHeight;
        layer.Layer = Layers.Field;
        layer.LocalPosition = new Vector2(0, field.Middle) + (layer.LocalPosition - new Vector2(0, stage.Middle)) * nearness;
        layer.LocalScale = new(nearness);
    }

    /// <summary>
    /// Adds the film in front of the backdrop layers below the given index. Those layers are visible wherever the film can't be
    /// shown.
    /// </summary>
    static void AddFilm(MapData map, int index)
    {
        if (map.Record.videoPlayer.Length == 0 || SettingController.IsLowQuality) return;
        if (Film.Open(map.Record.videoPlayer) is not { } film) return;
        map.Film = film;
        var middle = Metrics.HeightAt(Metrics.FilmTop + Metrics.FilmHeight / 2);
        var node = new Node("film", map.Node) { LocalPosition = new(0, middle) };
        map.Backdrop.Add(node, share: 0, isZoomed: true);
        map.Backdrop.Pictures.Add(node.Add(new SpriteView
        {
            Sprite = new("film", film, 0, 0, film.Width, film.Height),
            Order = Layers.BackdropOrder + index - 1,
            Size = new Vector2(Metrics.FilmWidth, Metrics.FilmHeight) / Metrics.PixelsPerUnit,
        }));
    }

    static BackdropRecord ReadBackdrop(string name)
    {
        var record = Folder.IsPlainName(name) ? ContentFile.Read<BackdropRecord>(BackdropRecord.FileOf(name)) : null;
        if (record is not null && record.layers.All(layer => Atlas.Get(layer.atlas).Names.Count > 0)) return record;
        return name == BackdropRecord.Default ? new() : ReadBackdrop(BackdropRecord.Default);
    }
}
