// Namespaces and aliases for all files of the developers' tools.
global using System.Numerics;
global using System.Text.Json.Serialization;
global using Desktop;
global using Engine;
global using FumbleStar;
global using Orvane;
global using Orvane.Character;
global using Orvane.Data;
global using Orvane.Extensions;
global using Orvane.Settings;
global using Expression = FumbleStar.Player.Expression;
global using Direction = FumbleStar.Direction;
global using GameState = FumbleStar.GameplayController.GameState;
global using Kind = FumbleStar.Bundle.BundleItemType;
global using MenuPage = FumbleStar.FS2Settings.MenuPage;
global using NewsType = FumbleStar.UserNotification.UserNotificationType;
global using WinningTeam = FumbleStar.CurrentGame.WinningTeam;
