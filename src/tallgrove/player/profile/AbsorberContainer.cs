namespace Tallgrove.Player;

/// <summary>Where things in the field find whoever picks them up.</summary>
public sealed class AbsorberContainer : ManagerBase<AbsorberContainer>
{
    private Absorber? _absorber;

    public static void RegistAbsorber(Absorber? absorber)
    {
        if (absorber.Exists() && Instance is { } container)
            container._absorber = absorber;
    }

    public static void UnregistAbsorber() => Existing?._absorber = null;

    public static Absorber? GetAbsorber() => Instance?._absorber.Alive();
}
