using System.Collections;

namespace Tallgrove.World;

/// <summary>The ship, and the three jars that wake it.</summary>
public sealed class GeneratorShipBuildingModel : BuildingModel
{
    private const int FIXED_MAX_REWARDED_COUNT = 3;
    private const float OPEN_CAPSULE_TIME = 1.2f, EQUIP_CAPSULE_TIME = 1.6f, START_ELECTRIC_TIME = 0.9f, END_ELECTRIC_TIME = 1.5f;

    private static readonly int TURNON_ANIM_KEY = Animator.Hash("TurnOn"), TURNOFF_ANIM_KEY = Animator.Hash("TurnOff"), TURNONIDLE_ANIM_KEY = Animator.Hash("TurnOnIdle");
    private static readonly int[] s_idle = [Animator.Hash("Idle0"), Animator.Hash("Idle1"), Animator.Hash("Idle2"), Animator.Hash("Idle3")];
    private static readonly int[] s_refine = [0, Animator.Hash("Refine1"), Animator.Hash("Refine2"), Animator.Hash("Refine3")];

    [Set] private Animator? _animShipBettery = null;
    [Set] private SceneObject? _shipTf = null, _batteryTf = null, _portalViewParent = null, _scientist = null;

    [Set] private Particles? _cheer = null;

    private OneShow? _show;

    public SceneObject ShipTf => _shipTf.Alive() ?? Object;
    public SceneObject BatteryTf => _batteryTf.Alive() ?? Object;
    public SceneObject PortalViewParent => _portalViewParent.Alive() ?? Object;

    /// <param name="isComplete">All jars are full.</param>
    public void Refresh(int rewardedCount, bool isComplete)
    {
        if (_show is { IsPlaying: true })
            return;
        _animShipBettery.Alive()?.SetTrigger(s_idle[Math.Clamp(rewardedCount, 0, FIXED_MAX_REWARDED_COUNT)]);
        Anim.Alive()?.SetTrigger(isComplete ? TURNONIDLE_ANIM_KEY : TURNOFF_ANIM_KEY);
        _scientist.Alive()?.SetActive(false);
    }

    /// <summary>Somebody brings the juice and fills the next jar.</summary>
    /// <param name="done">Once, also when another show takes its place.</param>
    public void PlayRefineReward(int rewardedCount, Action done) => Play(Co_RefineReward(Math.Clamp(rewardedCount, 1, FIXED_MAX_REWARDED_COUNT)), done);
    public void PlayRefineShip(int rewardedCount, Action done) => Play(Co_RefineShip(rewardedCount), done);

    protected override void OnDisable() => _show?.End();

    private void Play(IEnumerator steps, Action done) => (_show ??= new OneShow(this)).Play(steps, done);

    private IEnumerator Co_RefineReward(int rewardedCount)
    {
        _scientist.Alive()?.SetActive(true);
        _scientist.Alive()?.Get<Animator>()?.SetTrigger("Cheer");
        yield return CoroutineUtil.WaitForSeconds(OPEN_CAPSULE_TIME);
        AudioHelper.PlaySFX(SoundData.GQ_Outside);
        _animShipBettery.Alive()?.SetTrigger(s_refine[rewardedCount]);
        Anim.Alive()?.SetTrigger(TURNON_ANIM_KEY);
        yield return CoroutineUtil.WaitForSeconds(EQUIP_CAPSULE_TIME);
        _cheer.Alive()?.Play();
        if (rewardedCount == FIXED_MAX_REWARDED_COUNT)
            AudioHelper.PlaySFX(SoundData.GQ_Charge);
        _scientist.Alive()?.SetActive(false);
    }

    private IEnumerator Co_RefineShip(int rewardedCount)
    {
        AudioHelper.PlaySFX(SoundData.GQ_ChargeStart);
        yield return CoroutineUtil.WaitForSeconds(START_ELECTRIC_TIME);
        Anim.Alive()?.SetTrigger(rewardedCount >= FIXED_MAX_REWARDED_COUNT ? TURNONIDLE_ANIM_KEY : TURNON_ANIM_KEY);
        AudioHelper.PlaySFX(SoundData.GQ_ChargeDone);
        _cheer.Alive()?.Play();
        yield return CoroutineUtil.WaitForSeconds(END_ELECTRIC_TIME);
    }
}
