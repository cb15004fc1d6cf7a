using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

public sealed class CountryTests
{
    [Theory]
    [InlineData("united-states")] // the default if the device reports no country
    [InlineData("United States of America")]
    [InlineData("Åland Islands")]
    [InlineData("Curaçao")]
    [InlineData("Réunion")]
    [InlineData("são-tomé-&-príncipe")]
    [InlineData("iceland")]
    public void A_flag_is_found_by_each_name_of_its_country(string country)
    {
        using var world = new World();
        Assert.NotNull(SpriteManager.Instance.GetFlagSprite(country));
    }

    [Fact]
    public void An_unknown_country_has_no_flag()
    {
        using var world = new World();
        Assert.Null(SpriteManager.Instance.GetFlagSprite("NR"));
        Assert.Null(SpriteManager.Instance.GetFlagSprite(null));
    }

    [Fact]
    public void The_country_table_has_a_row_for_each_continent_of_a_country()
    {
        using var world = new World();
        var countries = new SceneObject("Countries").AddComponent<GeoData>().countries;
        Assert.Equal(262, countries.Count);
        var russia = countries.FindAll(country => country.Two_Letter_Country_Code == "RU");
        Assert.Equal(["EU", "AS"], russia.Select(country => country.Continent_Code));
        var unknown = countries.Single(country => country.Two_Letter_Country_Code == "XX");
        Assert.Equal((0, ""), (unknown.Country_Number, unknown.Three_Letter_Country_Code));
    }
}
