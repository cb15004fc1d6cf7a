using FumbleStar;

namespace Tests;

public sealed class DrawnLineTests
{
    [Theory]
    [InlineData("boks list 0 0 10 10", "There is no \"boks\"")]
    [InlineData("box list 0 0 10", "A box has 4 numbers, not 3.")]
    [InlineData("box list 0 0 10 10 alhpa=0.5", "There is no option \"alhpa\"")]
    [InlineData("        text \"TOO FAR\" 0 0 20", "indented too far")]
    public void A_mistake_in_a_drawing_is_reported_with_its_line(string line, string mistake)
    {
        var fault = Assert.Throws<InvalidDataException>(() => DrawnLine.Parse($"ground dim\n\n{line}", "league.txt"));
        Assert.StartsWith("league.txt:3: ", fault.Message);
        Assert.Contains(mistake, fault.Message);
    }
}
