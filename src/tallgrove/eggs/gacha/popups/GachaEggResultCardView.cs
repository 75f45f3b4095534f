/*
 * Fills one result card with either an ally or a currency and plays its entrance. SetView chooses
 * the panels, effect and picture and leaves the show flag off; a later Activate turns it on, so
 * cards filled together can appear one after another. The ally id that SetView keeps decides
 * whether OnClickAllyDetail reaches the callback given to Init.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Somebody or something from an egg.</summary>
public sealed partial class GachaEggResultCardView : UIBase
{
    private const float CURRENCY_THUMBNAIL_DEFAULT_SIZE = 96;
    private const float CURRENCY_THUMBNAIL_EVO_SIZE = 160;
    private const int INVALID_ALLY_ID = -1;

    private static readonly int ANIM_SHOW = Animator.Hash("show");
    private static readonly int ANIM_SKIP = Animator.Hash("skip");

    /// <summary>
    /// Pairs a rarity with the object that SetView turns on for it; entries that share a rarity
    /// light up together.
    /// </summary>
    private sealed class EffectInfo
    {
        [Set]
        public EAllyRarityType RarityType = EAllyRarityType.Unknown;

        [Set]
        public SceneObject EffectGO = null!;
    }

    [Set]
    private Animator _anim = null!;

    [Set]
    private SceneObject _panelAllyGO = null!;

    [Set]
    private SceneObject _panelCurrencyGO = null!;

    [Set]
    private SceneObject _currencyFrameDefaultGO = null!;

    [Set]
    private SceneObject _currencyFrameEventGO = null!;

    [Set]
    private SceneObject _panelNewGO = null!;

    [Set]
    private CharacterCard _characterCard = null!;

    [Set]
    private List<EffectInfo> _effectInfoList = [];

    [Set]
    private Image _currencyThumbnail = null!;

    [Set]
    private Label _countTXT = null!;

    [Set]
    private Button _allyDetailButton = null!;

    private int _allyId = INVALID_ALLY_ID;
    private Action<int>? _onClickAllyDetailCard;

    public void Init(Action<int>? onClickAllyDetailCard) => _onClickAllyDetailCard = onClickAllyDetailCard;

    /// <summary>It stays hidden until <see cref="Activate"/>.</summary>
    public void SetView(ResultCardInfo info)
    {
        var (type, param, value) = info.RewardInfo;
        _countTXT.Text = string.Create(CultureInfo.InvariantCulture, $"x{value}");
        _panelNewGO.SetActive(info.IsNew);
        _allyId = type == ERewardType.Ally ? param : INVALID_ALLY_ID;
        var rarity = GachaEggHelper.GetAllyRarityType(_allyId);
        _panelAllyGO.SetActive(type == ERewardType.Ally);
        _panelCurrencyGO.SetActive(type != ERewardType.Ally);
        _allyDetailButton.Object.SetActive(type == ERewardType.Ally);
        // Each effect is set on or off, so one left from an earlier reward goes out when the card
        // is filled again.
        foreach (var effect in _effectInfoList)
            effect.EffectGO.SetActive(effect.RarityType == rarity);
        if (type == ERewardType.Ally)
            _characterCard.SetCard(rarity, GachaEggHelper.LoadAllyThumbnail(param));
        else
            SetCurrency((ECurrencyType)param);
        // Activate leaves this flag true, so a card that is filled again needs it cleared before
        // it can appear anew.
        _anim.SetBool(ANIM_SHOW, false);
    }

    public void Activate(bool skip)
    {
        // A skip trigger still pending from an earlier showing would make a normal entrance jump
        // ahead as well, so it is cleared.
        if (skip)
            _anim.SetTrigger(ANIM_SKIP);
        else
            _anim.ResetTrigger(ANIM_SKIP);
        _anim.SetBool(ANIM_SHOW, true);
    }

    public void OnClickAllyDetail()
    {
        if (_allyId != INVALID_ALLY_ID)
            _onClickAllyDetailCard?.Invoke(_allyId);
    }

    private void SetCurrency(ECurrencyType currency)
    {
        var isEvent = CurrencyHelper.IsEventCurrency(currency);
        _currencyFrameEventGO.SetActive(isEvent);
        _currencyFrameDefaultGO.SetActive(!isEvent);
        _currencyThumbnail.Sprite = GachaEggHelper.LoadCurrencyThumbnail(currency);
        // The size is written for each currency, so a card that showed an evolution stone at 160
        // goes back to 96 for the next one.
        _currencyThumbnail.Object.Rect!.SizeDelta = new Vector2(
            currency == ECurrencyType.EvolutionStone ? CURRENCY_THUMBNAIL_EVO_SIZE : CURRENCY_THUMBNAIL_DEFAULT_SIZE
        );
    }
}
