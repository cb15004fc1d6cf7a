namespace FumbleStar;

/// <summary>What flies up where something worth noticing happened.</summary>
public enum ActionMarkerType { None = 0, Coin = 1, Target = 2, Trophy = 3, Fumble = 4 }
