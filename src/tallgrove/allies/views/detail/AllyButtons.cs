/*
 * Drives the two buttons of a friend's card: one to take it along and one to raise its level. Each
 * is given its callback through Init and its friend through Refresh, and keeps both for later. A
 * press hands the remembered friend to the callback whatever the button looks like, so the
 * receiver has to decide whether the act is allowed. Refresh only changes labels, pictures and
 * price; it must be called again when the friend's state changes, as nothing here listens for
 * that.
 */
namespace Tallgrove.Allies;

/// <summary>Takes a friend along, or lets it rest. It can always be pressed, and then says what is missing.</summary>
public sealed partial class AllyEquipButton : UIBase
{
    [Set]
    private Sprite? _activeBG = null;

    [Set]
    private Sprite? _inactiveBG = null;

    private Action<IAllyInst>? _evtPress;
    private IAllyInst? _ally;

    public OnboardingInfo Onboarding_Button => new(RTF_Onboarding_Button, BTN_Button.Press);
    public OnboardingInfo GuideHand_Point => new(RTF_GuideHand_Point, BTN_Button.Press);

    public void Init(Action<IAllyInst> evtPress) => _evtPress = evtPress;

    public void Refresh(IAllyInst ally, bool isEquippable)
    {
        _ally = ally;
        // The four labels exclude each other. A collected friend that is equippable shows Equip or
        // Unequip, a collected one that is not shows NeedSlot, and an uncollected one shows
        // NotCollected whatever isEquippable says.
        var isOpen = ally.IsCollected && isEquippable;
        TMP_Unequip.Object.SetActive(isOpen && ally.IsEquipped);
        TMP_Equip.Object.SetActive(isOpen && !ally.IsEquipped);
        TMP_NeedSlot.Object.SetActive(ally.IsCollected && !isEquippable);
        TMP_NotCollected.Object.SetActive(!ally.IsCollected);
        IMG_BG.Sprite = isOpen ? _activeBG : _inactiveBG;
    }

    public override void OnButtonEvent(Button button)
    {
        // Before the first Refresh there is no friend to pass on, so a press does nothing.
        if (_ally is not null)
            _evtPress?.Invoke(_ally);
    }
}

/// <summary>The next level and its price. It gleams when there is enough of everything.</summary>
public sealed partial class AllyUpgradeButton : UIBase
{
    [Set]
    private PriceView _priceView = null!;

    [Set]
    private Animator _animator = null!;

    [Set]
    private Sprite? _activeBG = null;

    [Set]
    private Sprite? _inactiveBG = null;

    private Action<IAllyInst>? _evtPress;
    private IAllyInst? _ally;

    public Sprite? ActiveBG => _activeBG;
    public Sprite? InactiveBG => _inactiveBG;
    public Button Button => BTN_Button;
    public OnboardingInfo Onboarding_Button => new(RTF_Onboarding_Button, BTN_Button.Press);
    public OnboardingInfo GuideHand_Point => new(RTF_GuideHand_Point, BTN_Button.Press);

    public void Init(Action<IAllyInst> evtPress) => _evtPress = evtPress;

    public void Refresh(IAllyInst ally)
    {
        _ally = ally;
        GO_UpgradeRect.SetActive(!ally.IsMaxLevel);
        TMP_Max.Object.SetActive(ally.IsMaxLevel);
        // The top level wins over IsUpgradable: a friend at its top level gets the inactive
        // picture even if IsUpgradable is true.
        IMG_BG.Sprite = ally is { IsMaxLevel: false, IsUpgradable: true } ? _activeBG : _inactiveBG;
        // At the top level the price view is left untouched and keeps whatever it was last given.
        if (!ally.IsMaxLevel)
            _priceView.Set(ally.UpgradePriceType, ally.UpgradePrice);
    }

    public void SetButtonShining(bool isShining) => _animator.SetBool("Shining", isShining);

    public override void OnButtonEvent(Button button)
    {
        if (_ally is not null)
            _evtPress?.Invoke(_ally);
    }
}
