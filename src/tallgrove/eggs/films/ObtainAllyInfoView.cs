/*
 * Fills in the name, new mark, count and cards of an obtained ally. DefaultAllyInfoCanvas holds
 * several such views, turns on those whose RarityType equals the ally's rarity and fills only
 * them.
 */
using System.Globalization;

namespace Tallgrove.Eggs;

/// <summary>Who has come, and with how many cards.</summary>
public sealed partial class ObtainAllyInfoView : UIBase
{
    private sealed class CardUI
    {
        [Set]
        public SceneObject _go = null!;

        [Set]
        public Image _thumbnail = null!;
    }

    [Set]
    private EAllyRarityType _rarityType = EAllyRarityType.Unknown;

    [Set]
    private List<Label> _nameTXTList = [];

    [Set]
    private SceneObject _newMarkGO = null!;

    [Set]
    private Label _obtainCountTXT = null!;

    [Set]
    private List<CardUI> _cardUIList = [];

    public EAllyRarityType RarityType => _rarityType;

    public void SetView(AppearAllyDirectInfo info, Sprite? thumbnail)
    {
        foreach (var label in _nameTXTList)
            label.Text = info.AllyDef.NameLocale.Locale();
        _newMarkGO.SetActive(info.IsNew);
        _obtainCountTXT.Text = string.Create(CultureInfo.InvariantCulture, $"x{info.ObtainedCount}");
        for (var i = 0; i < _cardUIList.Count; i++)
        {
            // Cards are turned on from the end of the list. With 5 cards and a count of 2, only
            // indexes 3 and 4 are on; a count above 5 shows all five, and 0 none.
            _cardUIList[i]._go.SetActive(_cardUIList.Count - i <= info.ObtainedCount);
            _cardUIList[i]._thumbnail.Sprite = thumbnail;
        }
    }
}

/// <summary>One such view for each rarity.</summary>
public sealed partial class DefaultAllyInfoCanvas : UIBase
{
    [Set]
    private List<ObtainAllyInfoView> _views = [];

    public void SetView(AppearAllyDirectInfo info, Sprite? thumbnail)
    {
        foreach (var view in _views)
        {
            // A rarity that no view bears leaves them all off.
            var isShown = view.RarityType == info.AllyDef.Rarity;
            view.Object.SetActive(isShown);
            if (isShown)
                view.SetView(info, thumbnail);
        }
    }
}
