using System.Text;
using System.Text.Json;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Characters;

public sealed class ChoiceTests : FreshGame
{
    readonly Folder content;
    readonly CharacterResourceCollection kind = new("choices", "cast", "CO-", "default-one");

    public ChoiceTests() => Folder.Content = content = new(NewFolder().PathOf("content")!);

    void Ship(params string[] choices)
    {
        content.Write("choices.json", Encoding.UTF8.GetBytes($$"""{ "choices": [{{string.Join(',', choices)}}] }"""));
        foreach (var name in new[] { "rio", "klatch", "bombo" }) content.Write($"cast/{name}.json", "{}"u8);
    }

    CharacterResource Find(string id) => kind.Resources.Single(choice => choice.id == id);

    [Fact]
    public void The_selected_option_is_used_if_it_is_available_and_otherwise_the_default()
    {
        Ship("""{ "id": "default-one", "drawing": "rio" }""", """{ "id": "klatch" }""", """{ "id": "lost" }""");
        Assert.Null(kind.GetCustom());
        kind.Use(Find("klatch"));
        Assert.Equal(("klatch", "klatch"), (kind.GetCustom()!.Drawing, Prefs.GetText("CO-InUseCharacter")));
        foreach (var missing in new[] { "lost", "Klatch", "nobody", "" })
        {
            Prefs.SetText("CO-InUseCharacter", missing);
            Assert.Null(kind.GetCustom());
        }
        kind.UseDefault();
        Assert.True(kind.IsInUse(Find("default-one")));
    }

    [Fact]
    public void The_name_and_text_of_a_character_come_from_its_own_file()
    {
        Ship("""{ "id": "default-one", "drawing": "rio" }""");
        content.Write("cast/rio.json", """{ "name": "Rio", "text": "Swims." }"""u8);
        Assert.Equal(("Rio", "Swims."), (Find("default-one").name, Find("default-one").text));
    }

    [Fact]
    public void An_online_list_can_add_and_change_options_but_not_remove_them()
    {
        Ship("""{ "id": "default-one", "drawing": "rio" }""", """{ "id": "klatch" }""");
        content.Write("choices-online.json",
            """{ "choices": [{ "id": "default-one", "drawing": "bombo" }, { "id": "bombo" }] }"""u8);
        Assert.Equal(["bombo", "bombo", "klatch"], kind.Resources.Select(choice => choice.Drawing));
    }

    [Theory]
    [InlineData("../secret"), InlineData("..\\secret"), InlineData("../../outside"), InlineData("../content/cast/rio")]
    [InlineData("./rio"), InlineData("/cast/rio"), InlineData(".."), InlineData("C:rio"), InlineData("rio\0"), InlineData(" ")]
    public void Names_cannot_refer_to_files_outside_the_folder_of_drawings(string name)
    {
        var json = JsonSerializer.Serialize(name);
        Ship("""{ "id": "default-one", "drawing": "rio" }""",
            $$"""{ "id": {{json}} }""", $$"""{ "id": "sly", "drawing": {{json}} }""");
        content.Write("secret.json", "{}"u8);
        File.WriteAllText(content.Root + "/../outside.json", "{}");
        foreach (var choice in kind.Resources.Skip(1))
        {
            kind.Use(choice);
            Assert.False(kind.IsDownloaded(choice));
            Assert.Null(kind.GetCustom());
        }
    }

    [Fact]
    public void Only_locked_options_that_are_for_sale_are_offered()
    {
        Ship("""{ "id": "default-one", "drawing": "rio" }""", """{ "id": "klatch" }""", """{ "id": "bombo" }""",
            """{ "id": "event", "canUnlockByAds": false }""",
            """{ "id": "my-default-two" }""", """{ "id": "my-Default-three" }""");
        PlayerDataStore.IsItemUnlocked("CO-", "klatch").Value = true;
        PlayerDataStore.IsItemUnlocked("", "bombo").Value = true; // unlocks an item of another kind
        Assert.Equal(["bombo", "my-Default-three"], kind.GetLockedUnlockables().Select(choice => choice.id));
        Assert.True(kind.IsUnlocked(Find("default-one")));
    }

