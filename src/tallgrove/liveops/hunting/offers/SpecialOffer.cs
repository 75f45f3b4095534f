/*
 * Holds one special offer of a hunt, with a button made at once and a popup made when it is first
 * shown. The button's callbacks and the scheduled opening of OpenUnasked all go through Show,
 * which refuses if the offer is not open or its popup is already showing. Purchases and unasked
 * openings are counted in the saved segments of the event, not here. RefreshTime has to be called
 * from outside to keep the remaining time current, and Release ends it all.
 */
namespace Tallgrove.LiveOps;

/// <summary>An offer while it stands: its button, and the page behind it.</summary>
public sealed class SpecialOffer
{
    private readonly HuntingEventInst _inst;
    private readonly HuntingEventSaveData _saveData;
    private SpecialOfferPopupButtonView? _button;
    private ISpecialOfferPopup? _popup;
    /// <summary>
    /// The opening that still waits in the scheduler; while it is valid OpenUnasked asks for no
    /// second one.
    /// </summary>
    private ScheduleTicket? _unasked;

    public SpecialOffer(HuntingEventInst inst, HuntingSpecialOfferDef def, HuntingEventSaveData saveData)
    {
        (_inst, Def, _saveData) = (inst, def, saveData);
        // If the prefab does not load, _button stays null and its users skip it; the page can
        // still open unasked.
        if (Assets.Load<SpecialOfferPopupButtonView>(def.ButtonPath).Exists(out var template))
        {
            _button = Templates.Copy(template);
            var context = new SpecialOfferPopupButtonView.IngameButtonContext(
                def,
                () => Show(immediately: false),
                () => Show(immediately: true),
                () => Hide(immediately: true)
            );
            _button.Init(context);
        }
        RefreshTime();
    }

    public HuntingSpecialOfferDef Def { get; }

    /// <summary>The last pack has just been bought: its page goes by itself, and then tells what came of it.</summary>
    public bool IsClosing => _popup is { IsShowing: true } && GetPurchaseCount(_inst, Def.OfferTypeEnum) >= Def.PurchaseLimit;

    // ---- when

    /// <summary>On its days, for who has not bought enough of it yet, and who has bought what must come first.</summary>
    public static bool IsOpen(HuntingEventInst inst, HuntingSpecialOfferDef def)
    {
        // Read once, so that both ends are tested against the same moment. The start belongs to
        // the span, the end does not.
        var now = DateTimeHelper.UtcNow;
        return GetStart(inst, def) <= now
            && now < GetEnd(inst, def)
            && GetPurchaseCount(inst, def.OfferTypeEnum) < def.PurchaseLimit
            && (def.ShowingCondOfferTypeEnum == EEventSpecialOfferType.None || GetPurchaseCount(inst, def.ShowingCondOfferTypeEnum) > 0);
    }

    /// <summary>
    /// No saved segment means that nothing was bought.
    /// </summary>
    public static int GetPurchaseCount(HuntingEventInst inst, EEventSpecialOfferType type) =>
        inst.Saved.GetSpecialOfferSegment(type)?.PurchaseCount ?? 0;

    private static DateTime GetStart(HuntingEventInst inst, HuntingSpecialOfferDef def) => inst.StartDateUTC.AddDays(def.StartDay);

    /// <summary>The last minutes are no time to buy.</summary>
    public static DateTime GetEnd(HuntingEventInst inst, HuntingSpecialOfferDef def)
    {
        // The time between the event's last purchase and its end is taken off each offer too. If
        // that is 30 minutes, an offer with StartDay 2 and PurchaseDays 3 ends 30 minutes before
        // day 5 is reached.
        var end = GetStart(inst, def).AddDays(def.PurchaseDays) - (inst.EndDateUTC - inst.LastPurchaseUTC);
        // However many days its row gives, an offer does not outlast the event's last purchase
        // time.
        return end < inst.LastPurchaseUTC ? end : inst.LastPurchaseUTC;
    }

    // ---- what is to be seen

    public void RefreshTime()
    {
        var remain = GetEnd(_inst, Def) - DateTimeHelper.UtcNow;
        _button.Alive()?.RefreshTime(remain);
        _popup?.Refresh(remain);
    }

    /// <summary>If its row allows that, so many times in a hunt.</summary>
    public void OpenUnasked()
    {
        // The limits are tested now and also handed over as a function, together with IsOpen,
        // because the answer can change while the ticket waits.
        if (Def.ForcedPopup && _unasked is not { IsValid: true } && CanOpenByItself)
            _unasked = GlobalScheduler.ScheduleUnasked(
                () => CanOpenByItself && IsOpen(_inst, Def),
                OpenByItself,
                () => _popup is not { IsShowing: true }
            );
    }

