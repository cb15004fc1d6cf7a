namespace FumbleStar;

/// <summary>Builds complete teams from catalogue records and server rows, with or without the signed-in user's training.</summary>
public static class TeamBuilding
{
    // --- From rows ---

    extension(UserTeam)
    {
        /// <summary>
        /// Builds the team that a row describes. Data that the row lacks, such as colours, comes from the catalogue's team. Logs a warning
        /// and returns null if the catalogue lacks one of the players.
        /// </summary>
        public static UserTeam? From(UserTeamServer row)
        {
            if (UserTeam.TeamOf(row) is not { } team) return null;
            team.AssignStatsFromUserPlayers();
            return new UserTeam { Id = row.Id, UserId = row.UserId, TeamIndex = row.TeamIndex, TeamLevel = row.TeamLevel, userTeam = team };
        }

        /// <summary>Builds the team that a row describes, without the signed-in user's training. For teams of opponents.</summary>
        public static Team? TeamOf(UserTeamServer row)
        {
            var team = ItemCollection.Instance.OfflineTeams.ById(row.TeamIndex)?.Copy() ?? new Team { Id = row.TeamIndex };
            (team.ShortCode, team.FirstName, team.SecondName) = (row.ShortCode, row.FirstName, row.SecondName);
            (team.Player1, team.Player2, team.Player3) = (row.Player1, row.Player2, row.Player3);
            (team.Helmet, team.Jersey, team.Pants, team.Boots) = (row.Helmet, row.Jersey, row.Pants, row.Boots);
            (team.Emblem, team.EmblemVariant) = (row.Emblem, row.EmblemVariant);
            (team.Agility, team.Speed, team.Strength) = (row.Agility, row.Speed, row.Strength);
            (team.Stamina, team.BallControl) = (row.Stamina, row.BallControl);
            team.Rating = row.Rating;
            try
            {
                team.AssignItems();
            }
            catch (KeyNotFoundException fault)
            {
                EngineLog.Warning($"A team was skipped. {fault.Message}");
                return null;
            }
            return team;
        }
    }

    // --- From the catalogue ---

    /// <summary>Returns a copy of the team with its players, kit and emblem. Changes to its players don't affect the catalogue.</summary>
    public static Team CopyWithItems(this Team team)
    {
        var copy = team.Copy();
        if (copy.players.Length == 0) copy.AssignItems();
        return copy;
    }

    /// <summary>
    /// Finds the players, kit and emblem for the team's Ids. Unknown kit is left out; an unknown player throws a KeyNotFoundException.
    /// </summary>
    public static void AssignItems(this Team team)
    {
        var items = ItemCollection.Instance;
        team.jersey = items.Jerseys.ById(team.Jersey);
        team.pants = items.Pants.ById(team.Pants);
        team.helmet = items.Helmets.ById(team.Helmet);
        team.boots = items.Boots.ById(team.Boots);
        team.emblem = items.Emblems.ById(team.Emblem);
        team.altJersey = items.Jerseys.ById(team.AltJersey);
        team.altPants = items.Pants.ById(team.AltPants);
        team.altHelmet = items.Helmets.ById(team.AltHelmet);
        team.altBoots = items.Boots.ById(team.AltBoots);
        team.players = [Own(team.Player1), Own(team.Player2), Own(team.Player3)];

        Player Own(int id)
        {
            if (items.Players.ById(id) is not { } listed)
                throw new KeyNotFoundException($"The team {team.ShortCode} has player {id}, who isn't in the catalogue.");
            var player = listed.Copy();
            player.ofOpponent = team.ofOpponent;
            return player;
        }
    }

    /// <summary>Finds the pieces of a kit by their Ids. Unknown pieces are left out.</summary>
    public static Kit AssignItems(this Kit kit)
    {
        var items = ItemCollection.Instance;
        (kit.helmet, kit.jersey) = (items.Helmets.ById(kit.Helmet), items.Jerseys.ById(kit.Jersey));
        (kit.pants, kit.boots) = (items.Pants.ById(kit.Pants), items.Boots.ById(kit.Boots));
        return kit;
    }

