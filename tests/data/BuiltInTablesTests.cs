using Engine;
using FumbleStar;

namespace Tests;

public sealed class BuiltInTablesTests : IDisposable
{
    private readonly World world = new();
    private readonly Dictionary<string, string> texts = new()
    {
        ["Player"] = Table("Player", "{`Id`:1,`ShortCode`:`bruno`,`Timestamp`:7,`HeadFlipH`:1}", "{`Id`:2,`ShortCode`:``,`Timestamp`:9}"),
        ["Level"] = Table("Level", "{`Id`:3,`Conditions`:2,`Unknown`:[]}"),
        ["XP"] = Table("XP"),
        ["Emblem"] = Table("Emblem", "{\\\"Id\\\":4,\\\"Timestamp\\\":1585147061}"),
        ["Kit"] = Table("Kit", "{`Id`:5}"),
        ["LeagueDifficultyProbabilities"] = Table("LeagueDifficultyProbabilities",
            Probability("rookie", 0, 70), Probability("pro", 2, 50), Probability("rookie", 1, 30)),
    };

    public void Dispose() => world.Dispose();

    private static string Table(string name, params string[] rows) =>
        $$"""{"TableName":"{{name}}","Items":[{{string.Join(',', rows.Select(row => $"\"{row}\""))}}]}""";

    private static string Probability(string league, int level, int weight) =>
        $"{{`LeagueShortCode`:`{league}`,`DifficultyLevel`:{level},`ProbabilityWeight`:{weight}}}";

    private string Load() => BuiltInTables.Load(name => texts.GetValueOrDefault(name, ""));

    [Fact]
    public void Built_in_tables_fill_the_catalogue_and_list_their_versions_in_a_fixed_order()
    {
        using var log = new LogListener();
        Assert.Equal("LeagueDifficultyProbabilities=0,Player=9,Level=0,XP=0,Emblem=1585147061", Load());
        Assert.Empty(log.Lines);

        var items = ItemCollection.Instance;
        Assert.Equal(["bruno", ""], items.Players.Select(player => player.ShortCode));
        Assert.True(items.Players[0].HeadFlipH);
        Assert.Equal(Level.LevelConditions.Evening, items.Levels.Single().Conditions);
        Assert.Equal(5, items.Kits.Single().Id);
        Assert.Equal(["rookie 0:70 1:30", "pro 2:50"], items.LeagueDifficultyProbabilities.Select(league =>
        {
            var levels = league.difficultyProbabilities.Select(level => $"{level.difficultyLevel}:{level.probabilityWeight}");
            return $"{league.leagueShortcode} {string.Join(' ', levels)}";
        }));
    }

    public static TheoryData<string> DamagedTables => new(
        """{"TableName":"Player","Items":["{`Id`:1,`Sho""",
        """{"TableName":"Player","Items":["{`Id`:1}","{`Id`:2,`Speed"]}""",
        """{"TableName":"Player","Items":["{`Id`:`one`}"]}""",
        """{"TableName":"Player","Items":["{`Id`:99999999999}"]}""",
        """{"TableName":"Player","Items":[null]}""",
        """{"TableName":"Player","Items":[{"Id":1}]}""",
        """{"TableName":"Player","Items":7}""",
        """["Player"]""",
        "\0\0\0\0",
        new string('[', 1_000_000),
        $$"""{"TableName":"Player","Items":["{{new string('[', 1_000_000)}}"]}""",
        $$"""{"TableName":"Player","Items":["{`Unknown`:{{new string('[', 1_000_000)}}"]}""");

    [Theory]
    [MemberData(nameof(DamagedTables))]
    public void A_damaged_table_is_reported_and_the_others_are_loaded(string damaged)
    {
        Load();
        var before = ItemCollection.Instance.Players;
        texts["Player"] = damaged;
        texts["Level"] = Table("Level", "{`Id`:8,`Timestamp`:8}");

        using var log = new LogListener();
        Assert.Equal("LeagueDifficultyProbabilities=0,Level=8,XP=0,Emblem=1585147061", Load());
        Assert.Same(before, ItemCollection.Instance.Players);
        Assert.Equal(8, ItemCollection.Instance.Levels.Single().Id);
        Assert.StartsWith("Error: The built-in table Player can't be read.", Assert.Single(log.Lines));
    }

    [Fact]
    public void A_server_update_adds_new_records_and_replaces_older_ones()
    {
        var items = ItemCollection.Instance;
        items.Helmets = [Helmet(1, 10, "old"), Helmet(2, 10, "old"), Helmet(3, 10, "old")];
        var before = items.Helmets;

        Helmet[] received =
            [Helmet(9, 1, "new"), Helmet(1, 10, "same"), Helmet(2, 11, "newer"), Helmet(3, 9, "older"), Helmet(4, 0, "new")];
        ItemTable.Named("Helmet")!.Update([.. received.Select(helmet => JsonRecords.Write(helmet))]);

        Assert.Equal(["1 old", "2 newer", "3 old", "9 new", "4 new"], items.Helmets.Select(helmet => $"{helmet.Id} {helmet.ShortCode}"));
        Assert.Equal("old", before[1].ShortCode);

        static Helmet Helmet(int id, long timestamp, string name) => new() { Id = id, Timestamp = timestamp, ShortCode = name };
    }

    [Fact]
    public void A_server_update_changes_no_offline_teams_and_removes_no_kits()
    {
        var items = ItemCollection.Instance;
        (items.OfflineTeams, items.Kits, items.XPs) = ([new Team { Id = 1 }], [new Kit { Id = 1 }], [new XP { Id = 1 }]);
        ItemTable.Named("Team")!.Update(["""{"Id":2,"Timestamp":9}"""]);
        foreach (var table in (string[])["Kit", "XP"]) ItemTable.Named(table)!.Update([]);
        Assert.Equal((1, 1, 0), (items.OfflineTeams.Single().Id, items.Kits.Length, items.XPs.Length));
    }

    [Fact]
    public void Bundles_updated_without_their_items_keep_them()
    {
        ItemTable.Named("Bundle")!.Update(["""{"ShortCode":"a","Cost":1}""", """{"ShortCode":"b"}"""]);
        ItemTable.Named("BundleItem")!.Update(["""{"BundleShortCode":"a","Quantity":5}""", """{"BundleShortCode":"a","Quantity":6}"""]);
        ItemTable.Named("Bundle")!.Update(["""{"ShortCode":"b"}""", """{"ShortCode":"a","Cost":2}"""]);
        var bundles = ItemCollection.Instance.Bundles.Select(static bundle =>
            $"{bundle.ShortCode} {bundle.Cost}: {string.Join(' ', bundle.BundleItems.Select(static item => item.Quantity))}");
        Assert.Equal(["b 0: ", "a 2: 5 6"], bundles);
    }
}
