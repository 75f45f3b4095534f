/*
 * Shows or hides a field character, his name and his talk together. He is shown while he is not
 * culled and no hide is pending; the cull calls and PushHide or PopHide each change one of these
 * and end in Refresh, which applies the result. He can be enumerated from OnStart until OnDestroy.
 */
namespace Tallgrove.Progress;

/// <summary>Somebody in the field who has no favours to ask. He chats while the camera sees him.</summary>
public sealed class AmbientNpcBehaviour : BehaviourBase, ICullable
{
    private static readonly HashSet<AmbientNpcBehaviour> _instances = Restart.Emptied(new HashSet<AmbientNpcBehaviour>());

    [Set]
    private string _localeKey = "";

    [Set]
    private SceneObject _nameText = null!;

    [Set]
    private SceneObject _speechBubbleTf = null!;

    /// <summary>0: he says nothing.</summary>
    [Set]
    private int _speechBubbleGroupID = 0;

    private SmartSpeechBubbleHandler? _handler;
    private int _hideRefCount;

    public static IEnumerable<AmbientNpcBehaviour> EnumerateAll() => _instances;

    /// <summary>
    /// True at first, so he stays hidden until DisableCull is called.
    /// </summary>
    public bool IsCulling { get; private set; } = true;
    public bool IsHidden => _hideRefCount > 0;

    public void EnableCull() => Cull(true);

    public void DisableCull() => Cull(false);

    public void PushHide()
    {
        _hideRefCount++;
        Refresh();
    }

    public void PopHide()
    {
        // Stops at 0, as EndHide also pops those who came after BeginHide and were not pushed.
        _hideRefCount = Math.Max(_hideRefCount - 1, 0);
        Refresh();
    }

    protected override void OnStart()
    {
        _instances.Add(this);
        if (_nameText.GetInChildren<Label>(includeInactive: true).Exists(out var label))
            LocaleHelper.Localize(label, _localeKey);
        Refresh();
    }

    protected override void OnDestroy()
    {
        _instances.Remove(this);
        _handler?.Expire();
    }

    private void Cull(bool isCulling)
    {
        IsCulling = isCulling;
        Refresh();
    }

    private void Refresh()
    {
        var isShown = !IsCulling && !IsHidden;
        foreach (var model in Object.GetAllInChildren<Model>(includeInactive: true))
            model.Enabled = isShown;
        _nameText.SetActive(isShown);
        if (!isShown)
        {
            _handler?.Stop();
            return;
        }
        // Made when he is first shown and used again after that; with ID 0 it stays null, and Play
        // and Stop are passed over.
        if (_speechBubbleGroupID > 0)
            _handler ??= SpeechBubbleManager.CreateSmartHandler(_speechBubbleGroupID, _speechBubbleTf);
        _handler?.Play();
    }
}
