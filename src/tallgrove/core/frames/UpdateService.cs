/*
 * Moves enumerators on by one MoveNext per frame. AddJob lists what outlives its first step, and
 * the frame caller then runs Step over the list. RemoveJob only blanks an entry, so places stay
 * valid while jobs add or remove others; Step closes the gaps at its end. Key 0 marks a blank, and
 * real keys start at 1.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>Steps jobs once a frame, whatever they yield.</summary>
public static class UpdateService
{
    private readonly record struct Job(int Key, IEnumerator Steps, Action<int>? Done);

    private static readonly List<Job> jobs = Restart.Emptied(new List<Job>());
    private static FrameCaller? s_caller;
    private static int s_lastKey;

    static UpdateService() => Restart.Register(() => (s_caller, s_lastKey) = (null, 0));

    /// <summary>The first step is made at once; a job that ends with it is never listed. One that runs already keeps its key.</summary>
    public static int AddJob(IEnumerator job, Action<int>? callback = null)
    {
        if (job is null)
            throw new ArgumentNullException(nameof(job), "UpdateService : job is null");
        foreach (var known in jobs)
            if (ReferenceEquals(known.Steps, job))
                return known.Key;
        // Taken before the first step, so a job added from within that step gets a different key:
        // 1 outside, 2 inside.
        var key = ++s_lastKey;
        if (job.MoveNext())
        {
            if (!s_caller.Exists())
                s_caller = FrameCaller.Create(nameof(UpdateService), Step);
            jobs.Add(new Job(key, job, callback));
        }
        else
            callback?.Invoke(key);
        return key;
    }

    public static bool ContainsJob(int key) => Find(key) >= 0;

    /// <summary>Its callback does not run.</summary>
    public static bool RemoveJob(int key)
    {
        var place = Find(key);
        if (place >= 0)
            jobs[place] = default; // closed up after the frame's steps
        return place >= 0;
    }

    /// <summary>
    /// Key 0 finds nothing, or blanked entries would pass for jobs.
    /// </summary>
    private static int Find(int key)
    {
        for (var i = jobs.Count - 1; i >= 0 && key != 0; i--)
            if (jobs[i].Key == key)
                return i;
        return -1;
    }

    private static void Step()
    {
        // Jobs added during this loop lie beyond the count and wait for the next frame, having
        // made a step already.
        var count = jobs.Count;
        for (var i = 0; i < count; i++)
        {
            var job = jobs[i];
            if (job.Key == 0)
                continue;
            try
            {
                if (job.Steps.MoveNext())
                    continue;
                RemoveJob(job.Key);
                job.Done?.Invoke(job.Key);
            }
            catch (Exception error)
            {
                // A throwing step or callback ends its own job alone; the loop goes on.
                Log.Error("A job ended", error);
                RemoveJob(job.Key);
            }
        }
        jobs.RemoveAll(static job => job.Key == 0);
    }
}
