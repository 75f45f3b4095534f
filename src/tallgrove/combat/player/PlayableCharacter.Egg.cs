namespace Tallgrove.Combat;

public sealed partial class PlayableCharacter
{
    private Egg? _egg;
    private EggHatcher? _eggHatcher;

    /// <summary>An egg is in its arms: it does not bite until that is home.</summary>
    public bool IsCarry => _egg.Exists();

    /// <summary>The nearest house: with an egg, of those that have room for it.</summary>
    public SceneObject? Home => EggHatcherManager.FindNearestHome(Object.Position, forEgg: IsCarry);

    /// <summary>False when there is no free place for it, or the player has no hands free.</summary>
    public bool TryCarryEgg(Egg egg)
    {
        if (!InteractionHelper.CanInteract() || !FindEggHatcherHelper.FindAvailableHatcher().Exists(out _eggHatcher))
            return false;
        _egg = egg;
        egg.Push(_raptorModel.Exists() ? _raptorModel.EggTransform : Object, false, HoldEgg);
        _eggHatcher.SetOccupied(true);
        NestManager.SaveCarried(egg.ID);
        return true;
    }

    /// <summary>Gives it out of its arms.</summary>
    public Egg? PullEgg()
    {
        var egg = _egg.Alive();
        if (egg.Exists())
            NestManager.SaveCarried(-1);
        ReleaseCarriedEgg();
        SetAnimation(AnimData.CreateBool(EAnimType.IsCarry, false));
        return egg;
    }

    private void HoldEgg()
    {
        if (!_isInitialize || !_raptorModel.Exists() || !_egg.Exists())
            return;
        _raptorModel.SetEggTransform(_egg.Object);
        SetAnimation(AnimData.CreateBool(EAnimType.IsCarry, true));
    }

    private void ReleaseCarriedEgg()
    {
        if (_egg.Exists())
        {
            _egg.StopPush();
            _egg.Object.SetParent(null);
            _eggHatcher.Alive()?.SetOccupied(false);
        }
        (_egg, _eggHatcher) = (null, null);
    }
}
