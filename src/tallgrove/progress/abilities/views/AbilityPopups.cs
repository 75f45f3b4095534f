namespace Tallgrove.Progress;

/// <summary>What meat buys.</summary>
public sealed class AbilityPopup : AbilityPage<AbilityPopupView>, IAutoPlayable;

/// <summary>What amber buys.</summary>
public sealed class SpecialAbilityPopup : GradedAbilityPage<SpecialAbilityPopupView>, IAutoPlayable;

/// <summary>What violet amber buys.</summary>
public sealed class PurpleAmberAbilityPopup : AbilityPage<PurpleAmberAbilityPopupView>;

/// <summary>What glowing meat buys.</summary>
public sealed class MutantAbilityPopup : AbilityPage<MutantAbilityPopupView>;

/// <summary>What lapis buys.</summary>
public sealed class AncientAbilityPopup : GradedAbilityPage<AncientAbilityPopupView>, IAutoPlayable;

/// <summary>Below the list lie the runes or essences of the chapter, lit when they have been found.</summary>
public sealed partial class AbilityPopupView : AbilityPageView
{
    [Set] private Colour _enableChapterItemColor = Colour.White, _disableChapterItemColor = default;
    [Set] private SceneObject _RuneStone_Frame = null!, _Essence_Frame = null!;

    public override void Refresh()
    {
        base.Refresh();
        _RuneStone_Frame.SetActive(Chapter.CurrentChapter == 1);
        _Essence_Frame.SetActive(Chapter.CurrentChapter == 2);
        Light(EChapterItemType.Runestone, LIST_IMG_Stone);
        Light(EChapterItemType.Essence, LIST_IMG_Essence);
    }

    private void Light(EChapterItemType type, IReadOnlyList<Image> images)
    {
        for (var i = 0; i < images.Count; i++)
            images[i].Colour = ChapterItemManager.IsActivated(type, i) ? _enableChapterItemColor : _disableChapterItemColor;
    }
}

public sealed partial class SpecialAbilityPopupView : GradedAbilityPageView;

public sealed partial class PurpleAmberAbilityPopupView : AbilityPageView;

public sealed partial class MutantAbilityPopupView : AbilityPageView;

public sealed partial class AncientAbilityPopupView : GradedAbilityPageView;
