namespace Tallgrove.Game;

/// <summary>What the joystick steers, whatever it is.</summary>
public interface IJoypadInputContext
{
    bool IsValid { get; }
    void Release();
    void BeginControl();
    void EndControl();

    /// <summary>In each frame while the stick is held.</summary>
    /// <param name="radian">From up on the screen towards the right.</param>
    void UpdateMoveFactor(float radian);
    void FinishMoveFactor();
}
