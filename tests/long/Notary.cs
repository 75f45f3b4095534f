using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Long;

/// <summary>Is written with whatever is written, and knows what the player had in that moment.</summary>
internal sealed class Notary : SaveDataBase
{
    private readonly List<Ledger> _written = [];

    public override string Filename => "notary";
    public override int Version => 1;

    /// <summary>Since the last frame.</summary>
    public IReadOnlyList<Ledger> Written => _written;

    public static Notary Begin()
    {
        var notary = new Notary();
        SaveDataManager.TryRegistData(notary);
        notary.Load();
        notary.Wait();
        return notary;
    }

    public void Forget() => _written.Clear();

    /// <summary>For another document to be written.</summary>
    private void Wait() => ReserveSave(float.MaxValue, Wait);

    /// <summary>Told before the disk has it: a kill in between finds what was told before.</summary>
    protected override void OnSave(JsonObject node)
    {
        var ledger = Ledger.Now(Time.Now);
        _written.Add(ledger);
        Console.WriteLine(ledger.ToLine());
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion) { }
}
