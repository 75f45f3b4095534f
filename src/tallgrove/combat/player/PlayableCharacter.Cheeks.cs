namespace Tallgrove.Combat;

/// <summary>The meat that is carried is in the cheeks, and one sees it.</summary>
public sealed partial class PlayableCharacter
{
    private const float FULL_CHEEKS = 2.1f;
    private const float SWELLING = 9;
    private const float GULP = 0.35f;
    private const string CHEEK_LEFT = "cheekL";
    private const string CHEEK_RIGHT = "cheekR";

    private float _cheeks = 1;
    private float _cheeksGoal = 1;
    private float _gulp;

    private void AimCheeks()
    {
        var goal = 1 + (FULL_CHEEKS - 1) * MathF.Sqrt(UserManager.CheekFullness);
        if (goal > _cheeksGoal)
            _gulp = GULP;
        (_cheeksGoal, _cheeks) = (goal, _cheeks == goal ? goal - 0.01f : _cheeks); // a new body has to be told too
    }

    /// <summary>A little too far at each bite that comes in, and back.</summary>
    private void SwellCheeks()
    {
        if (_cheeks == _cheeksGoal && _gulp == 0 || (_raptorModel.Alive()?.SkinRenderer).Alive()?.Pose is not { } pose)
            return;
        _gulp = _gulp < 0.01f ? 0 : _gulp * MathF.Exp(-SWELLING * Time.Delta);
        _cheeks =
            MathF.Abs(_cheeksGoal - _cheeks) < 0.005f
                ? _cheeksGoal
                : float.Lerp(_cheeks, _cheeksGoal, 1 - MathF.Exp(-SWELLING * Time.Delta));
        pose.Grow(CHEEK_LEFT, _cheeks + _gulp);
        pose.Grow(CHEEK_RIGHT, _cheeks + _gulp);
    }
}
