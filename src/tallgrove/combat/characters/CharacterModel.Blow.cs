using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What makes a blow felt: both stand still for a blink, and whoever was hit rocks on its feet like a toy. It is only seen: the blows of both go on.</summary>
public partial class CharacterModel
{
    private const float BLOW_HOLD_TIME = 0.07f, ROCK_TIME = 0.45f, ROCK_ANGLE = 0.42f, ROCK_HEIGHT = 2.4f, ROCK_FADE = 7, ROCK_SPEED = 19, BEFORE_HEAD = 2;
    private const double BETWEEN_HOLDS = 0.3; // many in a row would only stutter

    private Vector3 _rockAxis;
    private float _rockAngle;
    private double _canBeHeldAt;

    /// <summary>Since the last blow; below 0: there is none to be seen.</summary>
    private float BlowTime
    {
        get;
        set
        {
            field = value;
            _anim.Alive()?.HoldsPose = IsHeld;
        }
    } = -1;

    private bool IsHeld => BlowTime is >= 0 and < BLOW_HOLD_TIME;

    /// <param name="from">Where the blow came from.</param>
    internal void TakeBlow(Vector3 from)
    {
        var way = Vector3.Transform(Object.Position - from, Quaternion.Inverse(Object.Parent.Alive()?.Rotation ?? Quaternion.Identity)) with { Y = 0 };
        _rockAxis = Vector3.Cross(Vector3.UnitY, way.Normalised());
        _rockAngle = ROCK_ANGLE * MathF.Min(ROCK_HEIGHT / MathF.Max(SkinRenderer.Alive()?.Height ?? 0, 1), 1);
        StrikeBlow();
    }

    internal void StrikeBlow()
    {
        if (IsHeld)
            return;
        var canBeHeld = Time.Now >= _canBeHeldAt;
        BlowTime = canBeHeld ? 0 : BLOW_HOLD_TIME;
        if (canBeHeld)
            _canBeHeldAt = Time.Now + BETWEEN_HOLDS;
    }

    private void GoOnWithBlow()
    {
        BlowTime += Time.Delta;
        if (_rockAngle != 0)
            Object.LocalRotation = Quaternion.CreateFromAxisAngle(_rockAxis, _rockAngle * GetRock(BlowTime - BLOW_HOLD_TIME));
        if (BlowTime >= BLOW_HOLD_TIME + ROCK_TIME)
            ForgetBlow();
    }

    /// <summary>Thrown back at once, and swinging out.</summary>
    private static float GetRock(float time) => time <= 0 ? 1 : MathF.Exp(-ROCK_FADE * time) * MathF.Cos(ROCK_SPEED * time) * (1 - time / ROCK_TIME);

    protected void ForgetBlow()
    {
        if (_rockAngle != 0)
            Object.LocalRotation = Quaternion.Identity;
        (BlowTime, _rockAngle) = (-1, 0);
    }

    private static Vector3 FindContact(Vector3 mouth, Vector3 victim)
    {
        var contact = (mouth + victim) / 2;
        return Camera.Main.Exists(out var eye) ? contact + (eye.Object.Position - contact).Normalised() * BEFORE_HEAD : contact;
    }
}
