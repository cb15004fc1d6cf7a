using FumbleStar;

namespace Tests;

public sealed class CountryFlagTests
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
        using var world = new Engine.World();
        Assert.NotNull(SpriteManager.Instance.GetFlagSprite(country));
    }

    [Fact]
    public void An_unknown_country_has_no_flag()
    {
        using var world = new Engine.World();
        Assert.Null(SpriteManager.Instance.GetFlagSprite("NR"));
        Assert.Null(SpriteManager.Instance.GetFlagSprite(null));
    }
}
