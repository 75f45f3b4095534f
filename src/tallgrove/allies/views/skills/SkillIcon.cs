/*
 * Shows a skill icon with its lock and, on a press, passes the skill and a point on the icon to
 * the handler from Init.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A trick; a tap tells what it does.</summary>
public sealed partial class SkillIcon : UIBase
{
    /// <summary>
    /// A share of the height: an icon 80 high puts the tip 20 off its centre.
    /// </summary>
    internal const float CLICK_Y_OFFSET = 0.25f;

    [Set]
    private RectTransform _RTF_Self = null!;

    private Action<SkillDef, Vector2>? _onClick;

    public AllySkillDef? CurrentSkillData { get; private set; }
    public bool IsValid => CurrentSkillData is not null;
    public float Height => _RTF_Self.Height;

    /// <summary>Where its words come out.</summary>
    public Vector2 TipPosition => _RTF_Self.Centre + new Vector2(0, Height * CLICK_Y_OFFSET);

    public void Init(Action<SkillDef, Vector2>? onClick) => _onClick = onClick;

    public void Refresh(AllySkillDef? data, bool isUnlocked)
    {
        CurrentSkillData = data;
        var icon = data?.SkillDef?.IconThumbnail;
        // Missing data, skill or thumbnail all hide the icon, yet the data is kept, so IsValid can
        // be true while nothing is seen.
        Object.SetActive(icon is not null);
        if (icon is null)
            return;
        IMG_Icon.Sprite = icon;
        GO_Dimd.SetActive(!isUnlocked);
        GO_Lock.SetActive(!isUnlocked);
    }

    public override void OnButtonEvent(Button button)
    {
        if (CurrentSkillData is not { } data)
            return;
        if (data.SkillDef is { } skill)
            _onClick?.Invoke(skill, TipPosition);
        else
            Log.Error($"스킬 데이터가 없습니다. skill_id : {data.SkillID}");
    }
}
