/*
 * Shows a bubble with a skill's name and description whose tail points at a given place. Show puts
 * the bubble there, keeps it inside the right edge and rewrites the text only when the skill
 * differs from the last one written. OnCreate must run first, as it records the resting offset
 * from which Show starts.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Tells what a trick does, and grows out of it.</summary>
public sealed partial class SkillDescBubble : UIBase
{
    private const float MIN_BUBBLE_HEIGHT = 80;
    private const float BUBBLE_HEIGHT_OFFSET = 30;
    private const float MARGIN = 10;
    private static readonly Colour s_highlight = Colour.Parse("#EBB605");

    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private RectTransform _RTF_Bubble = null!;

    [Set]
    private RectTransform _RTF_Tail = null!;

    private SkillDef? _data;
    private float _besideTip;

    public bool IsShowing { get; private set; }

    protected override void OnCreate() => _besideTip = _RTF_Bubble.AnchoredPosition.X;

    /// <param name="position">Where its tip points.</param>
    public void Show(SkillDef skill, Vector2 position)
    {
        IsShowing = true;
        Object.SetActive(true);
        _RTF_Self.Position = position - new Vector2(_RTF_Tail.AnchoredPosition.X, 0);
        // The largest offset that keeps the right edge within the margin, for a centred pivot:
        // screen 1000, bubble 400 and root at 900 give -210, so the bubble moves left.
        var room = Interface.Size.X - MARGIN - _RTF_Bubble.Width / 2 - _RTF_Self.Position.X;
        _RTF_Bubble.AnchoredPosition = _RTF_Bubble.AnchoredPosition with { X = Math.Min(_besideTip, room) };
        if (_data != skill)
            Write(_data = skill);
        AMT_Content.SetTrigger("Show");
    }

    public void Hide()
    {
        IsShowing = false;
        Object.SetActive(false);
    }

    private void Write(SkillDef skill)
    {
        TMP_Name.Text = skill.NameLocale;
        TMP_Desc.Text = string.Format(null, skill.SkillDescLocale, SkillDescription.GetArguments(skill.NameLocale, skill, ToText));
        // Name 20 and text 60 give 110; name 20 and text 20 give 70, raised to 80.
        _RTF_Bubble.Height = Math.Max(
            MIN_BUBBLE_HEIGHT,
            TMP_Name.PreferredSize.Y + TMP_Desc.PreferredSizeIn(TMP_Desc.Object.Rect!.Width).Y + BUBBLE_HEIGHT_OFFSET
        );
    }

    private static string ToText(SkillEffectInfoDef effect)
    {
        // Plain values are cut, not rounded: 2.7 reads 2, while ToText alone would make it 3.
        var value = effect.ValueUnitType == (int)EValueUnit.Value ? MathF.Floor(effect.EffectValue) : effect.EffectValue;
        return SkillDescription.InColour(SkillDescription.ToText(effect, value), s_highlight);
    }
}