    [Fact]
    public void Picking_by_index_wraps_around_and_a_random_pick_is_never_the_default()
    {
        Ship("""{ "id": "default-one" }""");
        Assert.False(kind.Pick());
        Assert.False(Prefs.Has("CO-InUseCharacter"));

        var three = new CharacterResourceCollection("choices", "cast", "CO-", "default-one");
        Ship("""{ "id": "default-one" }""", """{ "id": "klatch" }""", """{ "id": "bombo" }""");
        foreach (var (index, id) in new[] { (0, "default-one"), (5, "bombo"), (4, "klatch") })
        {
            Assert.True(three.Pick(index));
            Assert.Equal(id, Prefs.GetText("CO-InUseCharacter"));
        }
        for (var i = 0; i < 50; i++)
        {
            three.Pick();
            Assert.NotEqual("default-one", Prefs.GetText("CO-InUseCharacter"));
        }
    }

    [Theory]
    [InlineData(1, 250, new[] { 0, 0, 0, 180, 0, 0, 250, 0 })]
    [InlineData(1, 0, new[] { 0, 0, 0, 180, 0, 0, 280, 0 })]
    [InlineData(0, 250, new[] { 0, 0, 0, 0, 0, 0, 0, 0 })]
    public void Every_third_character_has_a_price_that_rises_up_to_a_maximum(int coinsAreOn, int most, int[] prices)
    {
        (GameConfig.IS_COIN_SYSTEM_ENABLED, GameConfig.MAX_COIN_NEED_TO_UNLOCK_CHARACTER) = (coinsAreOn, most);
        var others = Enumerable.Range(1, 7)
            .Select(i => $$"""{ "id": "c{{i}}", "canUnlockByAds": {{(i < 7 ? "true" : "false")}} }""");
        Ship(["""{ "id": "default-one" }""", .. others]);
        Assert.Equal(prices, kind.Resources.Select(kind.PriceOf));
    }

    [Fact]
    public void Buying_a_character_takes_its_price_and_selects_it()
    {
        Ship("""{ "id": "default-one" }""", """{ "id": "rio" }""", """{ "id": "bombo" }""", """{ "id": "klatch" }""");
        PlayerDataStore.SetCoin(179);
        Assert.False(kind.Buy(Find("klatch")));
        Assert.Equal((179, false), (PlayerDataStore.GetCoin(), kind.IsUnlocked(Find("klatch"))));
        PlayerDataStore.SetCoin(180);
        Assert.True(kind.Buy(Find("klatch")));
        Assert.Equal((0, true, true), (PlayerDataStore.GetCoin(), kind.IsUnlocked(Find("klatch")), kind.IsInUse(Find("klatch"))));
    }

    [Fact]
    public void A_missing_option_is_reported_once_and_the_default_is_available()
    {
        Ship("""{ "id": "klatch" }""");
        Prefs.SetText("CO-InUseCharacter", "gone");
        for (var i = 0; i < 3; i++) Assert.Null(kind.GetCustom());
        Assert.True(kind.IsInUse(Find("default-one")) && kind.IsUnlocked(Find("default-one")));
        Assert.Equal(2, Complaints.Count);
    }

    [Fact]
    public void The_first_coin_skill_multiplies_coins_while_skills_are_enabled()
    {
        Ship("""
            { "id": "default-one", "skills": [
                { "kind": "IncreaseCoinSkill", "xTimes": 3, "skillName": "Deep pockets" }, { "kind": "IncreaseCoinSkill" }] }
            """, """{ "id": "klatch" }""");
        foreach (var (isOn, times) in new[] { (0, 1), (1, 3) })
        {
            GameConfig.ENABLE_CHARACTER_SKILL = isOn;
            Assert.Equal((times, 1), (Find("default-one").CoinMultiplier, Find("klatch").CoinMultiplier));
        }
        Assert.Equal(["Deep pockets", "Coin bonus"], Find("default-one").Skills.Select(skill => skill.skillName));
    }

    [Theory]
    [InlineData("klatch", "klatch")]
    [InlineData("default-one", "rio")]
    [InlineData("reflection", "rio")] // has the same voice
    public void Each_voice_is_enabled_until_it_is_switched_off(string id, string voice)
    {
        Ship("""{ "id": "default-one", "drawing": "rio" }""", """{ "id": "klatch" }""", """{ "id": "reflection" }""");
        content.Write("cast/reflection.json", """{ "SoundFontTextAsset": "cast/rio.voice.json" }"""u8);
        var singer = Find(id);
        Assert.True(singer.IsVoiceEnabled);
        singer.IsVoiceEnabled = false;
        Assert.Equal((false, 0), (singer.IsVoiceEnabled, Prefs.GetInt("CharacterVoice" + voice, 5)));
    }
}
