/*
 * Shows the menu's panel and switches it between the group list and one group's rows. Init makes a
 * button for each group; a click first calls back to CheatManager, which fills the item list
 * through CreateCheatItemView, and then turns to that list. SetMode keeps the lists, the close and
 * back buttons and the header in step. Hiding sets the panel's alpha to 0, while the chosen alpha
 * is kept for the next Show.
 */
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>The menu: a list of groups, or the rows of one.</summary>
public sealed partial class CheatView : UIBase
{
    private static readonly Vector2 s_top = new(0, 1);

    [Set]
    private CanvasGroup _panelGroup = null!;

    [Set]
    private ScrollView _scrollRectGroup = null!;

    [Set]
    private ScrollView _scrollRectItem = null!;

    [Set]
    private Button _btnClose = null!;

    [Set]
    private Button _btnBack = null!;

    [Set]
    private Label _textHeader = null!;

    private bool _isInGroupMode = true;
    /// <summary>
    /// The alpha to return to when shown. It is separate from the panel's own value, which is 0
    /// after hiding.
    /// </summary>
    private float _lastAlpha = 1;
    private string _headerTitle = "";

    public SceneObject CheatItemViewParent => _scrollRectItem.Content!.Object;

    /// <param name="onClickGroupButton">Called with the group's position; makes its rows.</param>
    public void Init(IReadOnlyList<CheatGroupInfo> groups, Action<int> onClickGroupButton, string headerTitle)
    {
        _headerTitle = headerTitle;
        _btnClose.Clicked.Add(Hide);
        _btnBack.Clicked.Add(BackToGroupList);
        foreach (var (position, group) in groups.Index())
            Add<CheatGroupButton>(nameof(CheatGroupButton), _scrollRectGroup.Content!.Object)
                .Alive()
                ?.Init(
                    group,
                    () =>
                    {
                        // The rows are made first, so the item list is already filled when it
                        // appears.
                        onClickGroupButton(position);
                        ShowItemMode(group.GroupName);
                    }
                );
        SetVisible(false);
        ShowGroupMode();
    }

    public void Show()
    {
        Object.SetActive(true);
        SetVisible(true);
        ShowGroupMode();
    }

    public void Hide()
    {
        SetVisible(false);
        // Rows don't outlast a hidden menu. CheatManager builds them again with fresh statuses on
        // the next Show.
        RemoveCheatItemViews();
        Object.SetActive(false);
    }

    public void ShowGroupMode() => SetMode(isInGroupMode: true, _headerTitle);

    public void ShowItemMode(string groupName) => SetMode(isInGroupMode: false, groupName);

    public void BackToGroupList()
    {
        RemoveCheatItemViews();
        ShowGroupMode();
    }

    public void CreateCheatItemView(CheatItem item, string status, E_CheatType cheatType)
    {
        // An undefined kind has no member name, so no template could be found for it, and it adds
        // no row. A template that fails to load adds none either.
        if (Enum.IsDefined(cheatType))
            Add<CheatItemView>("CheatItem" + cheatType, CheatItemViewParent).Alive()?.Init(item.CheatContext, status);
    }

    public void RemoveCheatItemViews()
    {
        // Goes through a copy of the children, so destroying rows can't disturb the loop.
        foreach (var row in CheatItemViewParent.Children.ToArray())
            row.Destroy();
    }

    public void ResetGroupScrollPosition() => _scrollRectGroup.NormalisedPosition = s_top;

    public void ResetItemScrollPosition() => _scrollRectItem.NormalisedPosition = s_top;

    /// <summary>
    /// Sets the kept value and the panel together. Hide leaves the kept value alone, so the chosen
    /// alpha comes back with Show.
    /// </summary>
    public void SetCanvasAlpha(float alpha) => _panelGroup.Alpha = _lastAlpha = Math.Clamp(alpha, 0, 1);

    public float GetCanvasAlpha() => _panelGroup.Alpha;

    public void SetHeaderTitle(string title)
    {
        if (title.Length == 0)
            return;
        _headerTitle = title;
        // While a group's rows are open the header holds the group's name, so the new title waits
        // for the return to the group list.
        if (_isInGroupMode)
            _textHeader.Text = title;
    }

    /// <summary>
    /// Loads the template by name and puts a copy into the list. Gives null when the template is
    /// missing, which callers handle with Alive.
    /// </summary>
    private static T? Add<T>(string path, SceneObject list)
        where T : SceneComponent => Assets.Load<T>(path).Exists(out var template) ? Templates.Copy(template, list) : null;

    private void SetMode(bool isInGroupMode, string header)
    {
        _isInGroupMode = isInGroupMode;
        _scrollRectGroup.Object.SetActive(isInGroupMode);
        _scrollRectItem.Object.SetActive(!isInGroupMode);
        _btnClose.Object.SetActive(isInGroupMode);
        _btnBack.Object.SetActive(!isInGroupMode);
        _textHeader.Text = header;
        if (isInGroupMode)
            ResetGroupScrollPosition();
        else
            ResetItemScrollPosition();
    }

    /// <summary>
    /// Alpha alone would leave an invisible panel that still takes input, so all three values
    /// change together.
    /// </summary>
    private void SetVisible(bool isVisible) =>
        (_panelGroup.Alpha, _panelGroup.Interactable, _panelGroup.BlocksInput) = (isVisible ? _lastAlpha : 0, isVisible, isVisible);
}
