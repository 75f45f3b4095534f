namespace Corvane.Engine;

/// <summary>
/// Many small pieces of work that this frame needs. Threads that are idle help; unlike <see cref="Parallel"/> it waits for
/// none that is busy, and in the background there is often work for half a second.
/// </summary>
internal sealed class SharedWork
{
    private readonly int _count;
    private readonly Action<int> _do;
    private int _next;
    private int _left;

    private SharedWork(int count, Action<int> piece) => (_count, _left, _do) = (count, count, piece);

    public static void Do(int count, Action<int> piece)
    {
        var work = new SharedWork(count, piece);
        for (var helpers = Math.Min(count, Environment.ProcessorCount) - 1; helpers > 0; helpers--)
            ThreadPool.UnsafeQueueUserWorkItem(static work => work.Help(), work, preferLocal: false);
        work.Help();
        SpinWait.SpinUntil(() => Volatile.Read(ref work._left) == 0); // what others have begun
    }

    private void Help()
    {
        for (int i; (i = Interlocked.Increment(ref _next) - 1) < _count; Interlocked.Decrement(ref _left))
            try
            {
                _do(i);
            }
            catch (Exception error)
            {
                Log.Error("A piece of shared work", error);
            }
    }
}
