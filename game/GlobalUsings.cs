// Namespaces and aliases for all files of the game. Files that need other Orvane namespaces import them.
global using System.Numerics;
global using System.Text.Json.Serialization;
global using Engine;
global using FumbleStar;
global using Orvane;
global using Orvane.Character;
global using Orvane.Data;
global using Orvane.Extensions;
global using Orvane.Settings;
global using Direction = FumbleStar.Direction;
global using Expression = FumbleStar.Player.Expression;
global using GameState = FumbleStar.GameplayController.GameState;
global using GoalConditionChangedEvent = Engine.Listeners<FumbleStar.Goal.Condition, int>;
global using Kind = FumbleStar.Bundle.BundleItemType;
global using MenuPage = FumbleStar.FS2Settings.MenuPage;
global using NewsType = FumbleStar.UserNotification.UserNotificationType;
global using WinningTeam = FumbleStar.CurrentGame.WinningTeam;
