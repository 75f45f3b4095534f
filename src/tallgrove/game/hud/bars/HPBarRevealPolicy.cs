/*
 * Decides from successive health readings whether a loss should start the one-time reveal of the
 * bar, and keeps the outcome in a save. TryReveal compares each reading with the one before and
 * raises a pending flag on a loss; the caller then ends that state with MarkRevealed, which also
 * reserves a save, or with CancelRevealPending. Without save data the policy starts unrevealed and
 * remembers only for its own lifetime.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Game;

/// <summary>Whether the player has seen the bar of health come.</summary>
public sealed class HPBarRevealSaveData : SaveDataBase
{
    private const string KEY_IS_REVEALED = "ir";
    private const float SAVE_DELAY = 0.3f;

    public override string Filename => "hp_bar_reveal";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;
    public bool IsRevealed { get; private set; }

    public void SetRevealed()
    {
        if (IsRevealed)
            return;
        IsRevealed = true;
        ReserveSave(SAVE_DELAY);
    }

    protected override void OnSave(JsonObject node) => node[KEY_IS_REVEALED] = IsRevealed ? 1 : 0;

    protected override void OnLoad(JsonObject? node, int loadedVersion) => IsRevealed = node.Int(KEY_IS_REVEALED) == 1;
}

/// <summary>Newcomers see no bar of health until they first lose some.</summary>
public sealed class HPBarRevealPolicy
{
    private readonly HPBarRevealSaveData? _saveData = SaveDataManager.GetData<HPBarRevealSaveData>();
    private int? _lastCurrHP;
    private bool _isRevealPending;

    public bool IsRevealed { get; private set; }

    public HPBarRevealPolicy() => IsRevealed = _saveData?.IsRevealed ?? false;

    /// <param name="startHP">What there was before the loss.</param>
    public bool TryReveal(HPData hpData, out int startHP)
    {
        // The maximum stands in for a missing earlier reading, so a first reading of 80 out of 100
        // counts as a loss from 100.
        startHP = _lastCurrHP ?? hpData.MaxHP;
        // Stored before the checks, so the next call compares with this reading even when the
        // answer here is false.
        _lastCurrHP = hpData.CurrHP;
        if (IsRevealed || _isRevealPending || hpData.CurrHP >= startHP)
            return false;
        return _isRevealPending = true;
    }

    public void MarkRevealed()
    {
        (IsRevealed, _isRevealPending) = (true, false);
        _saveData?.SetRevealed();
    }

    /// <summary>The next loss tries again.</summary>
    public void CancelRevealPending() => _isRevealPending = false;
}
