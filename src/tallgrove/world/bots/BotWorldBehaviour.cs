namespace Tallgrove.World;

/// <summary>Outlives the chapters, and brings each its own helpers.</summary>
public sealed class BotWorldBehaviour : BehaviourBase
{
    public bool LoadedResource => false;
    public bool IsTrialActive => false;

    public void SyncBotCount() { }
    public void RefreshBehaviour() { }
    public void SetVisibleHUD(bool isVisible) { }
    public bool TryStartTrial(AdSupplyEtcDef rvDef, float durationSeconds, bool playStartSequence) => false;
}
