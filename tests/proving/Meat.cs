/*
 * Throws pieces of meat that lie for a while, then fly to the hero and are counted by his Take. A
 * collected piece is switched off and pushed on a static stack, from which Scatter draws before it
 * loads and copies a new one.
 */
using System.Numerics;

namespace Tallgrove.Proving;

/// <summary>Is thrown, lands, and flies to the hero after a while. Used again and again.</summary>
public sealed class Meat : SceneComponent
{
    private static readonly Stack<Meat> s_free = new();

    private LooseBody _body = null!;
    private Hero? _hero;
    private double _leavesAt;

    [Set]
    private Particles? _land;

    static Meat() => Restart.Register(s_free.Clear);

    public static void Scatter(Vector3 from, int count)
    {
        for (var i = 0; i < count; i++)
        {
            var meat = s_free.TryPop(out var old) ? old : Assets.Load<SceneObject>("Proving/Meat")!.Copy().Get<Meat>()!;
            meat.Object.Position = from;
            meat.Object.SetActive(true);
            meat._body.Throw(new Vector3(Dice.Range(-3f, 3), Dice.Range(5f, 8), Dice.Range(-3f, 3)));
            // Set on each throw, as a reused piece still holds the time of its last flight.
            meat._leavesAt = Time.Now + 2 + Dice.Share;
        }
    }

    protected override void OnCreate()
    {
        _body = Get<LooseBody>()!;
        _body.Landed += (_, _) => _land.Alive()?.Play();
        _hero = SceneObject.Find<Hero>();
    }

    protected override void OnUpdate()
    {
        if (Time.Now < _leavesAt || !_hero.Exists())
            return;
        // From here the piece is moved by hand, so the body's own motion has to end.
        _body.Stop();
        // Aims 2 above the hero's position, not at his feet. The length tested below is the one
        // before this frame's move.
        var way = _hero.Object.Position + new Vector3(0, 2, 0) - Object.Position;
        Object.Position += way * (1 - MathF.Exp(-9 * Time.Delta));
        if (way.Length() > .8f)
            return;
        _hero.Take();
        Object.SetActive(false);
        // Only a piece that has been counted and switched off gets here, so Scatter never takes
        // one still in flight.
        s_free.Push(this);
    }
}
