namespace FumbleStar;

public static class FileExtensions
{
    /// <summary>
    /// Returns true if the file can't be opened exclusively, such as while another process writes it, or if it is missing.
    /// </summary>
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
