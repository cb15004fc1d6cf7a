using Engine;

namespace Tests;

public sealed class CurveTests
{
    /// <summary>The expected values are those of content/animations/skeleton.py, with which our clips are made.</summary>
    [Theory]
    [InlineData("[[0,0],[0.2,4],[0.6,6],[1,3]]", false, 0.55, 1.8, 4.7625, 5.9578, 5.5312, 3.1289)]
    [InlineData("[[0,0],[0.2,4],[0.6,6],[0.8,-2],[1,0]]", true, 0.925, 2.1333, 4.7625, 5.9578, 2.0, -0.6875)]
    [InlineData("""[[0,0,"in"],[0.2,10,"out"],[0.5,12,"line"],[0.6,4,"hold"],[1,0]]""", false, 0.625, 2.5, 11.1111, 8.0, 4.0, 4.0)]
    public void Track_curves_have_the_same_values_as_in_the_choreography(string points, bool wholeLoop, params double[] expected)
    {
        var loop = wholeLoop ? "\"loop\": 0," : "";
        var machine = StateMachine.Parse("test", $$"""{"clips": [{"name": "A", "length": 1, {{loop}} "tracks": {"x": {{points}} } }]}""");
        var curve = machine.States["A"].Clip!.Numbers[0].Curve;
        double[] seconds = [0.05, 0.1, 0.3, 0.55, 0.7, 0.95];
        Assert.All(seconds.Zip(expected), pair => Assert.Equal(pair.Second, curve.Evaluate((float)pair.First), 1e-3));
    }

    [Fact]
    public void Easing_curves_go_from_0_to_1()
    {
        Curve[] eases = [Curve.Linear, Curve.In, Curve.Out, Curve.InOut, Curve.InBack, Curve.OutBack];
        Assert.All(eases, ease => Assert.Equal((0f, 1f), (ease.Evaluate(0), ease.Evaluate(1))));
        Assert.Equal((0.25f, 0.75f), (Curve.In.Evaluate(0.5f), Curve.Out.Evaluate(0.5f)));
        Assert.True(Curve.InBack.Evaluate(0.3f) < 0 && Curve.OutBack.Evaluate(0.7f) > 1);
        Assert.Equal((1f, 0f), (Curve.Punch.Evaluate(0.15f), Curve.Punch.Evaluate(1)));
    }

    private sealed class Settings
    {
        public Curve Swing = Curve.Out;
    }

    [Fact]
    public void Settings_files_can_define_a_curve_by_its_keys()
    {
        var settings = new Settings();
        JsonRecords.Read("""{"Swing": {"Keys": [{"Time": 0, "Value": 2, "SlopeOut": 4}, {"Time": 2, "Value": 6}]}}""", settings);
        Assert.Equal(5, settings.Swing.Evaluate(1));
        Assert.Equal(0.75f, Curve.Out.Evaluate(0.5f));
    }
}
