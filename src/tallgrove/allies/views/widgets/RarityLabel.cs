/*
 * Dresses an ally's label in the frame, text and colours of its rarity and shows its combat power.
 * Frames and exclusive objects come from the entered list, colours from a fixed table, and Refresh
 * needs the rarity in both.
 */
namespace Tallgrove.Allies;

/// <summary>The stage on which a friend stands, in the colours of its rarity.</summary>
public sealed partial class RarityLabel : UIBase
{
    public sealed class RarityViewData
    {
        [Set]
        public EAllyRarityType RarityType { get; set; } = EAllyRarityType.Unknown;

        [Set]
        public Sprite? FrameSprite { get; set; }

        /// <summary>Only this rarity has it.</summary>
        [Set]
        public SceneObject? ExclusiveObject { get; set; }
    }

    /// <summary>
    /// The order here is that of the four codes in each table string and of the tuple that Refresh
    /// assigns.
    /// </summary>
    private readonly record struct Colours(Colour Deco, Colour Power, Colour Back, Colour Text);

    private static readonly Dictionary<EAllyRarityType, Colours> s_colours = new()
    {
        [EAllyRarityType.Common] = Of("#625F58 #6F6959 #43413B #55514A"),
        [EAllyRarityType.Uncommon] = Of("#546435 #4D6918 #3C500C #495D1D"),
        [EAllyRarityType.Rare] = Of("#1F496E #0E5A88 #133F5A #205470"),
        [EAllyRarityType.Epic] = Of("#5A346A #682C8D #4A2757 #61396D"),
        [EAllyRarityType.Legendary] = Of("#842E20 #862D1C #5F1F13 #793225"),
        [EAllyRarityType.Mythic] = Of("#845120 #7C2919 #5F1F13 #8D4A04"),
    };

    [Set]
    private List<RarityViewData> _rarityViewDatas = [];

    /// <summary>Whose stage it is, the owner writes here.</summary>
    public Label AllyNameText => TMP_Name;

    public void Refresh(EAllyRarityType rarityType, float combatPower)
    {
        // A rarity with no entry, or whose entry has no frame, is logged and the label keeps its
        // former look.
        if (_rarityViewDatas.Find(data => data.RarityType == rarityType) is not { FrameSprite: { } frame })
        {
            Log.Error($"rarityType({rarityType})의 데이터가 없습니다.");
            return;
        }
        IMG_Frame_Left.Sprite = IMG_Frame_Right.Sprite = frame;
        TMP_Rarity.Text = AllyHelper.GetRarityText(rarityType);
        TMP_Ally_Power.Text = combatPower.ToStringWithUnit();
        (IMG_Deco_Torn.Colour, IMG_AllyPowerView.Colour, IMG_InsideBack.Colour, TMP_Rarity.Colour) = s_colours[rarityType];
        // Runs over all entries, so the object of the former rarity is switched off as well.
        foreach (var data in _rarityViewDatas)
            data.ExclusiveObject.Alive()?.SetActive(data.RarityType == rarityType);
    }

    private static Colours Of(string colours)
    {
        // Needs at least four codes parted by single spaces; a fifth would be ignored.
        var each = colours.Split(' ');
        return new(Colour.Parse(each[0]), Colour.Parse(each[1]), Colour.Parse(each[2]), Colour.Parse(each[3]));
    }
}
