using Engine;

namespace Tests;

public sealed class SettingsFileTests
{
    public sealed class Camera
    {
        public float Height = 3;
        public Shake Shake = new();
    }

    public sealed class Shake
    {
        public float Strength = 1;
    }

    [Fact]
    public void Editing_a_settings_file_updates_records_in_use_and_a_broken_edit_changes_nothing()
    {
        using var folder = new TemporaryFolder();
        using var log = new LogListener();
        var path = folder.File("camera.json");
        var edits = 0;
        void Edit(string text)
        {
            File.WriteAllText(path, text);
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddSeconds(++edits));
        }

        Edit("{ \"Height\": 5, /* in metres */ \"Shake\": { \"Strength\": 2 }, }");
        var file = new SettingsFile<Camera>(folder.File("camera"));
        var shake = file.Value.Shake;
        Assert.Equal((5, 2), (file.Value.Height, shake.Strength));
        Assert.False(file.CheckForChanges());

        Edit("{ \"Shake\": { \"Strength\": 4 } }");
        Assert.True(file.CheckForChanges());
        Assert.Equal((3, 4), (file.Value.Height, shake.Strength)); // A removed value is the default again.

        Edit("{ \"Height\": 9, \"Shake\": { \"Strength\": \"much\" } }");
        Assert.False(file.CheckForChanges());
        Assert.Equal((3, 4), (file.Value.Height, shake.Strength));
        Assert.Contains("Shake.Strength", Assert.Single(log.Lines));
    }
}
