namespace FumbleStar;

/// <summary>
/// Three players and what they wear. Tables name all of it by ids (Jersey); once <see cref="AssignItems"/> has looked them up,
/// the fields in small letters (jersey) hold the records.
/// </summary>
public sealed class Team : Item
{
    public int IconIndex;
    public int Color1;
    public int Color2;
    public int Color3;
    public int Color4;
    public int Color5;
    public int Color6;
    public int Color7;
    public int TeamLevel;

    public int Player1;
    public int Player2;
    public int Player3;

    public int Jersey;
    public int Helmet;
    public int Pants;
    public int Boots;
    public int Emblem;
    public int EmblemVariant;
    public int AltJersey;
    public int AltHelmet;
    public int AltPants;
    public int AltBoots;

    public int Rating;

    [JsonIgnore] public Jersey? jersey;
    [JsonIgnore] public Pants? pants;
    [JsonIgnore] public Helmet? helmet;
    [JsonIgnore] public Boots? boots;
    [JsonIgnore] public Emblem? emblem;
    [JsonIgnore] public Jersey? altJersey;
    [JsonIgnore] public Pants? altPants;
    [JsonIgnore] public Helmet? altHelmet;
    [JsonIgnore] public Boots? altBoots;

    /// <summary>The three players, in the order in which the ids name them. Once looked up they are the team's own: no other team changes with them.</summary>
    [JsonIgnore] public Player[] players = [];

    [JsonIgnore] public bool alternateKit; // plays in the Alt pieces

    /// <summary>The jersey in which it plays.</summary>
    [JsonIgnore] public Jersey? wornJersey => alternateKit ? altJersey ?? jersey : jersey;

    /// <summary>Belongs to the opponent of the signed-in user, whose training does not touch its players.</summary>
    [JsonIgnore] public bool ofOpponent;

    /// <summary>The picture of its emblem in its own choice of colours.</summary>
    public Sprite? GetEmblem() => emblem is null ? null
        : Resources.FindSprite("EmblemVariants", $"{emblem.ShortCode}{Math.Max(1, EmblemVariant)}") ?? Resources.FindSprite("TeamEmblems", emblem.ShortCode);

    /// <summary>A team like this one, with players of its own.</summary>
    public Team Copy()
    {
        var copy = (Team)MemberwiseClone();
        copy.players = Array.ConvertAll(players, player => player.Copy());
        return copy;
    }

    /// <summary>Looks up all that the ids name. Kit that the catalogue lacks is left out; a team without its players is an error.</summary>
    public void AssignItems()
    {
        var items = ItemCollection.Instance;
        jersey = items.Jerseys.ById(Jersey);
        pants = items.Pants.ById(Pants);
        helmet = items.Helmets.ById(Helmet);
        boots = items.Boots.ById(Boots);
        emblem = items.Emblems.ById(Emblem);
        altJersey = items.Jerseys.ById(AltJersey);
        altPants = items.Pants.ById(AltPants);
        altHelmet = items.Helmets.ById(AltHelmet);
        altBoots = items.Boots.ById(AltBoots);
        players = [Own(Player1), Own(Player2), Own(Player3)];

        Player Own(int id)
        {
            var player = items.Players.ById(id) ?? throw new KeyNotFoundException($"The team {ShortCode} names player {id}, whom the catalogue lacks.");
            player = player.Copy();
            player.ofOpponent = ofOpponent;
            return player;
        }
    }

    /// <summary>Any kit and any three players. They are the catalogue's own records: whoever means to change them takes a copy of the team.</summary>
    public void RandomizeItems()
    {
        var items = ItemCollection.Instance;
        var chance = World.Current.Chance;
        jersey = chance.Pick(items.Jerseys);
        helmet = chance.Pick(items.Helmets);
        pants = chance.Pick(items.Pants);
        boots = chance.Pick(items.Boots);
        emblem = chance.Pick(items.Emblems);
        players = [chance.Pick(items.Players), chance.Pick(items.Players), chance.Pick(items.Players)];
        (Jersey, Helmet, Pants, Boots, Emblem) = (jersey.Id, helmet.Id, pants.Id, boots.Id, emblem.Id);
        (Player1, Player2, Player3) = (players[0].Id, players[1].Id, players[2].Id);
    }

    /// <summary>Gives the players the stats to which the user has trained them.</summary>
    public void AssignStatsFromUserPlayers()
    {
        int[] ids = [Player1, Player2, Player3];
        for (var i = 0; i < players.Length; i++)
            if (CurrentUser.Instance.userPlayers.Find(trained => trained.PlayerId == ids[i]) is { } trained)
                AssignPlayerStats(i, trained);
    }

    public void AssignPlayerStats(int index, UserPlayer userPlayer) =>
        AssignPlayerStats(index, userPlayer.Speed, userPlayer.Strength, userPlayer.Agility, userPlayer.BallControl, userPlayer.Stamina, userPlayer.Energy);

    public void AssignPlayerStats(int index, int speed, int strength, int agility, int control, int stamina, int energy)
    {
        var player = players[index];
        player.Speed = speed;
        player.Strength = strength;
        player.Agility = agility;
        player.BallControl = control;
        player.Stamina = stamina;
        player.Energy = energy;
    }

    /// <summary>The team's stats are the means of its players', and its rating is the mean of these.</summary>
    public void CalculateAverageStats()
    {
        foreach (var player in players) player.UpdateFromUserPlayer();
        var speed = Mean(player => player.Speed);
        var strength = Mean(player => player.Strength);
        var agility = Mean(player => player.Agility);
        var control = Mean(player => player.BallControl);
        var stamina = Mean(player => player.Stamina);
        Speed = Rounded(speed);
        Strength = Rounded(strength);
        Agility = Rounded(agility);
        BallControl = Rounded(control);
        Stamina = Rounded(stamina);
        Rating = Rounded((speed + strength + agility + control + stamina) / 5);

        float Mean(Func<Player, int> stat) => (float)players.Sum(stat) / players.Length;
        static int Rounded(float mean) => (int)MathF.Round(mean);
    }

    /// <summary>Changes into the alternate kit if an opponent wears the same jersey.</summary>
    public void SetAlternateKitFromJerseyComparison(Jersey? compareJersey) => alternateKit |= compareJersey is not null && compareJersey == jersey;

    /// <summary>Changes into the alternate kit if the opponent is the same team.</summary>
    public void SetAlternateKitFromIdComparison(int id) => alternateKit |= id == Id;
}
