/*
 * Sends items that touch the player's trigger flying toward it and books them as cargo.
 * OnTriggerStay and outside callers go through TryAbsorbForce to TryAbsorbDropItem, which checks
 * the switch, the layer and the item, then starts Absorb with ApplyItem as the callback that adds
 * the amount.
 */
namespace Tallgrove.Combat;

/// <summary>Pulls what lies around into the player's cheeks.</summary>
public sealed class Absorber : BehaviourBase
{
    private const string STRING_ABSORB_ITEM = "AbsorbItem";

    private static readonly int LAYER_ABSORB_ITEM = Layers.Find(STRING_ABSORB_ITEM);

    [Set]
    private bool _absorbItem = true;

    [Set]
    private Curve _absorbCurve = new(new CurveKey(0, 0), new CurveKey(1, 1, 2.4f));

    [Set]
    private float _absorbTime = 0.7f;

    [Set]
    private float _bezierHeightOffset = 7;
    private Func<bool>? _isMoving;

    public void Init(Func<bool>? isMoving) => _isMoving = isMoving;

    public void Release() => _isMoving = null;

    /// <summary>For what lands in reach and shall not wait for the next look.</summary>
    public void TryAbsorbForce(Collider? collider)
    {
        if (collider.Exists())
            TryAbsorbDropItem(collider, collider.Object.Layer);
    }

    public bool TryAbsorbDropItem(Collider collider, int layer)
    {
        if (!_absorbItem || layer != LAYER_ABSORB_ITEM || Item.Identify(collider) is not { CanAbsorb: true } item)
            return false;
        if (item.ItemType.IsAbsorbable())
        {
            item.Absorb(_absorbCurve, _absorbTime, Object, _bezierHeightOffset, ApplyItem, playEffect: true);
            return true;
        }
        // Contact repeats while the collider stays in reach, so the notice of a full cargo comes
        // just while the player moves; without a bound _isMoving it stays away.
        if (_isMoving?.Invoke() == true)
            IntervalToastMessage.Show(LocaleKey.TOAST_CARGO_FULL.Locale());
        return false;
    }

    protected override void OnTriggerStay(Collider own, Collider other) => TryAbsorbForce(other);

    /// <summary>It counts when it takes off, not when it arrives. What no longer fits stays behind.</summary>
    private static void ApplyItem(Item item)
    {
        if (CurrencyKind.Of(item.ItemType) is not { } found)
            return;
        // The difference shows what the limit kept out: 95 held, 10 picked up and a limit of 100
        // leave 95 + 10 - 100 = 5 to drop again.
        var before = UserManager.GetCargoAmount(found.Currency);
        UserManager.AddCargoAmount(found.Currency, item.CurrencyValue, useLimit: found.Kind.IsInCheeks);
        DropItemEmitter.EmitRest(item, before + item.CurrencyValue - UserManager.GetCargoAmount(found.Currency));
    }
}
