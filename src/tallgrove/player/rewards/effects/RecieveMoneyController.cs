using System.Numerics;

namespace Tallgrove.Player;

/// <summary>Icons fly in arcs to where they count, one after another. They wait for the next flight when the page closes.</summary>
public sealed class RecieveMoneyController : BehaviourBase
{
    private const int MOST_ICONS = 10;
    private const float INTERVAL = 0.05f;
    private const float SPREAD_STEP = 10;

    [Set]
    private Image _refObject = null!;

    [Set]
    private RectTransform _target = null!;

    private readonly List<BezierMoveControl> _icons = [];

    /// <param name="from">In the interface's space.</param>
    public void Init(int count, Vector2 from)
    {
        while (_icons.Count < Math.Min(count, MOST_ICONS))
            _icons.Add(new BezierMoveControl(Templates.Copy(_refObject, Object)));
        for (var i = 0; i < Math.Min(count, _icons.Count); i++)
            _icons[i].Start(from, _target.Centre, i * SPREAD_STEP, i * INTERVAL);
    }

    protected override void OnUpdate()
    {
        foreach (var icon in _icons)
            icon.Update(Time.UnscaledDelta);
    }

    protected override void OnDisable()
    {
        foreach (var icon in _icons)
            icon.End();
    }
}

/// <summary>One of them: it appears somewhere around the start, rests a moment, and leaves in an arc.</summary>
public sealed class BezierMoveControl(Image icon)
{
    private const float STAY_DURATION = 0.2f;
    private const float DURATION = 1;
    private const float MOST_BULGE = 100;
    private const float FIRST_POINT = 0.1f;
    private const float SECOND_POINT = 0.2f;

    private Vector2 _from;
    private Vector2 _first;
    private Vector2 _second;
    private Vector2 _to;
    private float _time;

    /// <param name="spread">How far off the start it may appear. The arc bows to that side.</param>
    public void Start(Vector2 from, Vector2 to, float spread, float delay)
    {
        var offset = new Vector2(Dice.Range(-spread, spread), Dice.Range(-spread, spread));
        (_from, _to, _time) = (from + offset, to, -delay - STAY_DURATION);
        var way = _to - _from;
        var side = way == Vector2.Zero ? Vector2.Zero : new Vector2(-way.Y, way.X) / way.Length() * Dice.Range(0, MOST_BULGE);
        if (way.X * offset.Y - way.Y * offset.X < 0)
            side = -side;
        (_first, _second) = (_from + way * FIRST_POINT + side, _from + way * SECOND_POINT + side);
        icon.Object.Rect!.Position = _from;
    }

    public void Update(float seconds)
    {
        if (_time >= DURATION || !icon.Exists())
            return;
        _time += seconds;
        icon.Object.SetActive(_time is > -STAY_DURATION and < DURATION);
        var t = EaseUtil.QuadOut(Math.Clamp(_time / DURATION, 0, 1));
        icon.Object.Rect!.Position = VectorExtensions
            .CalcBezier(new Vector3(_from, 0), new Vector3(_first, 0), new Vector3(_second, 0), new Vector3(_to, 0), t)
            .AsVector2();
    }

    public void End()
    {
        _time = DURATION;
        icon.Alive()?.Object.SetActive(false);
    }
}
