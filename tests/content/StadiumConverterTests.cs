using System.Text.Json.Nodes;
using Engine;
using Pipeline;

namespace Tests;

public sealed class StadiumConverterTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>The game doesn't draw what lies behind these rows, so a gap in them would show as a hole in the stadium.</summary>
    [Theory]
    [InlineData("M-900 100H900V300H-900Z", 100, 300)]
    [InlineData("M-900 100H900V300H-900Z M900 50H1000V300H900Z", 100, 300)]            // with a higher extension on the right
    [InlineData("M-900 100H900V300H-900Z M300 100V160H310V100Z", 160, 300)]            // with a small gap
    [InlineData("M-900 100L900 140V300H-900Z", 140, 300)]                              // on a slope
    [InlineData("M-900 100H-300V300H-900Z M300 100H900V300H300Z", null, null)]         // two towers
    public void Opaque_rows_of_a_plane_have_no_gap(string shape, int? top, int? bottom)
    {
        var drawing = folder.File("drawing.svg");
        File.WriteAllText(drawing, $"""
            <svg xmlns="http://www.w3.org/2000/svg" data-light="#ffffff" data-haze="#ffffff" data-sky="#ffffff"
                 data-ground="#ffffff" data-dyes="">
            <defs/><g id="far" data-share="0.5"><path d="{shape}"/><path d="M-900 0H900V400H-900Z" opacity="0.5"/></g></svg>
            """);
        new StadiumConverter("test", drawing, folder.Path).Build();
        var plane = JsonNode.Parse(File.ReadAllText(folder.File(StadiumConverter.StageFile)))!["Planes"]![0]!;
        var rows = plane["OpaqueRows"]!.AsArray().Select(row => (float)row!).ToArray();
        Assert.Equal(top is null ? 0 : 2, rows.Length);
        if (rows is not [var first, var last]) return;
        Assert.InRange(first, top!.Value, top.Value + 4);
        Assert.InRange(last, bottom!.Value - 4, bottom.Value);
    }
}
