/*
 * Shows one entry of an ally's skills: the level it needs, its description and whether it is
 * unlocked. Refresh stores the data and the lock state first, since the colour lookup reads the
 * latter, and sets the height from the finished text at the end. PlayLevelUpEffect runs a flash of
 * one second that turns a locked entry into an unlocked one while the light is bright, by calling
 * Refresh again. Disabling the view ends the flash and puts the light back to rest.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>What a level brings. It flashes when it is reached.</summary>
public sealed partial class SkillInfoView : UIBase
{
    public enum ESkillInfoShowType
    {
        Unknown = -1,
        Idle = 1,
        Lock = 2,
    }

    public sealed class SkillInfoBgData
    {
        [Set]
        public ESkillInfoShowType Type { get; set; } = ESkillInfoShowType.Unknown;

        [Set]
        public Colour LeftBgColor { get; set; } = Colour.White;

        [Set]
        public Colour RightBgColor { get; set; } = Colour.White;
    }

    public sealed class SkillInfoFontColorData
    {
        [Set]
        public ESkillInfoFontColorType FontColorType { get; set; } = ESkillInfoFontColorType.Unknown;

        [Set]
        public ESkillInfoShowType ShowType { get; set; } = ESkillInfoShowType.Unknown;

        [Set]
        public Colour Color { get; set; } = Colour.White;
    }

    private const float BASE_HEIGHT = 17;
    private const float LEVELUP_EFFECT_PLAY_TIME = 1;
    private const float BRIGHT = 0.8f;
    /// <summary>
    /// Init registers its action under this id and Describe writes it into the link tag; the two
    /// must match for a press to arrive.
    /// </summary>
    private const string SKILL_LINK_ID = "skill";
    private static readonly Vector3 TARGET_SIZE = new(0.95f, 0.7f, 1);

    [Set]
    private List<SkillInfoBgData> _bgDatas = [];

    [Set]
    private List<SkillInfoFontColorData> _fontColorDatas = [];

    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private RectTransform _RTF_Light = null!;

    [Set]
    private Curve _innerSizeAnimCurve = new(new(0, 0, 0, 0), new(1, 1, 0, 0));

    [Set]
    private Curve _innerAlphaAnimCurve = new(new(0, 0), new(0.35f, 1), new(0.5f, 1), new(1, 0));

    [Set]
    private LinkTriggerReceiver _linkTriggerReceiver = null!;

    private AllySkillDef? _data;
    private Routine? _coPlayLevelUpEffect;

    public bool IsUnlock { get; private set; }
    public int RequireLevel => _data?.RequireLevel ?? 0;
    public float Height => _RTF_Self.Height;

    /// <param name="onSkillLinkClicked">Hears the key of the skill whose name was pressed.</param>
    public void Init(Action<int> onSkillLinkClicked) =>
        _linkTriggerReceiver.RegisterLinkAction(
            SKILL_LINK_ID,
            _ =>
            {
                // The data is read at the time of the press, so one Init serves later Refreshes
                // too, and a press before the first one does nothing.
                if (_data is { } data)
                    onSkillLinkClicked(data.SkillKey);
            }
        );

    public void Refresh(AllySkillDef data, bool isUnlock)
    {
        (_data, IsUnlock) = (data, isUnlock);
        GO_Check.SetActive(isUnlock);
        GO_Lock.SetActive(!isUnlock);
        var showType = isUnlock ? ESkillInfoShowType.Idle : ESkillInfoShowType.Lock;
        if (_bgDatas.Find(back => back.Type == showType) is { } back)
            (IMG_LeftBg.Colour, IMG_RightBg.Colour) = (back.LeftBgColor, back.RightBgColor);
        TMP_Level.Colour = ColourOf(ESkillInfoFontColorType.Level);
        TMP_Level.Text = $"{LocaleKey.INGAME_LV.Locale()}{data.RequireLevel}";
        TMP_Desc.Colour = ColourOf(ESkillInfoFontColorType.Main);
        TMP_Desc.Text = Describe(data);
        // Measured last, at the label's present width: text 40 high makes a view of 57.
        _RTF_Self.Height = TMP_Desc.PreferredSizeIn(TMP_Desc.Object.Rect!.Width).Y + BASE_HEIGHT;
    }

    /// <summary>The level has just been reached.</summary>
    public void PlayLevelUpEffect()
    {
        // A flash that still runs is left alone, so calling twice does not start it over.
        if (_coPlayLevelUpEffect is null or { IsOver: true })
            _coPlayLevelUpEffect = StartRoutine(Co_PlayLevelUpEffect());
    }

    public void ResetAnimationState()
    {
        this.ReleaseCoroutine(ref _coPlayLevelUpEffect);
        IMG_Light_Inner.SetAlpha(0);
        _RTF_Light.Object.LocalScale = Vector3.One;
    }

    protected override void OnDisable() => ResetAnimationState();

    private IEnumerator Co_PlayLevelUpEffect()
    {
        yield return ViewUtil.Run(
            LEVELUP_EFFECT_PLAY_TIME,
            share =>
            {
                var alpha = Math.Clamp(_innerAlphaAnimCurve.At(share), 0, 1);
                IMG_Light_Inner.SetAlpha(alpha);
                _RTF_Light.Object.LocalScale = Vector3.Lerp(Vector3.One, TARGET_SIZE, Math.Clamp(_innerSizeAnimCurve.At(share), 0, 1));
                // Refresh sets IsUnlock, so this happens once per flash, and an entry already
                // unlocked only flashes. An earlier Refresh must have set the data.
                if (alpha > BRIGHT && !IsUnlock)
                    Refresh(_data!, isUnlock: true); // under the light
            }
        );
        ResetAnimationState();
    }

    private string Describe(AllySkillDef data)
    {
        var text = data.MainDescLocale.Locale();
        // Without effects there is nothing to fill in, and the locale text is returned
        // unformatted.
        if (data.SkillDef is not { EffectInfoGroup: { Count: > 0 } effects } skill)
            return text;
        var first = effects[0]!;
        switch (data.ActiveConditionType)
        {
            case ESkillActiveConditionType.Passive:
                // The raw number without a unit: 12.5 becomes +12.5.
                var bonus = string.Create(CultureInfo.InvariantCulture, $"+{first.EffectValue}");
                return string.Format(null, text, InColour(bonus, data.HighlightDescType));
            case ESkillActiveConditionType.OwnershipEffect:
                // Here the unit counts: 0.12 becomes +12%, unless the unit is Value, which rounds
                // to a whole number.
                var value = InColour($"+{SkillDescription.ToText(first, first.EffectValue)}", data.HighlightDescType);
                return $"{InColour($"[{LocaleKey.OWNERSHIP_EFFECT.Locale()}]", ESkillInfoFontColorType.OwnershipEffect)} "
                    + $"{string.Format(null, text, value)}";
            case ESkillActiveConditionType.CoolTime:
                var name = InColour($"<u>[{skill.NameLocale}]</u>", ESkillInfoFontColorType.Skill);
                // The name goes in at {0} and the effects at {1} to {4} by their Order, with
                // unused places left empty. The link spans the whole sentence, not only the
                // underlined name.
                return $"<link=\"{SKILL_LINK_ID}\">{string.Format(null, text, SkillDescription.GetArguments(name, skill, Shown))}</link>";
            default:
                return text;
        }

        // For a relative effect this is the step from the skill whose ID is one lower: 0.15 after
        // 0.12 reads 3%.
        string Shown(SkillEffectInfoDef effect) =>
            InColour(SkillDescription.ToText(effect, SkillDescription.GetShownValue(skill, effect)), ESkillInfoFontColorType.Value);
    }

    private string InColour(string text, ESkillInfoFontColorType type) => SkillDescription.InColour(text, ColourOf(type));

    private Colour ColourOf(ESkillInfoFontColorType type)
    {
        var showType = IsUnlock ? ESkillInfoShowType.Idle : ESkillInfoShowType.Lock;
        // The exact pair comes first, then the Main colour of the same lock state, then white.
        var found =
            _fontColorDatas.Find(data => data.FontColorType == type && data.ShowType == showType)
            ?? _fontColorDatas.Find(data => data.FontColorType == ESkillInfoFontColorType.Main && data.ShowType == showType);
        return found?.Color ?? Colour.White;
    }
}
