using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Stages;

public sealed class LuaScriptTests
{
    readonly List<string> faults = [];

    List<NoteEventData> Read(string script) =>
        LuaEventScriptConverter.Convert(script, (line, fault) => faults.Add($"{line}: {fault}"));

    [Theory]
    [InlineData("if curBeat == 4 or curBeat == 12 or curBeat == 4 then", "b4 b12")]
    [InlineData("if curStep == 18 then", "b4")]
    [InlineData("if\tcurStep  > 16 and curStep <= 20 then", "s17 s18 s19 s20")]
    [InlineData("if curBeat >= 4 and curBeat < 8 then", "b4 b5 b6 b7")]
    [InlineData("if curBeat > 8 and curBeat < 4 then", "")]
    [InlineData("if curBeat ~= 4 then", "")]
    [InlineData("if curBeat % 4 == 0 then", "b0")]
    [InlineData("if curBeat % 0 then", "b0")]
    [InlineData("if curBeat == 2 then hide(1) end\nif curBeat == 4 then", "b4")]
    [InlineData("if difficulty == 2 then if curBeat == 4 then", "b4")]
    [InlineData("if curBeat == 2 then\nend; -- no more\nif curBeat == 4 then", "b4")]
    [InlineData("if curBeat >= 4 and curBeat < 8 then\nif curBeat == 6 then\nhide(1)\nend\nend\nif curBeat == 4 then", "b6 b4")]
    public void A_condition_selects_beats_or_steps(string condition, string moments)
    {
        var events = Read(condition + "\r\n  shout(1)\r\nend\r\n");
        Assert.Equal(moments, string.Join(' ', events.Select(found => found.Beat >= 0 ? $"b{found.Beat}" : $"s{found.Step}")));
        Assert.Empty(faults);
    }

    [Theory]
    [InlineData("if curBeat % 8 then", 125)]
    [InlineData("if curStep >= 0 and curStep <= 2147483647 then", 10_000)]
    [InlineData("if curStep >= 2147483640 and curStep <= 2147483647 then", 8)]
    public void A_condition_selects_no_more_than_a_song_can_hold(string condition, int count) =>
        Assert.Equal(count, Read(condition + "\nshout(1)\nend").Count);

    [Fact]
    public void The_number_of_events_in_a_script_is_limited()
    {
        var loops = Enumerable.Repeat("if curStep >= 0 and curStep <= 99999 then\nshout(1)\nend\n", 400);
        Assert.InRange(Read(string.Concat(loops)).Count, 20_000, 40_000);
        Assert.Contains("events", Assert.Single(faults));
    }

    [Theory]
    [InlineData("setTextString('sung','Hello')", "makeLuaText-Hello|Lyric|sung|Hello|")]
    [InlineData("makeLuaText('any', 'Hello', FF0000)", "makeLuaText- Hello|Lyric|| Hello| FF0000")]
    [InlineData("cameraShake('stage','0.2','0.05')", "Screen Shake-0.2-0.05|Screen Shake|0.2|0.05|")]
    [InlineData("doTweenZoom('hush','camGame','1.15','0.54')", "doTweenZoom-camGame-1.15|Set Cam Zoom|1.15|0.54|")]
    [InlineData("doTweenX('a','b','3','1')", "doTweenX('a','b','3','1')|doTweenX|b|3|1")]
    [InlineData("triggerEvent('Lyric','la','FF')", "makeLuaText-la-FF|Lyric|la|FF|")]
    [InlineData("triggerEvent('Play Animation', 'wave', 'dad')", "Play Animation- wave- dad|Play Animation|wave|dad|")]
    [InlineData("triggerEvent('Add Camera Zoom','0.03','','0.5')",
        "triggerEvent('Add Camera Zoom','0.03','','0.5')|Add Camera Zoom|0.03||0.5")]
    [InlineData("playSound('boo', 1)", "playSound('boo', 1)|playSound|boo| 1|")]
    [InlineData("local x = 3", "")]
    public void Calls_become_events_with_a_tag_and_values(string line, string wanted)
    {
        var found = LuaEventScriptConverter.ParseCommandLine(line, null, [4]).SingleOrDefault();
        var values = found is null
            ? ""
            : string.Join('|', found.Tag, found.EventName, found.EventData1, found.EventData2, found.EventData3);
        Assert.Equal(wanted, values);
    }

    [Fact]
    public void Broken_lines_are_reported_by_number_and_the_rest_is_converted()
    {
        var events = Read("""
            if curBeat == 2
            shout(lost)
            end
            if curBeat == x then
            shout(lost)
            end
            if curBeat == 4 then
            cameraShake('stage')
            ) shout (
            shout(heard)
            if curBeat == 8 then
            shout(heard)
            end
            """);
        Assert.Equal([4, 8], events.Select(found => found.Beat));
        Assert.Equal(["1", "4", "8", "9", "7"], faults.Select(fault => fault.Split(':')[0]));
    }
}
