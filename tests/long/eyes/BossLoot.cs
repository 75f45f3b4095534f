/*
 * Listens for enemy deaths and, when a boss falls, tells its drops from those that lay about
 * before. Step has to run each frame: it gathers new pieces near the place during a short burst,
 * keeps the last height of each, and hands its value to the report once it is gone.
 */
using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>Follows each piece that a beaten boss leaves, until somebody has it or it has sunk.</summary>
internal sealed class BossLoot
{
    private const float AROUND = 10;
    private const float SUNK = 0;
    private const double SECONDS_TO_BURST = 1.5;

    private readonly Report _report;
    private readonly Dictionary<Item, (int Value, float Height)> _lying = [];
    private List<DropItem> _before = [];
    private Vector3 _place;
    private double _burstsUntil;

    public BossLoot(Report report)
    {
        _report = report;
        EnemyCharacter.OnDieEvent += Note;
    }

    /// <summary>Each frame.</summary>
    public void Step()
    {
        if (Time.Now < _burstsUntil)
            foreach (var item in SceneObject.FindAll<DropItem>().Except(_before))
                if (Trip.Distance(item.Object.Position, _place) < AROUND)
                    _lying.TryAdd(item, (item.CurrencyValue, 0));
        // Setting a key that is already there, or removing one, doesn't break the enumeration of a
        // Dictionary.
        foreach (var (item, (value, height)) in _lying)
            if (item.Exists() && item.Object.ActiveInHierarchy)
                _lying[item] = (value, item.Object.Position.Y);
            else
            {
                _lying.Remove(item);
                // Last seen at height 0.4 it counts as got, at 0 or below as sunk.
                _report.Add(item.ItemType, value, isGot: height > SUNK);
            }
    }

    private void Note(EnemyCharacter enemy, ICharacter? killer)
    {
        if (enemy.Rarity < EEnemyRarityType.Champion || killer is null)
            return;
        (_place, _before, _burstsUntil) = (enemy.Object.Position, SceneObject.FindAll<DropItem>(), Time.Now + SECONDS_TO_BURST);
        _report.Bosses++;
    }
}
