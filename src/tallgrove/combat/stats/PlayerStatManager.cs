namespace Tallgrove.Combat;

/// <summary>Whoever changes what a stat is made of says so here, and all who live by it look again.</summary>
public sealed class PlayerStatManager : ManagerBase<PlayerStatManager>
{
    private readonly PlayerStat _stat = new();
    private Action? _notifyChanged;
    private bool _isNotifying;
    private bool _isNotifyDirty;

    /// <summary>Rises with every change, for those who keep what they have worked out.</summary>
    public static int ChangeVersion { get; private set; }

    static PlayerStatManager() => Restart.Register(() => ChangeVersion = 0);

    public static PlayerStat? GetStat() => Instance?._stat;

    public static void RegistOnChanged(Action callback)
    {
        if (Instance is { } manager)
            manager._notifyChanged += callback;
    }

    public static void UnregistOnChanged(Action callback) => Existing?._notifyChanged -= callback;

    public static void NotifyChanged()
    {
        ChangeVersion++;
        Instance?.OnNotifyChanged();
    }

    /// <summary>Changes that a listener makes are told once more, and no more than that.</summary>
    private void OnNotifyChanged()
    {
        _isNotifyDirty = _isNotifying;
        if (_isNotifying)
            return;
        _isNotifying = true;
        Guard.TellAll(_notifyChanged);
        if (_isNotifyDirty)
            Guard.TellAll(_notifyChanged);
        _isNotifying = _isNotifyDirty = false;
    }

    protected override bool OnPreInit()
    {
        _stat.Init(ECharacterType.Player);
        return true;
    }

    protected override void OnRelease()
    {
        _stat.Release();
        _notifyChanged = null;
    }
}
