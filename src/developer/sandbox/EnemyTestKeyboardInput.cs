/*
 * Turns held keys into the joypad's move calls: Tick begins control once on the first press,
 * updates the angle while keys are held, and StopControl ends it once on letting go.
 */
namespace Tallgrove.Developer;

/// <summary>Steers the player by arrows or WASD.</summary>
public sealed class EnemyTestKeyboardInput
{
    private IJoypadInputContext? _context;
    private bool _isControlling;

    public void Init(IJoypadInputContext context) => _context = context;

    public void Tick()
    {
        if (_context is not { IsValid: true } context)
            return;
        // Opposite keys cancel out to 0.
        var (right, up) = (Axis(Key.D, Key.Right) - Axis(Key.A, Key.Left), Axis(Key.W, Key.Up) - Axis(Key.S, Key.Down));
        // Typing in a focused field must not steer the player.
        if (right == 0 && up == 0 || InputField.Focused.Exists())
        {
            StopControl();
            return;
        }
        if (!_isControlling)
        {
            _isControlling = true;
            context.BeginControl();
        }
        // The angle is measured from up towards right: W gives 0, D gives π/2, both together π/4.
        context.UpdateMoveFactor(MathF.Atan2(right, up));
    }

    public void StopControl()
    {
        if (!_isControlling)
            return;
        _isControlling = false;
        _context?.EndControl();
        _context?.FinishMoveFactor();
    }

    public void Release()
    {
        StopControl();
        _context?.Release();
        _context = null;
    }

    private static int Axis(Key letter, Key arrow) => Input.IsDown(letter) || Input.IsDown(arrow) ? 1 : 0;
}
