namespace FumbleStar;

public static class FileExtensions
{
    /// <summary>True if the file can't be opened exclusively, for example while another process writes it.</summary>
    public static bool IsFileLocked(this FileInfo file)
    {
        try
        {
            using (file.Open(FileMode.Open, FileAccess.Read, FileShare.None)) return false;
        }
        catch (IOException)
        {
            return true;
        }
    }
}
