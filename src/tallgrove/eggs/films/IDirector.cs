namespace Tallgrove.Eggs;

public enum EGachaDirect
{
    None = 0,
    EggHatch = 1,
    AppearAlly = 2,
}

/// <summary>One scene of the film that follows an opened egg.</summary>
public interface IDirectInfo
{
    EGachaDirect DirectType { get; }

    /// <summary>Leaves close and open over the change to it.</summary>
    bool NeedTransition { get; }
}

/// <summary>Eggs that hatch.</summary>
/// <param name="MaxRarityType">Of the best friend in them, in whose light they shine.</param>
public sealed record EggHatchDirectInfo(GachaEggDef EggDef, EAllyRarityType MaxRarityType, int PackageSize, bool NeedTransition)
    : IDirectInfo
{
    public EGachaDirect DirectType => EGachaDirect.EggHatch;
}

/// <summary>A friend who appears. Somebody new cannot be skipped.</summary>
public sealed record AppearAllyDirectInfo(AllyDef AllyDef, bool IsNew, int ObtainedCount, bool NeedTransition) : IDirectInfo
{
    public EGachaDirect DirectType => EGachaDirect.AppearAlly;
}

/// <summary>Plays scenes. From the skip point on all is said, at the finish point the scene is over.</summary>
public interface IDirector
{
    bool IsPlaying { get; }
    bool IsSkipPointPassed { get; }
    bool IsFinishPointPassed { get; }

    void Skip();
    void UpdateDirect();

    /// <summary>Those that the film has asked for by name.</summary>
    void StopSFXFromEvent();
}

public interface IDirector<in T> : IDirector
    where T : IDirectInfo
{
    /// <summary>False: it cannot show this one.</summary>
    bool Play(T directInfo);
}
