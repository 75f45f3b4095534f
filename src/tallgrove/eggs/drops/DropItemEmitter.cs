/*
 * Takes items from the pool, gives each its share of a drop's value and throws it up from a point
 * in a slightly random direction. EmitItemAsCornShape spreads a whole DropItemInfo and EmitRest a
 * single remainder, both through Emit; EmitItemPositionOnly throws an item that exists already and
 * leaves its value alone.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Somebody who wants what he has brought down for himself.</summary>
public interface IDropClaimer
{
    void AssignItemCallback(Item item);
}

/// <summary>Lets things fly up out of a point, like popcorn.</summary>
public static class DropItemEmitter
{
    public const float DEFAULT_FORCE_FACTOR = 8;
    private const float PLACING_FORCE_FACTOR = 3;
    private const int STD_IS_MANY = 12;
    private const int LAST_GROWING_LEVEL = 3;
    private const float ANGLE_MAX = 15;
    private const float ANGLE_MAX_IF_IS_MANY = 35;

    private static readonly Vector3 INIT_VELOCITY_VAULE = new(0, 5, 0);

    /// <param name="character">Who brought it down.</param>
    /// <param name="lifeTime">Below 0: it lies there for good.</param>
    /// <param name="owner">Has got it already: it comes to him only to be seen.</param>
    public static void EmitItemAsCornShape(
        DropItemInfo? info,
        Vector3 center,
        ICharacter? character,
        float forceFactor = DEFAULT_FORCE_FACTOR,
        float lifeTime = 0,
        SceneObject? owner = null
    )
    {
        if (info is null)
            return;
        // More than 12 in total value, not in pieces, widens the spread from 15 to 35.
        var (extra, angle) = (info.ExtraValue, info.TotalValue > STD_IS_MANY ? ANGLE_MAX_IF_IS_MANY : ANGLE_MAX);
        foreach (var pieces in info.ObjInfos)
        {
            // The remainder is handed out one by one across all groups. A value of 14 in 4 pieces
            // gives 3 each and 2 over, so they carry 4, 4, 3 and 3.
            for (var i = 0; i < pieces.Count; i++)
                Emit(pieces.Type, info.ValuePerItem + (extra-- > 0 ? 1 : 0), center, character, forceFactor, lifeTime, angle, owner);
        }
    }

    /// <summary>Somebody has taken only a part of it.</summary>
    public static void EmitRest(Item item, int rest)
    {
        // The old wait time matters only below 0: the rest of an item that stays will stay too.
        // Otherwise the new item keeps its own time.
        if (rest > 0)
            Emit(item.ObjectType, rest, item.Object.Position, null, DEFAULT_FORCE_FACTOR, item.WaitTime, ANGLE_MAX, null);
    }

    public static void EmitItemPositionOnly(Item? item, Vector3 center)
    {
        if (!item.Exists())
            return;
        var direction = DrawDirection(ANGLE_MAX);
        (item.Object.Position, item.Object.Rotation) = (center + direction, Quaternion.Identity);
        item.AddForceTorque(direction * (DEFAULT_FORCE_FACTOR * PLACING_FORCE_FACTOR), direction, INIT_VELOCITY_VAULE);
    }

    private static void Emit(
        EIngameObjectType type,
        int value,
        Vector3 center,
        ICharacter? character,
        float forceFactor,
        float lifeTime,
        float angle,
        SceneObject? owner
    )
    {
        if (!IngameObjectPool.Get<Item>(type).Exists(out var item))
            return;
        var direction = DrawDirection(angle);
        item.Object.Position = center + direction;
        item.Object.Rotation = Quaternion.CreateFromYawPitchRoll(DrawTurn(), DrawTurn(), DrawTurn());
        // Level 1 gives 0, level 2 gives 1, and from level 3 on it remains 2.
        item.SetScaleFixedFactor(Math.Min(UserManager.Level, LAST_GROWING_LEVEL) - 1);
        item.AddForceTorque(direction * forceFactor, direction, INIT_VELOCITY_VAULE);
        // Set before the claimer is told, so that he can read the value at once.
        item.CurrencyValue = value;
        if (character is IDropClaimer claimer)
            claimer.AssignItemCallback(item);
        if (owner.Exists())
            item.SetupForCharacterAutoAbsorb(owner, null);
        if (lifeTime < 0)
            item.SetWaitTime(lifeTime);
    }

    private static float DrawTurn() => Dice.Range(-MathF.PI, MathF.PI);

    /// <summary>
    /// A turned unit vector keeps its length of 1, so the item starts one unit from the centre and
    /// forceFactor alone sets the strength of the push.
    /// </summary>
    private static Vector3 DrawDirection(float most) =>
        Vector3.Transform(Vector3.UnitY, Angles.ToRotation(new Vector3(Dice.Range(-most, most), 0, Dice.Range(-most, most))));
}
