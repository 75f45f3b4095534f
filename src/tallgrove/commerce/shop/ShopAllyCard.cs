namespace Tallgrove.Commerce;

/// <summary>A friend to choose.</summary>
public sealed partial class ShopAllyCard : UIBase
{
    /// <param name="OnClickGlasses">Shows it alive. None: there is no magnifier.</param>
    /// <param name="UseAnim">It hops when it becomes somebody else.</param>
    /// <param name="UseChange">A sign says that another friend can be chosen.</param>
    public sealed record Context(
        Action<int>? OnClickButton = null,
        Action<int>? OnClickGlasses = null,
        bool UseAnim = false,
        bool UseChange = false,
        bool UseYellowGlow = false
    );

    private const float SHOW_CHANGE_DURATION = 0.1f;
    private static readonly int HASH_STATE = Animator.Hash("Equip");

    [Set]
    private CharacterCard _characterCard = null!;

    private Context _context = new();

    public int AllyID { get; private set; } = -1;

    public void Init(Context context)
    {
        _context = context;
        BTN_Glasses.Object.SetActive(context.OnClickGlasses is not null);
        IMG_Change.Object.SetActive(context.UseChange);
        GO_YellowGlow.SetActive(context.UseYellowGlow);
        SetIsSelected(false);
    }

    public void SetAllyID(int allyID)
    {
        if (allyID == AllyID || StaticsAlly.GetDef(allyID) is not { } ally)
            return;
        AllyID = allyID;
        _characterCard.SetCard(ally.Rarity, GachaEggHelper.LoadAllyThumbnail(allyID));
        if (_context.UseAnim)
            AMT_Self.SetTrigger(HASH_STATE);
    }

    public void SetIsSelected(bool isSelected) => GO_Dimd.SetActive(isSelected);

    /// <summary>The sign comes back, once the card has settled.</summary>
    public void ShowChange()
    {
        if (_context.UseChange)
            StartRoutine(ViewUtil.Co_SetAlpha(CVG_Change, 0, 1, SHOW_CHANGE_DURATION));
    }

    public void HideChange() => CVG_Change.Alpha = 0;

    public override void OnButtonEvent(Button button) =>
        (button == BTN_Glasses ? _context.OnClickGlasses : _context.OnClickButton)?.Invoke(AllyID);
}