    /// <summary>Replaces a piece of the team's kit, or its emblem.</summary>
    public static void Wear(this Team team, Item piece)
    {
        switch (piece)
        {
            case Helmet helmet: (team.helmet, team.Helmet) = (helmet, helmet.Id); break;
            case Jersey jersey: (team.jersey, team.Jersey) = (jersey, jersey.Id); break;
            case Pants pants: (team.pants, team.Pants) = (pants, pants.Id); break;
            case Boots boots: (team.boots, team.Boots) = (boots, boots.Id); break;
            case Emblem emblem: (team.emblem, team.Emblem) = (emblem, emblem.Id); break;
        }
    }

    /// <summary>
    /// Gives the team random kit and three random players. These are the catalogue's own records, so copy the team before you change them.
    /// </summary>
    public static void RandomizeItems(this Team team)
    {
        var items = ItemCollection.Instance;
        var random = World.Current.GameRandom;
        foreach (var pieces in (Item[][])[items.Jerseys, items.Helmets, items.Pants, items.Boots, items.Emblems])
            team.Wear(random.Pick(pieces));
        team.players = [random.Pick(items.Players), random.Pick(items.Players), random.Pick(items.Players)];
        (team.Player1, team.Player2, team.Player3) = (team.players[0].Id, team.players[1].Id, team.players[2].Id);
    }

    // --- Stats ---

    /// <summary>Gives the players the stats to which the user has trained them.</summary>
    public static void AssignStatsFromUserPlayers(this Team team)
    {
        int[] ids = [team.Player1, team.Player2, team.Player3];
        for (var i = 0; i < team.players.Length; i++)
            if (CurrentUser.Instance.userPlayers.Find(trained => trained.PlayerId == ids[i]) is { } trained)
                team.AssignPlayerStats(i, trained);
    }

    /// <summary>Applies the user's training to the players, then updates the team's stats.</summary>
    public static void CalculateAverageStats(this Team team)
    {
        foreach (var player in team.players) player.UpdateFromUserPlayer();
        team.AverageStats();
    }

    /// <summary>Sets the team's five stats to the means of its players' stats, and its rating to the mean of the team's stats.</summary>
    public static void AverageStats(this Team team)
    {
        var speed = Mean(player => player.Speed);
        var strength = Mean(player => player.Strength);
        var agility = Mean(player => player.Agility);
        var control = Mean(player => player.BallControl);
        var stamina = Mean(player => player.Stamina);
        team.Speed = Rounded(speed);
        team.Strength = Rounded(strength);
        team.Agility = Rounded(agility);
        team.BallControl = Rounded(control);
        team.Stamina = Rounded(stamina);
        team.Rating = Rounded((speed + strength + agility + control + stamina) / 5);

        float Mean(Func<Player, int> stat) => (float)team.players.Sum(stat) / team.players.Length;
        static int Rounded(float mean) => (int)MathF.Round(mean);
    }

    /// <summary>Applies the user's training to this player, unless the player is in an opponent's team.</summary>
    public static void UpdateFromUserPlayer(this Player player)
    {
        if (player.ofOpponent) return;
        var current = CurrentUser.Instance;
        if (current.userPlayers.Find(trained => trained.PlayerId == player.Id) is { } own)
        {
            (player.Speed, player.Strength, player.Agility) = (own.Speed, own.Strength, own.Agility);
            (player.BallControl, player.Stamina) = (own.BallControl, own.Stamina);
        }
        if (current.user?.Unlocked is { } unlocked)
            player.TrainingLevel = Array.Find(unlocked.Players, item => item.ItemId == player.Id)?.Level ?? 1;
    }

    /// <summary>Finds the catalogue's special to which the user's record refers.</summary>
    public static void AssignSpecial(this UserSpecial own) =>
        own.special = ItemCollection.Instance.Specials.ById(own.ItemId) ?? own.special;

    public static bool IsElite(this Player player) => player.Rarity == (int)Item.ItemRarity.Epic;

    /// <summary>True if all three players have the highest rarity.</summary>
    public static bool IsElite(this Team team) => Array.TrueForAll(team.players, IsElite);
}
