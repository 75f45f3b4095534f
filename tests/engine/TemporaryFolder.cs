using System.Runtime.CompilerServices;

namespace Corvane.Engine.Tests;

/// <summary>What tests save stays in memory where the system offers that: they write much, and a busy disk would hold them up.</summary>
internal static class TemporaryFolder
{
    private const string Memory = "/dev/shm";

    [ModuleInitializer]
    public static void Move()
    {
        if (Directory.Exists(Memory))
            Environment.SetEnvironmentVariable("TMPDIR", Memory);
    }
}
