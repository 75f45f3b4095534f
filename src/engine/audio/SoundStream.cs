/*
 * Fills a ring of samples on the thread pool, from which Read hands out floats. Both sides count
 * samples from the start, and only the index into the ring wraps. Just the work item advances
 * _written and just Read moves _read; each looks at the other's count to know how far it may go.
 * Read queues the work item when samples run low.
 */
namespace Corvane.Engine;

/// <summary>Reads a long sound a few seconds ahead of the mixer, which asks for it from front to back.</summary>
internal sealed class SoundStream : IThreadPoolWorkItem
{
    private const int Size = 1 << 18; // samples: almost three seconds
    private const int Piece = Size / 8;

    private readonly Sound _sound;
    private readonly bool _loops;
    private readonly short[] _ring = new short[Size];
    private SoundReader? _reader;

    // samples since the start
    private long _written;
    private long _read;
    private int _isFilling;
    private volatile bool _isOver;

    public SoundStream(Sound sound, bool loops)
    {
        (_sound, _loops) = (sound, loops);
        FillLater();
    }

    /// <summary>False when it is not there yet.</summary>
    public bool Read(long from, Span<float> pairs)
    {
        // _isOver is taken before _written: once it is true, _written is final. The other way
        // round, the last samples could be missed and silence played for them.
        var (start, isOver) = (from * 2, _isOver);
        var there = (int)Math.Min(pairs.Length, Volatile.Read(ref _written) - start);
        if (there < pairs.Length && !isOver)
        {
            FillLater();
            return false;
        }
        for (var i = 0; i < there; i++)
            pairs[i] = _ring[(start + i) % Size] * (1f / short.MaxValue);
        pairs[Math.Max(0, there)..].Clear();
        Volatile.Write(ref _read, start);
        if (!isOver && _written - start < Size / 2)
            FillLater();
        return true;
    }

    private void FillLater()
    {
        if (Interlocked.Exchange(ref _isFilling, 1) == 0)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    void IThreadPoolWorkItem.Execute()
    {
        try
        {
            // A piece must overwrite nothing from _read on: with _read at 0 and full pieces, the
            // loop stops at _written = 262144.
            while (!_isOver && _written + Piece <= Volatile.Read(ref _read) + Size)
                Fill();
        }
        catch (Exception error)
        {
            Log.Error(_sound.Path, error);
            _isOver = true;
        }
        Volatile.Write(ref _isFilling, 0);
    }

    private void Fill()
    {
        _reader ??= _sound.Open();
        var at = (int)(_written % Size);
        var count = _reader.Read(_ring.AsSpan(at, Math.Min(Piece, Size - at))) * 2;
        Volatile.Write(ref _written, _written + count);
        if (count > 0)
            return;
        _reader.Dispose();
        _reader = null; // a new one begins exactly at the start
        // A looping sound without samples ends too, or Execute would reopen it forever.
        _isOver = !_loops || _written == 0;
    }
}
