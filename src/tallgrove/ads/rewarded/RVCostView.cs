namespace Tallgrove.Ads;

/// <summary>How many tickets the player has.</summary>
public static class RVCostViewProvider
{
    public static int DefId => DefineHelper.GetDefineInt(StaticDefine.RV_SKIP_TICKET_REFILL_CURRENCY);
    public static RefillCurrencyDef? Def => StaticsRefillCurrency.Get(DefId);
    public static ECurrencyType CurrencyType => Def?.CurrencyTypeEnum ?? ECurrencyType.Unknown;

    public static int GetMaxAmount() => Def?.MaxAmount ?? 0;

    public static int GetCurrentAmount() =>
        CurrencyType is var type && type == ECurrencyType.Unknown ? 0 : CurrencyManager.GetCurrencyAmount(type);
}

/// <summary>On a button that is paid with a video: shows a ticket instead for as long as the player has one.</summary>
public sealed partial class RVCostView : UIBase
{
    [Set]
    private Button? _button = null;

    [Set]
    private bool _showRemainCount = true;

    private readonly AdOfferExposure _adOfferExposure = new();
    private Sprite? _defaultSprite;
    private ECurrencyType _listensTo = ECurrencyType.Unknown;
    private string? _adOfferPlacement;
    private bool _isAdOfferPending;
    private Action? _onClickCallback;

    private Button? Pressed => _button.Alive() ?? Object.GetInParents<Button>();

    /// <param name="placement">None: it is no offer now.</param>
    public void TrackAnalyticsPlacement(string? placement)
    {
        _adOfferPlacement = placement;
        _isAdOfferPending = IsActiveAndEnabled;
        if (string.IsNullOrEmpty(placement))
            _adOfferExposure.Hide();
    }

    public void SetInteractable(bool isInteractable) => _button.Alive()?.Interactable = isInteractable;

    public void SetOnClickListener(Action? onClick) => _onClickCallback = onClick;

    /// <summary>Counts with the next text.</summary>
    public void SetShowRemainCount(bool isShown) => _showRemainCount = isShown;

    public void SetRemainCountText(string? text)
    {
        TMP_RemainCount.Text = text ?? "";
        TMP_RemainCount.Object.SetActive(_showRemainCount);
    }

    public void Refresh()
    {
        _defaultSprite ??= IMG_Icon.Sprite;
        IMG_Icon.Sprite = RVSkipTicketManager.HasTicket
            ? CurrencyHelper.LoadThumbnail(RVCostViewProvider.CurrencyType) ?? _defaultSprite
            : _defaultSprite;
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == _button)
            Guard.TellAll(_onClickCallback);
    }

    protected override void OnEnable()
    {
        _isAdOfferPending = true;
        Pressed.Alive()?.TakesDoublePressAsOne = true; // a ticket pays at once, and the button may still be there
        _listensTo = RVCostViewProvider.CurrencyType;
        if (_listensTo != ECurrencyType.Unknown)
            CurrencyManager.AddOnChangeListener(_listensTo, OnChangeTickets);
        Refresh();
    }

    protected override void OnDisable()
    {
        if (_listensTo != ECurrencyType.Unknown)
            CurrencyManager.RemoveOnChangeListener(_listensTo, OnChangeTickets);
        _listensTo = ECurrencyType.Unknown;
        _adOfferExposure.Hide();
    }

    /// <summary>
    /// A frame later: then its owner has said whether it can be pressed. Nobody has seen it before the page above it has gone.
    /// </summary>
    protected override void OnUpdate()
    {
        if (!_isAdOfferPending || PopupManager.IsCovered(this))
            return;
        _isAdOfferPending = false;
        _adOfferExposure.Show(_adOfferPlacement, Pressed is { Interactable: true });
    }

    private void OnChangeTickets(ECurrencyType currency, int amount) => Refresh();
}
