/*
 * Shows the ship and its battery, both at rest and during the shows that fill a jar or charge the
 * ship. Refresh sets the sign and the resting poses from the caller's figures, while
 * PlayRefineReward and PlayRefineShip run timed steps through one shared OneShow, so a new show
 * takes the place of a running one. During a show Refresh updates the sign only; call it again
 * afterwards to bring the resting poses up to date. GeneratorShipSignView chooses the texts from
 * two flags.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>The ship, and the three jars that wake it.</summary>
public sealed class GeneratorShipBuildingModel : BuildingModel
{
    /// <summary>
    /// Also the highest index of s_idle and s_refine; a larger value needs another entry in both
    /// arrays.
    /// </summary>
    private const int FIXED_MAX_REWARDED_COUNT = 3;
    private const float SCIENTIST_DELAY = 2.1f;
    private const float OPEN_CAPSULE_TIME = 1.2f;
    private const float EQUIP_CAPSULE_TIME = 5.3f;
    private const float CHEERING_TIME = 1.5f;
    private const float START_ELECTRIC_TIME = 2.9f;
    private const float END_ELECTRIC_TIME = 1.5f;

    private static readonly int TURNON_ANIM_KEY = Animator.Hash("TurnOn");
    private static readonly int TURNOFF_ANIM_KEY = Animator.Hash("TurnOff");
    private static readonly int TURNONIDLE_ANIM_KEY = Animator.Hash("TurnOnIdle");
    private static readonly int[] s_idle = [Animator.Hash("Idle0"), Animator.Hash("Idle1"), Animator.Hash("Idle2"), Animator.Hash("Idle3")];
    /// <summary>
    /// Entry 0 only fills the gap so that jar 1 finds Refine1 at index 1; PlayRefineReward raises
    /// its count to at least 1 and so never reaches it.
    /// </summary>
    private static readonly int[] s_refine = [0, Animator.Hash("Refine1"), Animator.Hash("Refine2"), Animator.Hash("Refine3")];

    [Set]
    private Animator? _animShipBettery = null;

    [Set]
    private SceneObject? _shipTf = null;

    [Set]
    private SceneObject? _batteryTf = null;

    [Set]
    private SceneObject? _portalViewParent = null;

    [Set]
    private SceneObject? _scientist = null;

    [Set]
    private Particles? _cheer = null;

    [Set]
    private WorldView? _sign = null;

    private OneShow? _show;

    /// <summary>
    /// Falls back to the building's own object when the part is unset or gone, so callers need no
    /// null check; the next two do the same.
    /// </summary>
    public SceneObject ShipTf => _shipTf.Alive() ?? Object;
    public SceneObject BatteryTf => _batteryTf.Alive() ?? Object;
    public SceneObject PortalViewParent => _portalViewParent.Alive() ?? Object;

    /// <param name="isComplete">All jars are full.</param>
    /// <param name="hasItems">So is the chapter's collection.</param>
    public void Refresh(int rewardedCount, bool isComplete, bool hasItems)
    {
        (_sign.Alive()?.View as GeneratorShipSignView).Alive()?.Show(isComplete, hasItems);
        // The triggers below would break into the running show's animations.
        if (_show is { IsPlaying: true })
            return;
        // Clamped to the array: -1 gives Idle0 and 5 gives Idle3.
        _animShipBettery.Alive()?.SetTrigger(s_idle[Math.Clamp(rewardedCount, 0, FIXED_MAX_REWARDED_COUNT)]);
        Anim.Alive()?.SetTrigger(isComplete ? TURNONIDLE_ANIM_KEY : TURNOFF_ANIM_KEY);
        // Also removes a scientist left standing when a show was cut off before its last step.
        _scientist.Alive()?.SetActive(false);
    }

    /// <summary>Somebody brings the juice and fills the next jar.</summary>
    /// <param name="done">Once, also when another show takes its place.</param>
    public void PlayRefineReward(int rewardedCount, Action done) =>
        Play(Co_RefineReward(Math.Clamp(rewardedCount, 1, FIXED_MAX_REWARDED_COUNT)), done);

    /// <summary>
    /// The count needs no clamp here, as it is only compared with the limit and indexes nothing.
    /// </summary>
    public void PlayRefineShip(int rewardedCount, Action done) => Play(Co_RefineShip(rewardedCount), done);

    protected override void OnDisable() => _show?.End();

    private void Play(IEnumerator steps, Action done) => (_show ??= new OneShow(this)).Play(steps, done);

    /// <summary>
    /// Takes 10.1 seconds: the scientist appears at 2.1, the first sound follows at 3.3, the
    /// cheering starts at 8.6. The count must already lie within 1 to 3, because it indexes
    /// s_refine.
    /// </summary>
    private IEnumerator Co_RefineReward(int rewardedCount)
    {
        _scientist.Alive()?.SetActive(false);
        yield return CoroutineUtil.WaitForSeconds(SCIENTIST_DELAY);
        _scientist.Alive()?.SetActive(true);
        _animShipBettery.Alive()?.SetTrigger(s_refine[rewardedCount]);
        yield return CoroutineUtil.WaitForSeconds(OPEN_CAPSULE_TIME);
        AudioHelper.PlaySFX(SoundData.GQ_Outside);
        yield return CoroutineUtil.WaitForSeconds(EQUIP_CAPSULE_TIME);
        // Only the last jar gets the charging sound.
        if (rewardedCount == FIXED_MAX_REWARDED_COUNT)
            AudioHelper.PlaySFX(SoundData.GQ_Charge);
        _scientist.Alive()?.Get<Animator>()?.SetTrigger("Cheer");
        _cheer.Alive()?.Play();
        Anim.Alive()?.SetTrigger(TURNON_ANIM_KEY);
        yield return CoroutineUtil.WaitForSeconds(CHEERING_TIME);
        _scientist.Alive()?.SetActive(false);
    }

    private IEnumerator Co_RefineShip(int rewardedCount)
    {
        AudioHelper.PlaySFX(SoundData.GQ_ChargeStart);
        yield return CoroutineUtil.WaitForSeconds(START_ELECTRIC_TIME);
        // With all jars full this sets the same trigger as Refresh does for a complete ship, so a
        // Refresh after the show asks for the same pose.
        Anim.Alive()?.SetTrigger(rewardedCount >= FIXED_MAX_REWARDED_COUNT ? TURNONIDLE_ANIM_KEY : TURNON_ANIM_KEY);
        AudioHelper.PlaySFX(SoundData.GQ_ChargeDone);
        _cheer.Alive()?.Play();
        yield return CoroutineUtil.WaitForSeconds(END_ELECTRIC_TIME);
    }
}

/// <summary>Tells whoever stands before the ship what still keeps it there.</summary>
public sealed partial class GeneratorShipSignView : UIBase
{
    public void Show(bool isComplete, bool hasItems)
    {
        var (state, wish) = (isComplete, hasItems) switch
        {
            (false, false) => (LocaleKey.SHIP_INTERACTION_LOCKED, LocaleKey.SHIP_WORLD_DESC_LOCKED),
            (false, true) => (LocaleKey.SHIP_INTERACTION_GENERATOR, LocaleKey.SHIP_WORLD_DESC_GENERATOR),
            (true, false) => (LocaleKey.SHIP_INTERACTION_RUNESTONE, LocaleKey.SHIP_WORLD_DESC_RUNESTONE),
            _ => (LocaleKey.SHIP_INTERACTION_CHAP_2_AVAILABLE, null),
        };
        LocaleHelper.Localize(TMP_GroundDesc, state);
        // Only when both flags are true is there no wish; the line is then hidden with its old
        // text and shown again as soon as a wish returns.
        TMP_ShipDesc.Object.SetActive(wish is not null);
        if (wish is not null)
            LocaleHelper.Localize(TMP_ShipDesc, wish);
    }
}
