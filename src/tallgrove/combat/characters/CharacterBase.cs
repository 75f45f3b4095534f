namespace Tallgrove.Combat;

/// <summary>Whoever fights in the field.</summary>
public abstract class CharacterBase : BehaviourBase
{
    private static readonly Dictionary<Collider, CharacterBase> s_byCollider = Restart.Emptied(new Dictionary<Collider, CharacterBase>());
    private static SimpleRefCounter? s_disableDamage;

    static CharacterBase() => Restart.Register(() => s_disableDamage = null);

    /// <summary>False while anybody holds a unit of <see cref="DisableDamage"/>.</summary>
    public static bool CanDamage => s_disableDamage is not { HasRef: true };

    public static SimpleRefCounter.Unit DisableDamage()
    {
        if (s_disableDamage is null)
        {
            s_disableDamage = new SimpleRefCounter();
            s_disableDamage.Init();
        }
        return s_disableDamage.GenerateRef()!;
    }

    public static CharacterBase? Identify(Collider? collider) =>
        collider.Exists() && s_byCollider.TryGetValue(collider, out var character) ? character : null;
}

public class PlayableCharacter : CharacterBase;
