/*
 * Maps link IDs to actions and runs the one whose link is clicked. It relies on a label on the
 * same object: OnCreate lets that label be hit, and OnClick asks it which link lies under the
 * pointer.
 */
namespace Tallgrove.UI;

/// <summary>Runs what belongs to the links in the label beside it.</summary>
public sealed class LinkTriggerReceiver : BehaviourBase, IClickable
{
    private readonly Dictionary<string, Action<string>?> _linkActionsByID = [];

    /// <summary>
    /// One action for an ID: registering again replaces the former. A null is kept as an entry, so
    /// its click does nothing and is not logged.
    /// </summary>
    public void RegisterLinkAction(string linkID, Action<string>? action) => _linkActionsByID[linkID] = action;

    public void UnregisterLinkAction(string linkID) => _linkActionsByID.Remove(linkID);

    public void ClearAllLinkActions() => _linkActionsByID.Clear();

    protected override void OnCreate()
    {
        if (Get<Label>().Exists(out var label))
            label.IsHit = true;
        else
            Log.Error($"{this}: there is no label beside it");
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (Get<Label>()?.LinkAt(pointer.Position) is not { Length: > 0 } id)
            return;
        if (_linkActionsByID.TryGetValue(id, out var action))
            action?.Invoke(id);
        else
            Log.Info($"[LinkTriggerReceiver] 링크 클릭됨: {id} (등록된 액션 없음)");
    }
}