    /// <summary>
    /// Without a segment it may open. Otherwise it must have opened fewer times than
    /// ForcedPopupCount, and the interval, in seconds, must have passed: with 3600 and a last time
    /// of 12:00, it may from 13:00 on.
    /// </summary>
    private bool CanOpenByItself =>
        _inst.Saved.GetSpecialOfferSegment(Def.OfferTypeEnum) is not { } saved
        || saved.PopupCount < Def.ForcedPopupCount && saved.LastPopupTime.AddSeconds(Def.ForcedPopupInteval) <= DateTimeHelper.UtcNow;

    private void OpenByItself()
    {
        // Only an opening that really happened is counted; a refused one uses up none of the
        // allowed number and does not restart the interval.
        if (!Show(immediately: false, EOffersShowMethod.offer))
            return;
        var saved = _inst.Saved.CreateSpecialOfferSegment(Def.OfferTypeEnum);
        (saved.PopupCount, saved.LastPopupTime) = (saved.PopupCount + 1, DateTimeHelper.UtcNow);
        _saveData.ReserveSave();
    }

    private bool Show(bool immediately, EOffersShowMethod showMethod = EOffersShowMethod.icon)
    {
        // Made on first need and kept for later. If that fails the field stays null, the result is
        // false, and the next call tries again.
        _popup ??= Create();
        if (_popup is null or { IsShowing: true } || !IsOpen(_inst, Def))
            return false;
        _popup.SetShowMethod(showMethod);
        _popup.Show(immediately);
        // Gives the page its remaining time at once, instead of leaving it until the next call
        // from outside.
        RefreshTime();
        return true;
    }

    private void Hide(bool immediately)
    {
        if (_popup is { IsShowing: true })
            _popup.Hide(immediately);
    }

    private ISpecialOfferPopup? Create()
    {
        // OnShow and OnHide look at _button when they run, not now, so once the button is gone
        // they do nothing.
        var context = new SpecialOfferPopupContext
        {
            Inst = _inst,
            OfferDef = Def,
            ShopProducts = [.. ShopManager.GetFilteredProducts(Def.ProductCategoryEnum).OrderBy(static product => product.OrderInCategory)],
            OnShow = () => _button.Alive()?.NotifyShowPopupViewOnNormal(),
            OnHide = () => _button.Alive()?.NotifyHidePopupViewOnNormal(),
        };
        if (Def.IsMixed)
            return PopupManager.TryCreatePopup(context, out MixedSpecialOfferPopup? mixed) ? mixed : null;
        return PopupManager.TryCreatePopup(context, out SingleSpecialOfferPopup? single) ? single : null;
    }

    public void Release()
    {
        // Cancelled first, so that no waiting opening comes in while the rest is taken down.
        _unasked?.Cancel();
        if (_popup is { IsShowing: true })
            OverlayButtonManager.CloseActivePopupAndControlPanel();
        // Hide tests IsShowing again, so nothing happens if the page has already closed. It must
        // come before the button's release, because OnHide still tells the button.
        Hide(immediately: true); // only then does it tell what came of it
        _button.Alive()?.Release();
        _button = null;
        PopupManager.DestroyPopup(ref _popup);
    }
}

public sealed partial class SpecialOfferPopupButtonView : IngameButtonBase<SpecialOfferPopupButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(HuntingSpecialOfferDef def, Action onClick, Action showImmediately, Action hideImmediately)
        : IngameButtonContextBase(onClick, showImmediately, hideImmediately)
    {
        public HuntingSpecialOfferDef Def => def;
    }

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 5;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 20;

    /// <summary>Two may share the place and take turns there: nobody shall think that they are one.</summary>
    protected override void OnInit()
    {
        // Single shows only RTF_Call; Mixed_3 shows RTF_Crown and RTF_Animal together; any other
        // type, or no context, shows RTF_Animal alone.
        var type = Context?.Def.OfferTypeEnum;
        RTF_Crown.Object.SetActive(type == EEventSpecialOfferType.Mixed_3);
        RTF_Call.Object.SetActive(type == EEventSpecialOfferType.Single);
        RTF_Animal.Object.SetActive(type != EEventSpecialOfferType.Single);
    }

    public void RefreshTime(TimeSpan remainTime) => TMP_Period.WriteTime(remainTime);
}
