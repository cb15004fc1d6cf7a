using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Office;

/// <summary>
/// Repairs SQLite's write-ahead log, which holds the latest changes. Each page has a checksum over all pages before it. SQLite ignores
/// everything after the first broken page without an error. The log's index file tells how many pages there must be.
/// </summary>
internal sealed class JournalRepair
{
    private const int HeadLength = 32, PageHeadLength = 24, IndexLength = 100;
    private const uint Magic = 0x377f0682, Version = 3_007_000;

    private readonly string logPath, indexPath;
    private readonly byte[] log, index;
    private readonly int pageLength; // bytes of a page with its header

    private JournalRepair(string database)
    {
        (logPath, indexPath) = (database + "-wal", database + "-shm");
        index = ReadFile(indexPath, IndexLength);
        log = ReadFile(logPath, int.MaxValue);
        pageLength = PageHeadLength + (index.Length < IndexLength ? 0 : BitConverter.ToUInt16(index, 14) is var size and > 1 ? size : 1 << 16);
    }

    /// <summary>Removes broken pages, so that SQLite reads those after them. To be called before the database is opened.</summary>
    /// <returns>True if changes are lost.</returns>
    public static bool Repair(string database)
    {
        var journal = new JournalRepair(database);
        while (new JournalRepair(database) is var later && !later.index.AsSpan().SequenceEqual(journal.index)) journal = later; // Another game is writing.
        return journal.Repair();
    }

    private bool Repair()
    {
        if (index.Length < IndexLength || index[12] == 0 || IsIndexOutdated) return false;
        var (writtenPages, checkpointedPages) = (BitConverter.ToInt32(index, 16), BitConverter.ToInt32(index, 96));
        var pages = Enumerable.Range(checkpointedPages, Math.Max(0, writtenPages - checkpointedPages)).ToList();
        var intact = pages.FindAll(IsIntact);
        if (intact.Count == pages.Count) return false;
        if (intact.Count == 0 || intact[^1] == pages[intact.Count - 1]) return true; // Only the end is missing: SQLite ignores it by itself.
        AtomicFile.SetAside(logPath, "Not all of it is whole.");
        AtomicFile.Write(logPath, BuildLog(intact));
        File.Delete(indexPath);
        return pages.Except(intact).Any(broken => !intact.Exists(page => page > broken && PageNumberOf(page) == PageNumberOf(broken)));
    }

    /// <summary>True if the index file belongs to an older log, as can happen after a power cut.</summary>
    private bool IsIndexOutdated => log.Length >= HeadLength && AddToChecksum(log.AsSpan(0, 24), default) == StoredChecksum(log.AsSpan(24)) && !log.AsSpan(16, 8).SequenceEqual(index.AsSpan(32, 8));

    /// <summary>Returns a page with its header; empty if the log is too short.</summary>
    private Span<byte> Page(int place) => HeadLength + (place + 1L) * pageLength <= log.Length ? log.AsSpan(HeadLength + place * pageLength, pageLength) : [];

    private uint PageNumberOf(int place) => Page(place) is { Length: > 0 } page ? BinaryPrimitives.ReadUInt32BigEndian(page) : 0;

    private bool IsIntact(int place)
    {
        var page = Page(place);
        if (page.Length == 0) return false;
        var before = place == 0 ? log.AsSpan(24) : Page(place - 1)[16..];
        return page[8..16].SequenceEqual(index.AsSpan(32, 8)) && ChecksumOf(page, StoredChecksum(before)) == StoredChecksum(page[16..]);
    }

    private byte[] BuildLog(List<int> places)
    {
        var newLog = new byte[HeadLength + places.Count * pageLength];
        var head = newLog.AsSpan(0, HeadLength);
        BinaryPrimitives.WriteUInt32BigEndian(head, Magic);
        BinaryPrimitives.WriteUInt32BigEndian(head[4..], Version);
        BinaryPrimitives.WriteInt32BigEndian(head[8..], pageLength - PageHeadLength);
        index.AsSpan(32, 8).CopyTo(head[16..]);
        var sum = AddToChecksum(head[..24], default);
        WriteChecksum(sum, head[24..]);
        for (var i = 0; i < places.Count; i++)
        {
            var page = newLog.AsSpan(HeadLength + i * pageLength, pageLength);
            Page(places[i]).CopyTo(page);
            // The last page of a transaction holds the size of the database.
            if (i == places.Count - 1) BinaryPrimitives.WriteUInt32BigEndian(page[4..], BitConverter.ToUInt32(index, 20));
            WriteChecksum(sum = ChecksumOf(page, sum), page[16..]);
        }
        return newLog;
    }

    // --- Checksums ---

    private static (uint, uint) ChecksumOf(Span<byte> page, (uint, uint) before) => AddToChecksum(page[PageHeadLength..], AddToChecksum(page[..8], before));

    private static (uint, uint) AddToChecksum(Span<byte> bytes, (uint A, uint B) sum)
    {
        var words = MemoryMarshal.Cast<byte, uint>(bytes);
        for (var i = 0; i < words.Length; i += 2)
        {
            sum.A += words[i] + sum.B;
            sum.B += words[i + 1] + sum.A;
        }
        return sum;
    }

    private static (uint, uint) StoredChecksum(Span<byte> place) => (BinaryPrimitives.ReadUInt32BigEndian(place), BinaryPrimitives.ReadUInt32BigEndian(place[4..]));

    private static void WriteChecksum((uint A, uint B) sum, Span<byte> place)
    {
        BinaryPrimitives.WriteUInt32BigEndian(place, sum.A);
        BinaryPrimitives.WriteUInt32BigEndian(place[4..], sum.B);
    }

    private static byte[] ReadFile(string path, int most)
    {
        if (!File.Exists(path)) return [];
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var bytes = new byte[Math.Min(most, file.Length)];
        file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false);
        return bytes;
    }
}
