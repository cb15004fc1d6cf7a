using Engine;
using FumbleStar;
using Orvane.Data;
using Orvane.Extensions;

namespace Tests;

public sealed class TextTests
{
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1000, "1 K")]
    [InlineData(1999, "1 K")]
    [InlineData(2_500_000, "2 M")]
    [InlineData(-1500, "-2 K")]
    public void Abbreviated_numbers_are_rounded_down(float number, string text) =>
        Assert.Equal(text, AbbrevationUtility.AbbreviateNumber(number));

    [Theory]
    [InlineData(950, "950")]
    [InlineData(19_999_999, "19 M")]
    [InlineData(999_999_999, "999 M")]
    public void Abbreviated_whole_numbers_never_exceed_the_number(int number, string text) =>
        Assert.Equal(text, AbbrevationUtility.AbbreviateNumber(number));

    [Theory]
    [InlineData(0, "")]
    [InlineData(3, "^([aeiou][b-z-[eiou]]){2}$")]
    [InlineData(8, "^([aeiou][b-z-[eiou]]){4}$")]
    public void Generated_names_alternate_vowels_and_consonants(int length, string pattern) =>
        Assert.Matches(pattern, NameGenerator.GeneratePronounceableName(length));

    [Theory]
    [InlineData("1.3", 1, "1.2")]
    [InlineData("1.39", 1, "1.3")]
    [InlineData("-1.39", 1, "-1.3")]
    public void Surplus_decimal_places_are_truncated_not_rounded(string value, int places, string cut) =>
        Assert.Equal(decimal.Parse(cut), decimal.Parse(value).TruncateEx(places));

    [Fact]
    public void A_file_that_is_being_written_is_locked()
    {
        using var folder = new TemporaryFolder();
        var file = new FileInfo(folder.File("shot.png"));
        using (file.Create()) Assert.True(file.IsFileLocked());
        Assert.False(file.IsFileLocked());
    }
}
