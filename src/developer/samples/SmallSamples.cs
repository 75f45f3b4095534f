/*
 * Gathers small, separate samples. The first shows a view following a model: a setter calls
 * SetProperty, which stores the value and raises PropertyChanged, and GameStatsView copies the
 * value into its own properties. The view listens only between OnEnable and OnDisable. The rest
 * are scene scripts that write to the log, and a shortcut manager whose methods do nothing.
 */
using System.Runtime.CompilerServices;

namespace Tallgrove.Developer;

/// <summary>Tells by name what has changed.</summary>
public abstract class NotifyingViewModelBase
{
    public event Action<string, object?>? PropertyChanged;

    /// <summary>
    /// The compiler fills in the name of the calling property, which is the name that the view
    /// compares with nameof. A call from anywhere but the property itself must pass the name.
    /// </summary>
    protected bool SetProperty<T>(ref T field, T value, [CallerMemberName] string name = "")
    {
        // An equal value is neither stored nor told, so listeners hear only of real changes.
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        // Stored before anyone is told, so a listener that reads the property already gets the new
        // value.
        field = value;
        Guard.TellAll(PropertyChanged, name, value);
        return true;
    }
}

/// <summary>The smallest model that a view can follow.</summary>
public sealed class GameStatsViewModel : NotifyingViewModelBase
{
    private int _playerHealth = 100;
    private string _currentQuestTitle = "First Quest";

    public event Action<int>? OnQuestCompleted;

    public int PlayerHealth
    {
        get => _playerHealth;
        set => SetProperty(ref _playerHealth, value);
    }
    public string CurrentQuestTitle
    {
        get => _currentQuestTitle;
        set => SetProperty(ref _currentQuestTitle, value);
    }

    public void CompleteQuest(int questId)
    {
        // Goes out before the title changes, so listeners still read the old title. A second quest
        // sets the same title again, which raises this event but not PropertyChanged.
        Guard.TellAll(OnQuestCompleted, questId);
        CurrentQuestTitle = "Next Quest: Explore!";
    }

    /// <summary>
    /// Works through the setter, so the view hears of it: 30 turns 100 into 70, and 0 tells nobody.
    /// </summary>
    public void TakeDamage(int damage) => PlayerHealth -= damage;
}

public sealed class GameStatsView
{
    public GameStatsViewModel? VM { get; set; }
    public int health { get; private set; }
    public string questTitle { get; private set; } = "";

    /// <summary>
    /// VM must be set beforehand; without it nothing is subscribed or shown.
    /// </summary>
    public void OnEnable()
    {
        if (VM is null)
            return;
        VM.PropertyChanged += OnPropertyChanged;
        // The event tells only of later changes, so the present values are copied once by hand.
        UpdateHealthUI(VM.PlayerHealth);
        UpdateQuestTitleUI(VM.CurrentQuestTitle);
    }

    /// <summary>
    /// VM must still be the model that OnEnable subscribed to, as the handler is taken off
    /// whichever model is set now.
    /// </summary>
    public void OnDisable() => VM?.PropertyChanged -= OnPropertyChanged;

    public void UpdateHealthUI(int value) => health = value;

    public void UpdateQuestTitleUI(string value) => questTitle = value;

    private void OnPropertyChanged(string name, object? value)
    {
        if (name == nameof(GameStatsViewModel.PlayerHealth) && value is int left)
            UpdateHealthUI(left);
        else if (name == nameof(GameStatsViewModel.CurrentQuestTitle) && value is string title)
            UpdateQuestTitleUI(title);
    }
}

/// <summary>Loads something from a downloaded bundle. The scene "Samples".</summary>
public sealed class AssetBundleTestMain : BehaviourBase
{
    private const string BUNDLE = "cv_sample";
    private const string SAMPLE = "BundleSamplePrefab";

    protected override void OnStart()
    {
        var bundles = AssetBundleManager.Instance;
        Log.Info($"[AssetBundleTestMain.Start] load result: {bundles.TryLoadAssetBundle(BUNDLE)}");
        // The prefab is asked for only if the bundle is loaded; otherwise the line simply logs
        // False.
        Log.Info(
            $"[AssetBundleTestMain.Start] get resource: {bundles.IsLoadedBundle(BUNDLE) && bundles.GetResource<SceneObject>(BUNDLE, SAMPLE).Exists()}"
        );
    }
}

/// <summary>Would try out the seven days' carnival, which this game does not have.</summary>
public sealed class CarnivalUsageExample : BehaviourBase
{
    protected override void OnStart() => Log.Warning("[CarnivalUsageExample] this game has no seven days' carnival");
}

/// <summary>Keys for makers; there are none yet.</summary>
public sealed class EditorDevShortcutManager : SingletonBase<EditorDevShortcutManager>
{
    private EditorDevShortcutManager() { }

    public void Init(Action restart) { }

    public void Release() { }
}
