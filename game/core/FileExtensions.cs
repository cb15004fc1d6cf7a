namespace FumbleStar;

public static class FileExtensions
{
    /// <summary>Whether somebody else still holds the file, as while writing it.</summary>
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
