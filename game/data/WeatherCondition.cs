namespace FumbleStar;

public enum WeatherCondition { Clear = 0, Rainy = 1, Snowy = 2 }
