using System.Globalization;

namespace Hitline.Base.Tests;

public sealed class TextFormatTests
{
    [Theory]
    [InlineData(5, "05", "5sec")]
    [InlineData(75, "01:15", "1m 15sec")]
    [InlineData(600, "10:00", "10m 0sec")]
    [InlineData(3600, "1:00", "1h 0sec")]
    [InlineData(3661, "1:01:01", "1h 1m 1sec")]
    [InlineData(86460, "1:01:00", "1d 1m 0sec")]
    public void Durations_are_formatted_as_a_clock_or_with_units(int seconds, string clock, string duration) =>
        Assert.Equal((clock, duration), (TextFormat.FormatSeconds(seconds), TextFormat.FormatDuration(seconds)));

    [Fact]
    public void Scores_use_the_digit_grouping_of_the_language()
    {
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new CultureInfo("en-US");
        Assert.Equal(("1,234,567", "0"), (TextFormat.FormatScore(1234567.4), TextFormat.FormatScore(0)));
        CultureInfo.CurrentCulture = new CultureInfo("de-DE");
        Assert.Equal("1.235", TextFormat.FormatScore(1234.5));
        CultureInfo.CurrentCulture = before;
    }

    [Fact]
    public void Accents_are_removed_only_from_Vietnamese_letters() =>
        Assert.Equal("Duong Thi Ngoc Anh, garçon, Ünal", TextFormat.FoldVietnameseAccents("Đường Thị Ngọc Ánh, garçon, Ünal"));

    [Theory]
    [InlineData("rio.o'neil+song@mail.example.org", true)]
    [InlineData("rio@host", false)]
    [InlineData("rio..x@host.org", false)]
    [InlineData("rio@-host.org", false)]
    [InlineData("rio@host.org x", false)]
    public void Email_addresses_are_checked(string text, bool expected) => Assert.Equal(expected, TextFormat.IsValidEmail(text));

    [Fact]
    public void An_extremely_long_email_address_does_not_hang_the_check() =>
        Assert.False(TextFormat.IsValidEmail("a@" + new string('1', 100_000) + "!"));

    [Fact]
    public void Random_items_are_taken_once_each_and_the_list_stays_unchanged()
    {
        int[] numbers = [1, 2, 3, 4, 5];
        var taken = numbers.TakeRandom(9, new Dice(1)).ToArray();
        Assert.Equal([1, 2, 3, 4, 5], numbers);
        Assert.NotEqual(numbers, taken);
        Assert.Equal(numbers, taken.Order());
        Assert.Equal(2, numbers.TakeRandom(2, new Dice(1)).Count());
    }

    [Theory]
    [InlineData("Zoë 東京 🎤", "Zoë 東京 🎤")]
    [InlineData("<color=#FF0000>Red</color>", "‹color=#FF0000>Red‹/color>")]
    [InlineData("\u202Eone\nline\0\u2028", "oneline")]
    public void Names_of_other_players_are_shortened_and_stripped_of_markup_and_control_characters(string name, string shown)
    {
        Assert.Equal(shown, TextFormat.SanitizeName(name));
        Assert.Equal(33, TextFormat.SanitizeName(name + new string('x', 10_000)).Length);
    }
}
