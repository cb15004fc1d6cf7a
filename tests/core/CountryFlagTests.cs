using FumbleStar;

namespace Tests;

public sealed class CountryFlagTests
{
    [Theory]
    [InlineData("united-states")] // what a user has whose device tells nothing
    [InlineData("United States of America")]
    [InlineData("Åland Islands")]
    [InlineData("Curaçao")]
    [InlineData("Réunion")]
    [InlineData("são-tomé-&-príncipe")]
    [InlineData("iceland")]
    public void A_country_has_its_flag_by_each_of_its_names(string country)
    {
        using var world = new Engine.World();
        Assert.NotNull(SpriteManager.Instance.GetFlagSprite(country));
    }

    [Fact]
    public void Nowhere_has_no_flag()
    {
        using var world = new Engine.World();
        Assert.Null(SpriteManager.Instance.GetFlagSprite("NR"));
        Assert.Null(SpriteManager.Instance.GetFlagSprite(null));
    }
}
