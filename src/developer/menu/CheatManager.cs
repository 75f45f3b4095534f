/*
 * Keeps the register of menu rows, opens the menu and remembers what was set. The first use of
 * Instance makes the groups, the view and the built-in rows; other code then adds rows through the
 * Register methods, which wrap the caller's callback so that using a row also saves its status.
 * Show and group clicks lead to ShowGroupCheatItemList, which builds the views from the registered
 * items and their saved texts. Groups hold ids, items are found by id, and statuses are found by
 * group and row name.
 */
using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>The makers' menu: rows in groups, each with what it was set to in the last run.</summary>
public sealed class CheatManager<T_Group>
    where T_Group : struct, Enum
{
    private const string APP_INFO_NAME = "AppInfo";
    private const string DEBUG_TOOLS_NAME = "Debug Tools";
    private const string DEFAULT_HEADER_TITLE = "Cheat Groups";
    private const string CANVAS_ALPHA = "Canvas Alpha";
    private const float MIN_CANVAS_ALPHA = 0.3f;
    private const float MAX_CANVAS_ALPHA = 1;
    private const float DEFAULT_CANVAS_ALPHA = 1;

    private static CheatManager<T_Group>? _instance;

    /// <summary>
    /// Loaded before Init runs, since registering the built-in slider already reads a saved status.
    /// </summary>
    private readonly CheatMetaData _metaData = CheatMetaData.CreateMetaData();
    /// <summary>
    /// Rows by id. An id here is also in one set of _cheatGroups, and adding or removing must
    /// change both.
    /// </summary>
    private readonly Dictionary<int, CheatItem> _cheatItems = [];
    /// <summary>
    /// The order counts: the view reports a clicked group by position, and that position is also
    /// what is saved. The sorted ids list rows in order of registration, as ids rise.
    /// </summary>
    private readonly OrderedDictionary<string, SortedSet<int>> _cheatGroups = [];
    private readonly Dictionary<string, string> _groupDescriptions = [];
    private CheatView? _cheatView;
    /// <summary>
    /// The next id to hand out. Ids are not used again after removal, so an old id can't hit a
    /// newer row. They start at 1, apart from the -1 that means failure.
    /// </summary>
    private int _cheatAutoIndex = 1;
    private string _headerTitle = DEFAULT_HEADER_TITLE;
    private string _shownGroup = "";

    /// <summary>
    /// Static members exist once for each T_Group, so each such manager registers its own reset.
    /// After it, the next use of Instance builds a new manager, and rows must be registered again.
    /// </summary>
    static CheatManager() => Restart.Register(static () => _instance = null);

    public static CheatManager<T_Group> Instance
    {
        get
        {
            if (_instance is null)
            {
                // Stored before Init, so code reached from Init that asks for Instance gets this
                // object instead of making another.
                _instance = new CheatManager<T_Group>();
                _instance.Init();
            }
            return _instance;
        }
    }

    public bool IsCheatViewVisible => _cheatView.Exists() && _cheatView.Object.ActiveSelf;

    /// <summary>
    /// Opens on the group list, with the rows of the last chosen group already made in the hidden
    /// item list.
    /// </summary>
    public void Show()
    {
        if (!_cheatView.Exists())
            return;
        _cheatView.Show();
        // No saved value yet: full opacity is applied and stored. The stored "1" is the slider's
        // position, which the slider's callback also turns into an alpha of 1.
        if (_metaData.GetStatus(APP_INFO_NAME, CANVAS_ALPHA).Length == 0)
        {
            _cheatView.SetCanvasAlpha(DEFAULT_CANVAS_ALPHA);
            _metaData.SetStatus(APP_INFO_NAME, CANVAS_ALPHA, "1");
        }
        // The saved position may come from a run with more groups, so it is clamped: with five
        // groups, 9 becomes 4. The two built-in groups keep the upper bound from falling below 0.
        ShowGroupCheatItemList(_cheatGroups.GetAt(Math.Clamp(_metaData.LastSelectGroupIndex, 0, _cheatGroups.Count - 1)).Key);
    }

    public void Hide() => _cheatView.Alive()?.Hide();

    // ---- rows

    public int RegisterButton(T_Group group, string name, string description, Action onClick) =>
        RegisterButton(group.ToString(), name, description, onClick);

    public int RegisterButton_AppInfo(string name, string description, Action onClick) =>
        RegisterButton(APP_INFO_NAME, name, description, onClick);

    public int RegisterButton_DebugTools(string name, string description, Action onClick) =>
        RegisterButton(DEBUG_TOOLS_NAME, name, description, onClick);

    /// <summary>
    /// With isFirstCall, a state saved in an earlier run is passed to onToggle during registration.
    /// If none was saved, onToggle is not called.
    /// </summary>
    public int RegisterCheckBox(T_Group group, string name, string description, Action<bool>? onToggle, bool isFirstCall = false) =>
        RegisterCheckBox(group.ToString(), name, description, onToggle, isFirstCall);

    public int RegisterCheckBox_AppInfo(string name, string description, Action<bool>? onToggle, bool isFirstCall = false) =>
        RegisterCheckBox(APP_INFO_NAME, name, description, onToggle, isFirstCall);

    /// <param name="onChangePlaceholder">What the empty field shows. None: what was last typed.</param>
    public int RegisterInputField(
        T_Group group,
        string name,
        string description,
        Action<string>? onClick,
        Func<string>? onChangePlaceholder = null,
        bool hasManyLines = false
    ) => RegisterInputField(group.ToString(), name, description, onClick, onChangePlaceholder, hasManyLines);

    public int RegisterInputField_AppInfo(
        string name,
        string description,
        Action<string>? onClick,
        Func<string>? onChangePlaceholder = null
    ) => RegisterInputField(APP_INFO_NAME, name, description, onClick, onChangePlaceholder);

    /// <summary>
    /// The callback receives the slider's raw value when the row's button is pressed. With
    /// isFirstCall, it also receives the saved value during registration.
    /// </summary>
    public int RegisterSlider(T_Group group, string name, string description, Action<float>? onClick, bool isFirstCall = false) =>
        RegisterSlider(group.ToString(), name, description, onClick, isFirstCall);

    public int RegisterSlider_AppInfo(string name, string description, Action<float>? onClick, bool isFirstCall = false) =>
        RegisterSlider(APP_INFO_NAME, name, description, onClick, isFirstCall);

    public int RegisterLabel(T_Group group, string name, string description, Func<string?>? onUpdate) =>
        RegisterLabel(group.ToString(), name, description, onUpdate);

    public int RegisterLabel_AppInfo(string name, string description, Func<string?>? onUpdate) =>
        RegisterLabel(APP_INFO_NAME, name, description, onUpdate);

    /// <summary>
    /// onExecute gets the option's text, while the saved status is its position. Reordering the
    /// options therefore changes what a saved choice means.
    /// </summary>
    public int RegisterDropdown(
        T_Group group,
        string name,
        string description,
        IReadOnlyList<string> options,
        Action<string>? onExecute,
        int defaultIndex = 0,
        bool isFirstCall = false
    ) => RegisterDropdown(group.ToString(), name, description, options, onExecute, defaultIndex, isFirstCall);

    public int RegisterDropdown_AppInfo(
        string name,
        string description,
        IReadOnlyList<string> options,
        Action<string>? onExecute,
        int defaultIndex = 0,
        bool isFirstCall = false
    ) => RegisterDropdown(APP_INFO_NAME, name, description, options, onExecute, defaultIndex, isFirstCall);

    /// <summary>
    /// The group is not known from the id, so all sets are searched. An id that is not registered,
    /// such as the -1 of a failed registration, changes nothing.
    /// </summary>
    public void UnRegister(int id)
    {
        _cheatItems.Remove(id);
        foreach (var ids in _cheatGroups.Values)
            ids.Remove(id);
    }

    /// <summary>All but the menu's own.</summary>
    public void UnRegisterAll()
    {
        // Groups stay and merely lose their rows. Saved statuses stay too, so a row registered
        // again under the same group and name finds its old value.
        foreach (var (group, ids) in _cheatGroups)
        {
            if (group is APP_INFO_NAME or DEBUG_TOOLS_NAME)
                continue;
            foreach (var id in ids)
                _cheatItems.Remove(id);
            ids.Clear();
        }
    }

    // ---- words

    public void RegisterGroupDescription(T_Group group, string description) => RegisterGroupDescription(group.ToString(), description);

    public void RegisterAppInfoDescription(string description) => RegisterGroupDescription(APP_INFO_NAME, description);

    public void SetHeaderTitle(string title)
    {
        if (title.Length == 0)
        {
            Log.Warning("SetHeaderTitle: 빈 문자열은 설정할 수 없습니다. 기본값을 사용합니다.");
            return;
        }
        // Kept here as well as in the view, because Init passes this field on when it makes the
        // view.
        _headerTitle = title;
        _cheatView.Alive()?.SetHeaderTitle(title);
    }

    /// <summary>Makes the rows of that group anew.</summary>
    internal void ShowGroupCheatItemList(string group)
    {
        if (!_cheatView.Exists())
            return;
        // Remembered for Refresh, which has to know whose rows are in the list.
        _shownGroup = group;
        // The list is filled by adding, so the old rows must go first or both groups would show
        // together.
        _cheatView.RemoveCheatItemViews();
        foreach (var id in _cheatGroups[group])
            if (_cheatItems.TryGetValue(id, out var item))
                _cheatView.CreateCheatItemView(item, _metaData.GetStatus(group, item.CheatContext.Name), item.CheatContext.CheatType);
        _cheatView.ResetItemScrollPosition();
    }

    /// <summary>
    /// Evaluated lazily, so finish the enumeration before registering or removing rows. An unknown
    /// group throws.
    /// </summary>
    internal IEnumerable<ICheatContext> GetRows(string group) => _cheatGroups[group].Select(id => _cheatItems[id].CheatContext);

    internal IEnumerable<string> Groups => _cheatGroups.Keys;

    /// <summary>Its rows have changed.</summary>
    internal void Refresh(T_Group group)
    {
        // Nothing is rebuilt while the menu is hidden or holds another group's rows, as Show and a
        // group click build them anew anyway.
        if (IsCheatViewVisible && _shownGroup == group.ToString())
            ShowGroupCheatItemList(_shownGroup);
    }

    /// <summary>
    /// The order is binding: the view's buttons are made from the groups, and the built-in rows
    /// need both their groups and the view.
    /// </summary>
    private void Init()
    {
        AddGroup(APP_INFO_NAME, "애플리케이션 기본 정보를 표시합니다.");
        AddGroup(DEBUG_TOOLS_NAME, "디버깅 및 개발 편의 도구를 제공합니다.");
        foreach (var group in Enum.GetValues<T_Group>())
            AddGroup(group.ToString(), "");
        _cheatView = Overlay.Make<CheatView>(nameof(CheatView));
        _cheatView
            .Alive()
            ?.Init(
                [.. _cheatGroups.Keys.Select(group => new CheatGroupInfo(group, _groupDescriptions[group]))],
                OnClickGroupButton,
                _headerTitle
            );
        // Makes the view's object inactive, so IsCheatViewVisible is false until Show is called.
        _cheatView.Alive()?.Hide();
        // Comes after the view is made, because the saved slider value is applied to it during
        // registration.
        RegisterOwnRows();
    }

    private void RegisterOwnRows()
    {
        RegisterLabel_AppInfo("Product Id", "게임 이름입니다.", static () => "Tallgrove");
        RegisterLabel_AppInfo("BuildVersion", "게임 빌드 버전 정보입니다.", static () => Application.Version);
        // The slider's 0 to 1 is mapped onto 0.3 to 1, so the far left still leaves the menu
        // visible. The middle, 0.5, gives 0.3 + 0.5 * 0.7 = 0.65. The status holds 0.5, not 0.65.
        RegisterSlider_AppInfo(
            CANVAS_ALPHA,
            $"치트 창의 투명도를 조절합니다.\n왼쪽=투명({MIN_CANVAS_ALPHA}), 오른쪽=불투명({MAX_CANVAS_ALPHA})",
            value => _cheatView.Alive()?.SetCanvasAlpha(float.Lerp(MIN_CANVAS_ALPHA, MAX_CANVAS_ALPHA, Math.Clamp(value, 0, 1))),
            isFirstCall: true
        );
        // Reads the alpha back from the view, so it shows the mapped value and not the slider's
        // position. Without a live view it shows the default.
        RegisterLabel_AppInfo(
            "Current Alpha",
            "현재 설정된 투명도 값을 표시합니다.",
            () => $"Alpha: {_cheatView.Alive()?.GetCanvasAlpha() ?? DEFAULT_CANVAS_ALPHA:F2} (범위: {MIN_CANVAS_ALPHA}~{MAX_CANVAS_ALPHA})"
        );
        RegisterButton_DebugTools("Runtime Debug Logger", "런타임 디버그 로그 툴 콘솔 창을 엽니다.", RuntimeDebugLogger.Open);
        RegisterButton_DebugTools(
            "Performance Monitor",
            "프레임 속도 측정 도구를 표시하거나 숨깁니다.",
            PerformanceMonitorManager.Instance.ToggleUI
        );
        RegisterButton_DebugTools(
            "RemoteConfig Override Editor",
            "RemoteConfig 값을 이 기기에서만 바꿉니다.",
            new RemoteConfigCheatController().Show
        );
        RegisterButton_DebugTools("Ad Test", "광고를 직접 호출해 보는 창을 엽니다.", AdTestUI.Create);
    }

    /// <summary>
    /// Both dictionaries get the same keys, which Init relies on when it looks up descriptions. Add
    /// throws on a repeated name, so T_Group can't have a member called AppInfo.
    /// </summary>
    private void AddGroup(string group, string description)
    {
        _cheatGroups.Add(group, []);
        _groupDescriptions.Add(group, description);
    }

    /// <summary>
    /// Called by the view before it switches to the item list. The position is saved at once, for
    /// the next Show.
    /// </summary>
    private void OnClickGroupButton(int position)
    {
        _metaData.LastSelectGroupIndex = position;
        ShowGroupCheatItemList(_cheatGroups.GetAt(position).Key);
    }

    private void RegisterGroupDescription(string group, string description)
    {
        if (_groupDescriptions.ContainsKey(group))
            _groupDescriptions[group] = description;
        else
            Log.Warning($"그룹 '{group}'이 존재하지 않습니다. 그룹을 먼저 초기화해주세요.");
    }

    // ---- each kind of row

    private int RegisterButton(string group, string name, string description, Action onClick) =>
        Register(
            group,
            new CheatButtonContext
            {
                Name = name,
                Description = description,
                CheatType = E_CheatType.Button,
                OnClick = onClick,
            }
        );

    private int RegisterCheckBox(string group, string name, string description, Action<bool>? onToggle, bool isFirstCall)
    {
        var id = Register(
            group,
            new CheatCheckboxContext
            {
                Name = name,
                Description = description,
                CheatType = E_CheatType.CheckBox,
                OnToggle = isOn =>
                {
                    // The caller's action comes before the save, so if it throws, the old status
                    // remains.
                    onToggle?.Invoke(isOn);
                    _metaData.SetStatus(group, name, isOn.ToString());
                },
            }
        );
        // A row without a saved status fails to parse here, which leaves the caller's own starting
        // state alone.
        if (isFirstCall && bool.TryParse(_metaData.GetStatus(group, name), out var saved))
            onToggle?.Invoke(saved);
        return id;
    }

    private int RegisterInputField(
        string group,
        string name,
        string description,
        Action<string>? onClick,
        Func<string>? onChangePlaceholder,
        bool hasManyLines = false
    ) =>
        Register(
            group,
            new CheatInputFieldContext
            {
                Name = name,
                Description = description,
                CheatType = E_CheatType.InputField,
                OnChangePlaceholder = onChangePlaceholder,
                HasManyLines = hasManyLines,
                OnClick = text =>
                {
                    onClick?.Invoke(text);
                    // With a placeholder function the field shows that function's text, so the
                    // typed text need not be remembered.
                    if (onChangePlaceholder is null)
                        _metaData.SetStatus(group, name, text);
                },
            }
        );

    private int RegisterSlider(string group, string name, string description, Action<float>? onClick, bool isFirstCall)
    {
        var id = Register(
            group,
            new CheatSliderContext
            {
                Name = name,
                Description = description,
                CheatType = E_CheatType.Slider,
                OnClick = value =>
                {
                    onClick?.Invoke(value);
                    // Written with the invariant culture, to match the parsing below and in
                    // CheatItemSlider.
                    _metaData.SetStatus(group, name, value.ToString(CultureInfo.InvariantCulture));
                },
            }
        );
        if (isFirstCall && float.TryParse(_metaData.GetStatus(group, name), CultureInfo.InvariantCulture, out var saved))
            onClick?.Invoke(saved);
        return id;
    }

    /// <summary>
    /// The row needs a text to show, so a missing function or a null result becomes "None".
    /// </summary>
    private int RegisterLabel(string group, string name, string description, Func<string?>? onUpdate) =>
        Register(
            group,
            new CheatLabelContext
            {
                Name = name,
                Description = description,
                CheatType = E_CheatType.Label,
                OnUpdate = () => onUpdate?.Invoke() ?? "None",
            }
        );

    private int RegisterDropdown(
        string group,
        string name,
        string description,
        IReadOnlyList<string> options,
        Action<string>? onExecute,
        int defaultIndex,
        bool isFirstCall
    )
    {
        // Without an option there is no valid index, and the clamp below would throw as its upper
        // bound would be -1.
        if (options.Count == 0)
        {
            Log.Error("RegisterDropdown: options list cannot be null or empty");
            return -1;
        }
        // With three options a default of 7 becomes 2, so the later uses of the default are within
        // range.
        defaultIndex = Math.Clamp(defaultIndex, 0, options.Count - 1);
        void SaveStatus(int index) => _metaData.SetStatus(group, name, index.ToString(CultureInfo.InvariantCulture));
        var id = Register(
            group,
            new CheatDropdownContext
            {
                Name = name,
                Description = description,
                CheatType = E_CheatType.Dropdown,
                StringOptions = options,
                DefaultIndex = defaultIndex,
                OnClick = index =>
                {
                    // The index comes from the view and is checked before it picks an option.
                    if (index < 0 || index >= options.Count)
                        return;
                    // An error in the caller's action is logged and goes no further. The save
                    // stands inside the try, so a choice that failed is not remembered.
                    try
                    {
                        onExecute?.Invoke(options[index]);
                        SaveStatus(index);
                    }
                    catch (Exception error)
                    {
                        Log.Error($"Failed to execute dropdown callback for index {index}: {error.Message}\n{error.StackTrace}");
                    }
                },
            }
        );
        if (!isFirstCall)
            return id;
        // Tells a saved choice from a missing one, as the default is used and stored just for the
        // latter. With three options, default 2 and no status, the third option runs and "2" is
        // saved. A saved index outside the list runs nothing.
        var isSaved = int.TryParse(_metaData.GetStatus(group, name), CultureInfo.InvariantCulture, out var chosen);
        if (!isSaved)
            chosen = defaultIndex;
        if (chosen >= 0 && chosen < options.Count)
            onExecute?.Invoke(options[chosen]);
        if (!isSaved)
            SaveStatus(chosen);
        return id;
    }

    /// <summary>
    /// The common end of the Register methods. Returns the new id, or -1 after logging when the
    /// group is unknown or the name is taken; neither failure uses up an id.
    /// </summary>
    private int Register(string group, ICheatContext context)
    {
        if (!_cheatGroups.TryGetValue(group, out var ids))
        {
            Log.Error($"해당 그룹이 초기화되지 않았습니다.groupType({group})Name({context.Name})");
            return -1;
        }
        // Names must be unique within a group because the status is stored by group and name, and
        // two such rows would share one value. The same name in another group is fine.
        if (ids.Any(id => _cheatItems.TryGetValue(id, out var item) && item.CheatContext.Name == context.Name))
        {
            Log.Error($"해당 그룹에 동일한 이름의 치트가 존재합니다.groupType({group})Name({context.Name})");
            return -1;
        }
        var made = new CheatItem(_cheatAutoIndex++, context);
        _cheatItems.Add(made.Id, made);
        ids.Add(made.Id);
        return made.Id;
    }
}
