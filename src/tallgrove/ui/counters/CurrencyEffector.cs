/*
 * Runs a burst of icons in two phases: they spread from one point to random places around it, then
 * fly into another point and are parked for reuse. Play takes free icons through Calc_PlayInfos,
 * which copies more when the pool runs short, and hands them to Co_Play, which moves them frame by
 * frame. Several plays may run at once; they share the icon list and the index where the next
 * search starts. HideAllParticle, which also runs on disabling, stops the routines without calling
 * their callbacks, so a waiting caller has to watch Hidings.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>One icon that flies.</summary>
public sealed class CurrencyParticle : BehaviourBase
{
    [Set]
    private Image _icon = null!;

    /// <summary>
    /// The active flag doubles as the pool's mark: Use takes an icon, Park gives it back.
    /// </summary>
    public bool IsUsed => Object.ActiveSelf;
    public Vector2 AnchoredPosition
    {
        get => Object.Rect!.AnchoredPosition;
        set => Object.Rect!.AnchoredPosition = value;
    }
    public float LocalScale
    {
        set => Object.LocalScale = new Vector3(value, value, 1);
    }

    /// <param name="sprite">None: it keeps its picture and size.</param>
    public void Use(Sprite? sprite, Vector2 size)
    {
        // A reused icon without a new sprite still wears the picture of its last flight.
        if (sprite is not null)
            (_icon.Sprite, Object.Rect!.SizeDelta) = (sprite, size);
        Object.SetActive(true);
    }

    public void Park() => Object.SetActive(false);
}

/// <summary>Icons burst out around one point and then fly into another. Icons are made when they are first needed.</summary>
public sealed partial class CurrencyEffector : BehaviourBase
{
    /// <summary>
    /// In radians: 18 to 40.5 degrees between neighbours, so about twelve icons go once round.
    /// </summary>
    private const float LEAST_TURN = 0.31415927f;
    private const float MOST_TURN = 0.70685834f;

    /// <summary>The icons set off: after so many seconds the first lands, and the last.</summary>
    public delegate void OnPlayAbsorb(float minAbsorbTime, float maxAbsorbTime);

    /// <summary>
    /// One icon's flight. Calc_PlayInfos fills it except for AbsorbTimeLength, which Co_Play works
    /// out after the spread, and HasLanded, which Fly sets.
    /// </summary>
    private struct SpreadInfo
    {
        public CurrencyParticle Partial;
        public Vector2 SpreadEndPoint;
        public float SpreadTimeLength;
        public float AbsorbDist;
        public float AbsorbTimeLength;
        public bool HasLanded;
    }

    [Set]
    private int _particleCount;

    [Set]
    private bool _autoGenerate = true;

    [Set]
    private int _autoGenerateCount = 10;

    /// <summary>
    /// Caps what Calc_PlayInfos adds, counting the icons already in the list; the first batch from
    /// Init is not held to it.
    /// </summary>
    [Set]
    private int _autoGenerateMaxCount = 300;

    [Set]
    private CurrencyParticle? _particleOrigin;

    [Set]
    private float _spread_MinDistance = 30;

    [Set]
    private float _spread_MaxDistance = 130;

    [Set]
    private float _spread_MinTimeLength = 0.2f;

    [Set]
    private float _spread_MaxTimeLength = 0.45f;

    [Set]
    private float _spread_StartScale = 0.7f;

    [Set]
    private float _spread_EndScale = 0.7f;

    [Set]
    private float _spread_FinishWaitTime;

    [Set]
    private Curve _spread_MoveCurve = new(new(0, 0, 2, 2), new(1, 1));

    [Set]
    private Curve _spread_ScaleCurve = new(new(0, 0), new(1, 1));

    [Set]
    private RectTransform? _spread_CenterPoint;

    [Set]
    private float _absorb_MinTimeLength = 0.3f;

    [Set]
    private float _absorb_MaxTimeLength = 0.7f;

    [Set]
    private float _absorb_EndScale = 1;

    [Set]
    private Curve _absorb_MoveCurve = new(new(0, 0), new(1, 1, 2, 2));

    [Set]
    private Curve _absorb_ScaleCurve = new(new(0, 0), new(1, 1));

    [Set]
    private RectTransform? _absorb_CenterPoint;

    private readonly List<CurrencyParticle> _particleList = [];
    private int _lastUsedPartialIndex;
    private bool _isInited;

    /// <summary>An icon has landed.</summary>
    public event Action? OnAbsorbParticle;

    /// <summary>How often everything was taken away.</summary>
    public int Hidings { get; private set; }

    public int ParticleCount => _particleList.Count;
    public bool IsPlaying => _particleList.Exists(static icon => icon.IsUsed);

    /// <summary>
    /// Play calls this itself; an earlier call only brings forward the copying of the first icons.
    /// </summary>
    public void Init()
    {
        if (_isInited)
            return;
        _isInited = true;
        GeneratePartial(_particleCount);
    }

    public void Play(int count, OnPlayAbsorb? onPlayAbsorb = null, Action? onFinishAbsorb = null, SceneObject? spreadPoint = null) =>
        Play(null, default, count, onPlayAbsorb, onFinishAbsorb, spreadPoint);

    /// <summary>
    /// The times given to onPlayAbsorb count from that call, when the spread is over, and
    /// onFinishAbsorb follows the last landing. If nothing can fly, both are called before Play
    /// returns.
    /// </summary>
    public void Play(
        Sprite? iconSprite,
        Vector2 iconSize,
        int count,
        OnPlayAbsorb? onPlayAbsorb = null,
        Action? onFinishAbsorb = null,
        SceneObject? spreadPoint = null
    )
    {
        Init();
        // This moves the spread point for good: later plays without a spreadPoint start there too.
        if (spreadPoint.Exists())
            SetSpreadPoint_FromUI(spreadPoint.Position);
        var icons = count > 0 && IsActiveAndEnabled ? Calc_PlayInfos(iconSprite, iconSize, count) : [];
        if (icons.Length > 0)
        {
            StartRoutine(Co_Play(icons, onPlayAbsorb, onFinishAbsorb));
            return;
        }
        // Counter waits until it is told a landing time that is not negative, so the call must
        // come even when no icon flies.
        onPlayAbsorb?.Invoke(0, 0);
        onFinishAbsorb?.Invoke();
    }

    public void HideAllParticle()
    {
        // Counter notes this number before Play and stops waiting for onPlayAbsorb once it
        // differs.
        Hidings++;
        StopAllRoutines();
        foreach (var particle in _particleList)
            if (particle.Exists())
                particle.Park();
    }

    public void SetSpreadPoint_FromUI(Vector3 worldPosition) => Move(_spread_CenterPoint, worldPosition);

    public void SetAbsorbPoint_FromUI(Vector3 worldPosition) => Move(_absorb_CenterPoint, worldPosition);

    protected override void OnDisable() => HideAllParticle();

    private static void Move(RectTransform? point, Vector3 worldPosition)
    {
        if (point.Exists())
            point.Position = new Vector2(worldPosition.X, worldPosition.Y);
    }

    private void GeneratePartial(int count)
    {
        // Without an origin the pool cannot grow, and a Play that finds no free icon goes straight
        // to its callbacks.
        if (!_particleOrigin.Exists(out var origin))
            return;
        for (var i = 0; i < count; i++)
        {
            var particle = origin.Object.Copy(Object).Get<CurrencyParticle>()!;
            // A copy has to be parked to count as free in TakeFree.
            particle.Park();
            _particleList.Add(particle);
        }
    }

    /// <summary>Fewer than asked for when all are in the air and there may be no more.</summary>
    private SpreadInfo[] Calc_PlayInfos(Sprite? sprite, Vector2 size, int count)
    {
        var free = TakeFree(sprite, size, count);
        if (free.Count < count && _autoGenerate && _particleList.Count < _autoGenerateMaxCount)
        {
            // Rounds up to whole batches: with 25 wanted, 4 free and batches of 10, 21 are missing
            // and (21 + 9) / 10 = 3 batches make 30, cut to the room that the maximum leaves.
            var missing = _autoGenerateCount * ((count - free.Count + _autoGenerateCount - 1) / _autoGenerateCount);
            // Points at the last old icon, so the next search starts with the first new one. For
            // an empty list this is -1, and the search starts at 0.
            _lastUsedPartialIndex = _particleList.Count - 1;
            GeneratePartial(Math.Min(missing, _autoGenerateMaxCount - _particleList.Count));
            free.AddRange(TakeFree(sprite, size, count - free.Count));
        }

        var centre = Calc_Point(_spread_CenterPoint);
        var target = Calc_Point(_absorb_CenterPoint);
        var turn = Dice.Range(0f, MathF.Tau);
        var icons = new SpreadInfo[free.Count];
        for (var i = 0; i < icons.Length; i++)
        {
            turn += Dice.Range(LEAST_TURN, MOST_TURN); // they fan out
            var distance = Dice.Range(_spread_MinDistance, _spread_MaxDistance);
            var end = centre + distance * new Vector2(MathF.Cos(turn), MathF.Sin(turn));
            // The spread time follows the distance: 80 is half way between 30 and 130, so lengths
            // of 0.2 and 0.45 give 0.325 seconds.
            icons[i] = new SpreadInfo
            {
                Partial = free[i],
                SpreadEndPoint = end,
                SpreadTimeLength = float.Lerp(
                    _spread_MinTimeLength,
                    _spread_MaxTimeLength,
                    ShareOf(distance, _spread_MinDistance, _spread_MaxDistance)
                ),
                AbsorbDist = Vector2.Distance(end, target),
            };
            // The icon is already active and would otherwise start where its last flight left it.
            free[i].AnchoredPosition = centre;
            free[i].LocalScale = _spread_StartScale;
        }
        return icons;
    }

    /// <summary>From the one after the last that flew.</summary>
    private List<CurrencyParticle> TakeFree(Sprite? sprite, Vector2 size, int count)
    {
        var free = new List<CurrencyParticle>(count);
        // Kept apart because the field moves inside the loop. The index wraps: with 5 icons and 3
        // as the last, the order is 4, 0, 1, 2, 3.
        var last = _lastUsedPartialIndex;
        for (var i = 1; i <= _particleList.Count && free.Count < count; i++)
        {
            _lastUsedPartialIndex = (last + i) % _particleList.Count;
            var particle = _particleList[_lastUsedPartialIndex];
            if (!particle.Exists() || particle.IsUsed)
                continue;
            // Taken on the spot, so a second search for the same play passes over it.
            particle.Use(sprite, size);
            free.Add(particle);
        }
        return free;
    }

    /// <summary>The middle of an element, counted from the middle of this one.</summary>
    private Vector2 Calc_Point(RectTransform? target)
    {
        if (target.Exists())
            return Object.Rect!.ToLocal(target.Centre) - Object.Rect.Rect.Centre;
        // Zero is the middle of this element, so that is where icons start or land when the point
        // is missing.
        Log.Warning("[CurrencyEffector - Calc_WorldToAnchoredPos] target is null!");
        return Vector2.Zero;
    }

    private IEnumerator Co_Play(SpreadInfo[] icons, OnPlayAbsorb? onPlayAbsorb, Action? onFinishAbsorb)
    {
        // Both ends are read once: moving the points later does not redirect icons that are under
        // way.
        var (centre, target) = (icons[0].Partial.AnchoredPosition, Calc_Point(_absorb_CenterPoint));
        var longest = icons.Max(static icon => icon.SpreadTimeLength);
        for (var time = 0f; time < longest; )
        {
            yield return null;
            time += Time.Delta;
            // Icons with a shorter spread rest at their end point until the longest is done, since
            // Place caps the share at 1.
            foreach (ref var icon in icons.AsSpan())
                Place(
                    icon.Partial,
                    centre,
                    icon.SpreadEndPoint,
                    _spread_StartScale,
                    _spread_EndScale,
                    time / icon.SpreadTimeLength,
                    _spread_MoveCurve,
                    _spread_ScaleCurve
                );
        }
        if (_spread_FinishWaitTime > 0)
            yield return CoroutineUtil.WaitForSeconds(_spread_FinishWaitTime);

        var (nearest, farthest) = (icons.Min(static icon => icon.AbsorbDist), icons.Max(static icon => icon.AbsorbDist));
        // By reference, so that the times are written into the array and not into copies. The
        // nearest icon gets the shortest time, the farthest the longest; a single icon gets the
        // longest, because ShareOf then gives 1.
        foreach (ref var icon in icons.AsSpan())
            icon.AbsorbTimeLength = float.Lerp(_absorb_MinTimeLength, _absorb_MaxTimeLength, ShareOf(icon.AbsorbDist, nearest, farthest));
        onPlayAbsorb?.Invoke(icons.Min(static icon => icon.AbsorbTimeLength), icons.Max(static icon => icon.AbsorbTimeLength));
        // The last pass is the first frame at or past the longest time, and there Fly lands what
        // is still in the air. This relies on the minimum length not exceeding the maximum.
        for (var time = 0f; time < _absorb_MaxTimeLength; )
        {
            yield return null;
            time += Time.Delta;
            for (var i = 0; i < icons.Length; i++)
                Fly(ref icons[i], target, time);
        }
        onFinishAbsorb?.Invoke();
    }

    private void Fly(ref SpreadInfo icon, Vector2 target, float time)
    {
        // A landed icon is back in the pool and may already fly in another play, so it must not be
        // moved here.
        if (icon.HasLanded)
            return;
        Place(
            icon.Partial,
            icon.SpreadEndPoint,
            target,
            _spread_EndScale,
            _absorb_EndScale,
            time / icon.AbsorbTimeLength,
            _absorb_MoveCurve,
            _absorb_ScaleCurve
        );
        if (time < icon.AbsorbTimeLength)
            return;
        // Marked and parked before listeners hear of it, so one that starts a play at once can
        // take this icon again.
        icon.HasLanded = true;
        icon.Partial.Park();
        Guard.TellAll(OnAbsorbParticle);
    }

    private static void Place(
        CurrencyParticle particle,
        Vector2 from,
        Vector2 to,
        float fromScale,
        float toScale,
        float share,
        Curve move,
        Curve scale
    )
    {
        // The last frame usually overshoots, as 0.72 of 0.7 seconds. The curves' results are held
        // to 0 to 1 as well, so no curve carries an icon past its ends.
        share = Math.Min(share, 1);
        particle.AnchoredPosition = Vector2.Lerp(from, to, Math.Clamp(move.At(share), 0, 1));
        particle.LocalScale = float.Lerp(fromScale, toScale, Math.Clamp(scale.At(share), 0, 1));
    }

    /// <summary>Where a value stands between two; the end when both are the same.</summary>
    private static float ShareOf(float value, float from, float to) => to > from ? Math.Clamp((value - from) / (to - from), 0, 1) : 1;
}
