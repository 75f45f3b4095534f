/*
 * Shows the finds of a chapter in their slots and plays what happens when one arrives or the set
 * is full. Init sets the slots from the saved state without any animation, while Co_ActivateItem
 * lights a single slot with one. Co_CompleteItems goes on only if all slots are lit: it runs the
 * look that a subclass may supply through _Co_CompleteItems, and then waits for the listeners of
 * OnCompleteItem. ChapterItemManager calls these in that order.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>One find in its slot. It is seen once the player has it.</summary>
public sealed class ChapterItem : BehaviourBase
{
    private static readonly int ANIM_HASH = Animator.Hash("Activate");

    [Set]
    private Animator? _anim = null;

    public bool IsActivated { get; private set; }

    public void Init(bool isActivated)
    {
        IsActivated = isActivated;
        Object.SetActive(isActivated);
    }

    public void Activate()
    {
        // Switches the object on first, so that the animator is active when its trigger comes.
        Init(true);
        _anim.Alive()?.SetTrigger(ANIM_HASH);
        AudioHelper.PlaySFX(SoundData.Add_Runestone);
    }
}

/// <summary>Where the finds of a chapter come together.</summary>
public class ChapterItemPlace : BuildingModel
{
    [Set]
    private int _chapter = 1;

    [Set]
    private int _zone = 1;

    [Set]
    private EChapterItemType _chapterItemType = EChapterItemType.Undefined;

    [Set]
    private float _delay = 0.5f;

    [Set]
    private float _holdingTime = 1;

    [Set]
    private float _holdingTimeWhenComplete = 1;

    [Set]
    private List<ChapterItem> _chapterItems = [];

    [Set]
    private SceneObject? _camTf = null;

    /// <summary>A chapter has all of its finds. Each listener calls back when it has shown what that opens.</summary>
    public static event Action<int, Action>? OnCompleteItem;

    static ChapterItemPlace() => Restart.Register(static () => OnCompleteItem = null);

    public int Zone => _zone;
    public EChapterItemType ChapterItemType => _chapterItemType;
    public SceneObject? CamTf => _camTf.Alive();
    /// <summary>
    /// Reads the slots and not the saved data, so it is only right after Init or Activate has set
    /// them. TrueForAll is true for an empty list: a place without slots counts as complete.
    /// </summary>
    public bool CompleteItems => _chapterItems.TrueForAll(static item => item.IsActivated);

    protected virtual IEnumerator _Co_CompleteItems()
    {
        yield return null;
    }

    public void Init()
    {
        // The position in the list is the item's index in the static data, so changing the order
        // of _chapterItems changes which find a slot stands for.
        for (var i = 0; i < _chapterItems.Count; i++)
            _chapterItems[i].Init(ChapterItemManager.IsActivated(_chapterItemType, i));
    }

    public IEnumerator Co_ActivateItem(int index)
    {
        yield return CoroutineUtil.WaitForSeconds(_delay);
        // With eight slots, 0 to 7 are valid. Any other index lights nothing, but both waits still
        // run.
        if (index >= 0 && index < _chapterItems.Count)
            _chapterItems[index].Activate();
        yield return CoroutineUtil.WaitForSeconds(_holdingTime);
    }

    public IEnumerator Co_CompleteItems()
    {
        if (!CompleteItems)
            yield break;
        AudioHelper.PlaySFX(SoundData.Complete_Runestones);
        yield return _Co_CompleteItems();
        yield return CoroutineUtil.WaitForSeconds(_holdingTimeWhenComplete);
        // The listeners take turns. Each gets a waiter of its own, and the next one starts when
        // that is signalled or its wait of LONGEST_UNLOCK is over, so a listener that does not
        // call back cannot block the rest for good.
        foreach (var listener in Delegate.EnumerateInvocationList(OnCompleteItem))
        {
            var waiter = new CoroutineWaiter();
            Guard.TellAll(listener, _chapter, waiter.Signal);
            yield return waiter.Wait(Rock.LONGEST_UNLOCK);
        }
    }
}

public sealed class EssencePlace : ChapterItemPlace;

/// <summary>Eight runes around a stone that wakes up when all are there.</summary>
public sealed class RunestonePlace : ChapterItemPlace
{
    [Set]
    private SceneObject? _completeAnim = null;

    [Set]
    private SceneObject? _hideTf = null;

    /// <summary>
    /// Swaps one object for the other and yields just once. The time to look at the result comes
    /// from _holdingTimeWhenComplete in the base class. Either object may be missing and is then
    /// skipped.
    /// </summary>
    protected override IEnumerator _Co_CompleteItems()
    {
        _hideTf.Alive()?.SetActive(false);
        _completeAnim.Alive()?.SetActive(true);
        yield return null;
    }
}
