using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What makes a blow felt: both stand still for a blink, and whoever was hit rocks on its feet like a toy.</summary>
public partial class CharacterModel
{
    private const float BLOW_HOLD_TIME = 0.07f, ROCK_TIME = 0.45f, ROCK_ANGLE = 0.42f, ROCK_HEIGHT = 2.4f, ROCK_FADE = 7, ROCK_SPEED = 19, BEFORE_HEAD = 2;

    /// <summary>Seconds that a blow costs those who take part. Whatever else a long frame holds them is made up for.</summary>
    private const float STRIKERS_LOSS = 0.017f, VICTIMS_LOSS = 0.085f;

    /// <summary>Of many bites in a row only some hold a victim: its own blows wait as long as its clip does.</summary>
    private const double BETWEEN_HOLDS = 0.6;

    private Vector3 _rockAxis;
    private float _rockAngle, _blowTime = -1;
    private bool _isHeld, _isStriker;
    private double _canBeHeldAt;

    /// <param name="from">Where the blow came from.</param>
    internal void TakeBlow(Vector3 from)
    {
        var way = Vector3.Transform(Object.Position - from, Quaternion.Inverse(Object.Parent.Alive()?.Rotation ?? Quaternion.Identity)) with { Y = 0 };
        _rockAxis = Vector3.Cross(Vector3.UnitY, way.Normalised());
        _rockAngle = ROCK_ANGLE * MathF.Min(ROCK_HEIGHT / MathF.Max(SkinRenderer.Alive()?.Height ?? 0, 1), 1);
        if (Time.Now >= _canBeHeldAt)
        {
            _canBeHeldAt = Time.Now + BETWEEN_HOLDS;
            HoldForBlow(isStriker: false);
        }
        else if (!_isHeld)
            _blowTime = BLOW_HOLD_TIME; // it only rocks
    }

    internal void StrikeBlow() => HoldForBlow(isStriker: true);

    private void HoldForBlow(bool isStriker)
    {
        (_isHeld, _isStriker, _blowTime) = (true, isStriker, 0);
        SwitchAnimator();
    }

    /// <summary>Each frame, before its owner acts: what is made up for belongs to the clip that was held.</summary>
    internal void GoOnWithBlow()
    {
        if (_blowTime < 0)
            return;
        _blowTime += Time.Delta;
        if (_isHeld && _blowTime >= BLOW_HOLD_TIME)
        {
            _isHeld = false;
            SwitchAnimator();
            if (_blowTime - (_isStriker ? STRIKERS_LOSS : VICTIMS_LOSS) is > 0 and var missed && !_isCulled)
                _anim.Alive()?.Apply(missed);
        }
        if (_rockAngle != 0)
            Object.LocalRotation = Quaternion.CreateFromAxisAngle(_rockAxis, _rockAngle * GetRock(_blowTime - BLOW_HOLD_TIME));
        if (_blowTime >= BLOW_HOLD_TIME + ROCK_TIME)
            ForgetBlow();
    }

    /// <summary>Thrown back at once, and swinging out.</summary>
    private static float GetRock(float time) => time <= 0 ? 1 : MathF.Exp(-ROCK_FADE * time) * MathF.Cos(ROCK_SPEED * time) * (1 - time / ROCK_TIME);

    protected void ForgetBlow()
    {
        if (_rockAngle != 0)
            Object.LocalRotation = Quaternion.Identity;
        (_isHeld, _blowTime, _rockAngle) = (false, -1, 0);
    }

    private static Vector3 FindContact(Vector3 mouth, Vector3 victim)
    {
        var contact = (mouth + victim) / 2;
        return Camera.Main.Exists(out var eye) ? contact + (eye.Object.Position - contact).Normalised() * BEFORE_HEAD : contact;
    }
}
