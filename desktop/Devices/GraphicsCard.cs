using Engine;

namespace Desktop;

/// <summary>Asks the driver what the graphics card can do. A window must be open.</summary>
internal static unsafe class GraphicsCard
{
    private const uint MajorVersion = 0x821B;
    private const uint MinorVersion = 0x821C;

    // Each maker has its own question for the memory, answered in kilobytes.
    private const uint NvidiaMemory = 0x9048;
    private const uint AmdFreeMemory = 0x87FC;

    public static GraphicsInfo Read()
    {
        var version = Ask(MajorVersion) * 10 + Ask(MinorVersion);
        var megabytes = Math.Max(Ask(NvidiaMemory), Ask(AmdFreeMemory)) >> 10;
        // Cards without memory of their own may take up to half of the machine's.
        return new GraphicsInfo(megabytes > 0 ? megabytes : SystemInfo.MemoryMegabytes / 2, version >= 43 ? 50 : 40, MultiThreaded: false);

        static int Ask(uint question)
        {
            var answers = stackalloc int[4];
            answers[0] = 0;
            Gl.GetIntegers(question, answers);
            return Gl.GetError() == 0 ? answers[0] : 0;
        }
    }
}
