/*
 * Offers the buffs of one configured group for rewarded videos, through an ingame button, a popup
 * and an effect on the player. OnPreInit picks the buffs, and an empty list keeps button and
 * effect from being made. A press goes through ShowPopup to the scheduler; the popup is given
 * PlayRV, whose result activates the buff in RewardBuffManager. That manager calls OnChangeBuff,
 * which refreshes button, effect and popup, so the running state of a buff lives there and not
 * here. Until a first buff has been activated, Co_Teach leads the player to the button.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Ads;

/// <param name="BuffName">As it is called where it is offered.</param>
public sealed record RVBuffInst(int Order, string BuffName, IRewardBuff RewardBuff);

/// <summary>Three blessings, each for a video. The first bite is free, so that everybody knows what they do.</summary>
public sealed class RVBuffManager : ManagerBase<RVBuffManager>
{
    private const int DEFAULT_GROUP_ID = 1;
    private const string INGAME_RV_BUFF_VIEW_PATH = "RVBuff/IngameRVBuffView";
    private const string RV_BUFF_EFFECT_VIEW_PATH = "RVBuff/RVBuffEffectView";
    private const float HAND_ANGLE = 22;

    private static readonly Vector3 s_cinematicStartScale = new(2, 2, 1);

    private IReadOnlyList<RVBuffInst> _buffs = [];
    private IngameRVBuffView? _button;
    private RVBuffEffectView? _effect;
    private RVBuffPopup? _popup;
    private ScheduleTicket? _popupTicket;
    private ScheduleTicket? _lessonTicket;
    private bool _isLessonOver;

    public static IReadOnlyList<RVBuffInst> RvBuffList => IsInited ? Instance!._buffs : [];

    /// <summary>The player has had one of them, also on another day.</summary>
    public static bool HasActivatedRVBuff =>
        StaticsBuffRV.GetAll().Any(static def => EventCollector.GetEventCountWithParam(EGlobalEventType.ActivateBuff, def.RewardValue) > 0);

    /// <summary>
    /// Inactive buffs and those for other stats add 0; two active ones of 0.2 on the same stat make
    /// 0.4. Before init the loop does not run and the result is 0.
    /// </summary>
    public static float GetStat(EStatType statType)
    {
        var sum = 0f;
        for (var i = 0; IsInited && i < Instance!._buffs.Count; i++)
            sum += Instance._buffs[i].RewardBuff.GetStat(statType);
        return sum;
    }

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.RV_BUFF_ZUVI_BLESS, EValueUnit.Buff, GetStat(statType));

    /// <summary>The chapter is there: so is its player, and he shines.</summary>
    public static void SetEffectTf(SceneObject target)
    {
        if (IsInited)
            Instance!.ShowOn(target);
    }

    public static void SetEffectScale(float scale)
    {
        if (IsInited)
            Instance!._effect.Alive()?.SetScale(scale);
    }

    protected override bool OnPreInit()
    {
        // Being switched off still counts as a successful init: the list stays empty, and the
        // later steps take that as nothing to do.
        if (RemoteConfigCacher.GetInt(RemoteConfig.RVBUFF_ENABLE, 0) != 1)
            return true;
        _buffs =
        [
            .. from def in StaticsBuffRV.GetByGroup(RemoteConfigCacher.GetInt(RemoteConfig.RVBUFF_GROUP, DEFAULT_GROUP_ID))
            let buff = RewardBuffManager.GetRewardBuff(def.RewardValue)
            where buff is not null
            select new RVBuffInst(def.Order, def.NameLocaleKey.Locale(), buff),
        ];
        // Reached only with the feature on, so the group has no rows or none of them leads to a
        // known buff.
        if (_buffs.Count == 0)
            Logger.Error(nameof(OnPreInit), "BuffRVDatas is null or empty.");
        return true;
    }

    protected override bool OnPostInit()
    {
        if (_buffs.Count == 0 || !Assets.Load<IngameRVBuffView>(INGAME_RV_BUFF_VIEW_PATH).Exists(out var template))
            return true;
        var button = _button = Templates.Copy(template);
        button.Init(new IngameRVBuffView.IngameButtonContext(ShowPopup, _buffs));
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.CombatBuff,
            SetActiveButton,
            button.SetAlpha,
            () => button.RectTransformSelf,
            s_cinematicStartScale,
            button
        );
        RewardBuffManager.RegisterOnChangeBuffCallBack(OnChangeBuff);
        return true;
    }

    protected override void OnRelease()
    {
        // The callbacks of both tickets use the button or the popup, so they are cancelled before
        // those go.
        _popupTicket?.Cancel();
        _lessonTicket?.Cancel();
        RewardBuffManager.UnregisterOnChangeBuffCallBack(OnChangeBuff);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.CombatBuff);
        _button.Alive()?.Release();
        _effect.Alive()?.Object.Destroy();
        PopupManager.DestroyPopup(ref _popup);
    }

    private void ShowOn(SceneObject target)
    {
        if (_buffs.Count == 0 || !_effect.Exists() && !Assets.Load<RVBuffEffectView>(RV_BUFF_EFFECT_VIEW_PATH).Exists())
            return;
        if (!_effect.Exists())
        {
            _effect = Templates.Copy(Assets.Load<RVBuffEffectView>(RV_BUFF_EFFECT_VIEW_PATH)!);
            // A new effect has heard of no change so far, such as a buff restored from the save,
            // so it is told the state of each.
            foreach (var buff in _buffs)
                _effect.Refresh(buff.RewardBuff);
        }
        _effect.SetTf(target);
    }

    private void OnChangeBuff(IRewardBuff buff)
    {
        _button.Alive()?.Refresh();
        _effect.Alive()?.Refresh(buff);
        if (_popup is { IsShowing: true })
            _popup.TryRefresh();
    }

    private void SetActiveButton(bool isActive)
    {
        _button.Alive()?.Object.SetActive(isActive);
        // Runs at each showing of the button, so a lesson is scheduled only if none is pending and
        // no buff has ever been activated.
        if (isActive && !HasActivatedRVBuff && _lessonTicket is not { IsValid: true })
            _lessonTicket = GlobalScheduler.ScheduleLook(
                () =>
                {
                    _isLessonOver = false;
                    App.Coroutine(Co_Teach());
                },
                () => _isLessonOver,
                ESchedulePriority.Medium
            );
    }

    /// <summary>A hand leads to the button, and in the popup to the free one.</summary>
    private IEnumerator Co_Teach()
    {
        yield return null;
        if (_button.Exists(out var button) && button.IsActive && button.RectTransformSelf is { } place)
            yield return RenewOnboardingManager.Co_LetPress(place, Vector2.Zero, HAND_ANGLE, ShowPopup);
        // Set also when the button was gone and no hand appeared: the scheduler asks for this flag
        // and would otherwise wait for a lesson that has ended.
        _isLessonOver = true;
    }

    private void ShowPopup()
    {
        // A valid ticket means that the popup has been asked for already, so a second press does
        // nothing. The popup is created at the first press and kept for later ones.
        if (
            _popupTicket is { IsValid: true }
            || _popup is null && !PopupManager.TryCreatePopup(new RVBuffPopup.PopupContext(PlayRV), out _popup)
        )
            return;
        _popupTicket = GlobalScheduler.Schedule(
            () =>
            {
                _popup.Show();
                // Reported when the popup opens, not at the press, and once for each buff on
                // offer.
                foreach (var buff in _buffs)
                    AnalyticsHelper.Ad.ReachedDisplayPlacement(PlacementOf(buff.RewardBuff.BuffType));
            },
            () => _popup is not { IsShowing: true },
            ESchedulePriority.High // the player has pressed for it: no lesson that waits comes between
        );
    }

    /// <summary>
    /// Speed and CargoCapacity have no case and fall to UnknownBuffRV, as would a type added to the
    /// enum without one here.
    /// </summary>
    internal static ERewardedPlacement PlacementOf(ERewardBuffType type) =>
        type switch
        {
            ERewardBuffType.MeatAmount => ERewardedPlacement.MeatBoostRV,
            ERewardBuffType.AttackDamage => ERewardedPlacement.AttackBoostRV,
            ERewardBuffType.Exp => ERewardedPlacement.ExpBoostRV,
            _ => ERewardedPlacement.UnknownBuffRV,
        };

    private static void PlayRV(IRewardBuff buff) =>
        AdsHelper.RewardedVideo.Offer(
            PlacementOf(buff.BuffType),
            result =>
            {
                // Activation waits for the callback, so the offer alone gives nothing. The result
                // goes along so that the benefit is recorded on the video that paid for it.
                RewardBuffManager.ActivateBuff(buff.BuffId, result);
                AudioHelper.PlaySFX(SoundData.Heal_3);
            }
        );
}
