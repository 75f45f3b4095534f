/*
 * Runs a timer for each box that does not stay for good and calls back when its time is up.
 * Entries are kept by box ID from StartBoxLifeCycle_Field until RemoveDict or Release, and
 * _isPause is shared by them all.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>How long boxes stay. The time of one stands still while the player deals with it.</summary>
public static class TreasureBoxLifeCycleManager
{
    public const int FOREVER = -1;

    /// <summary>
    /// Held by both the dictionary and the running routine, so a flag set by PauseTime reaches the
    /// routine in a later frame.
    /// </summary>
    private sealed class TreasureBoxLifeCycle
    {
        public bool TimePause { get; set; }
        public Routine? Routine { get; set; }
    }

    private static readonly Dictionary<int, TreasureBoxLifeCycle> _lifeCycleDict = Restart.Emptied(
        new Dictionary<int, TreasureBoxLifeCycle>()
    );
    private static bool _isPause;

    static TreasureBoxLifeCycleManager() => Restart.Register(static () => _isPause = false);

    /// <param name="aliveTime">Whole seconds of play.</param>
    public static void StartBoxLifeCycle_Field(int id, int aliveTime, Action onRemoveBox)
    {
        var cycle = new TreasureBoxLifeCycle();
        // A box that stays for good gets an entry but no routine. An ID that is already there
        // keeps its first timer, and the second callback is dropped.
        if (_lifeCycleDict.TryAdd(id, cycle) && aliveTime != FOREVER)
            cycle.Routine = Application.StartRoutine(Co_CheckTimer(cycle, aliveTime, onRemoveBox));
    }

    /// <summary>One box at a time: whoever asks while another one waits is not heard.</summary>
    public static void PauseTime(int boxId, bool timePause)
    {
        if (timePause && _isPause)
            return;
        _isPause = timePause;
        if (_lifeCycleDict.TryGetValue(boxId, out var cycle))
            cycle.TimePause = timePause;
    }

    public static void RemoveDict(int id)
    {
        if (_lifeCycleDict.Remove(id, out var cycle))
            cycle.Routine?.Stop();
        _isPause = false;
    }

    public static void Release()
    {
        foreach (var cycle in _lifeCycleDict.Values)
            cycle.Routine?.Stop();
        _lifeCycleDict.Clear();
        _isPause = false;
    }

    private static IEnumerator Co_CheckTimer(TreasureBoxLifeCycle cycle, int targetTime, Action onTimerDone)
    {
        for (var second = 0; second < targetTime; second++)
        {
            // A pause at 0.4 seconds that lasts 5 ends this second at once on resuming, but the
            // seconds after it still count in full.
            for (var end = Time.Now + 1; Time.Now < end || cycle.TimePause; )
                yield return null;
        }
        onTimerDone();
    }
}
