using System.Text;
using System.Xml;
using System.Xml.Linq;
using Orvane.Data.Cryptography;

namespace Orvane.Data;

/// <summary>
/// Back-end that stores an XML document in a local file: plain, scrambled or encrypted. It counts as connected once the file has been read.
/// A damaged file isn't overwritten, so that it can still be repaired.
/// </summary>
public partial class XmlDataProvider : DataProvider
{
    private const string RootName = "Data";
    private const int MaxNesting = 64;

    // Settings with which names are read back unchanged, whatever characters they contain.
    private static readonly XmlWriterSettings Writing = new()
    {
        OmitXmlDeclaration = true, CheckCharacters = false, NewLineHandling = NewLineHandling.Entitize,
    };
    private static readonly XmlReaderSettings Reading = new() { CheckCharacters = false };

    public bool UsePersistentStorage = true; // true if the data file is in the game's folder for user data
    public DataEncryptionMethod EncryptionMethod = DataEncryptionMethod.XOR;
    public string encryptionKey = ServiceSettings.Current.dataFileKey;
    public string ConnectionString = "data.bin"; // name of the data file, or its path if UsePersistentStorage is false
    public bool DeleteDatabase; // true to delete the file once, to start again

    private XDocument? document;

    private string FilePath => UsePersistentStorage ? Path.Combine(LocalStore.Folder, ConnectionString) : ConnectionString;

    /// <summary>The whole document as text. Setting it saves the file.</summary>
    public string Xml
    {
        get => document is null ? "" : ToText(document);
        set => saveDoc(document = Parse(value));
    }

    protected override void OnWake()
    {
        base.OnWake();
        DeleteIfRequested();
    }

    public override bool Initialize()
    {
        if (ConnectionString == "") return false;
        IsAvailable = Open();
        (IsAvailable ? OnConnected : OnConnectionFailed).Invoke(this, new DataEventArgs(FilePath));
        return IsAvailable;
    }

    private bool Open()
    {
        try
        {
            DeleteIfRequested();
            Saving.Claim(FilePath);
            if (File.Exists(FilePath)) document = loadDoc();
            else CreateDb(); // If the new file can't be written, the data stays in memory.
            if (document is null) return false;
            if (document.Root!.Name != RootName)
            {
                AtomicFile.SetAside(FilePath, $"It holds <{document.Root.Name}>, not <{RootName}>.");
                if (File.Exists(FilePath)) return false;
                CreateDb();
            }
            Read(document.Root!);
            return true;
        }
        catch (Exception error) // A damaged file can cause any kind of exception.
        {
            document = null;
            if (AtomicFile.RestoreBackup(FilePath, error.Message)) return Open();
            EngineLog.Error($"{FilePath} can't be read and stays as it is. {error.Message}");
            return false;
        }
    }

    /// <summary>Called with the root element of the file. Throws any exception if the data is invalid.</summary>
    protected virtual void Read(XElement data) { }

    /// <summary>Saves the record's members as elements of the root.</summary>
    protected void SaveRecord(object record)
    {
        if (document is null) return;
        FillElement(document.Root!, record);
        saveDoc(document);
    }

    /// <summary>Replaces the file by a new one that contains only the root.</summary>
    public bool CreateDb() => ConnectionString != "" && saveDoc(document = new XDocument(new XElement(RootName)));

    public XDocument? loadDoc()
    {
        var text = EncryptionMethod switch
        {
            DataEncryptionMethod.NoEncryption => File.ReadAllText(FilePath),
            DataEncryptionMethod.XOR => XOR.EncryptDecrypt(File.ReadAllText(FilePath), encryptionKey),
            DataEncryptionMethod.AES => AES.Decrypt(File.ReadAllBytes(FilePath), encryptionKey),
            _ => null,
        };
        return text is null ? null : Parse(text);
    }

    public bool saveDoc(XDocument document)
    {
        var text = ToText(document);
        var content = EncryptionMethod switch
        {
            DataEncryptionMethod.NoEncryption => Encoding.UTF8.GetBytes(text),
            DataEncryptionMethod.XOR => Encoding.UTF8.GetBytes(XOR.EncryptDecrypt(text, encryptionKey)),
            DataEncryptionMethod.AES => AES.EncryptToBytes(text, encryptionKey),
            _ => null,
        };
        if (content is null) return false;
        if (Saving.Claim(FilePath)) return Saving.Try(FilePath, () => AtomicFile.Write(FilePath, content, keepsBefore: true));
        Saving.ReportFailure(FilePath, SavingTrouble.HeldByOther, "Another game that still runs keeps it.");
        return false;
    }

    private void DeleteIfRequested()
    {
        if (DeleteDatabase) File.Delete(FilePath);
        DeleteDatabase = false;
    }

    private static XDocument Parse(string text)
    {
        RejectDeepNesting(text);
        using var reader = XmlReader.Create(new StringReader(text), Reading);
        return XDocument.Load(reader, LoadOptions.PreserveWhitespace);
    }

    /// <summary>
    /// Rejects deeply nested files. Parsing time grows with the square of the depth, so a damaged file could block the start for minutes.
    /// </summary>
    private static void RejectDeepNesting(string text)
    {
        using var reader = XmlReader.Create(new StringReader(text), Reading);
        while (reader.Read())
            if (reader.Depth > MaxNesting) throw new XmlException($"The XML elements are nested deeper than {MaxNesting} levels.");
    }

    private static string ToText(XDocument document)
    {
        var text = new StringWriter();
        using (var writer = XmlWriter.Create(text, Writing)) document.Save(writer);
        return text.ToString();
    }
}
