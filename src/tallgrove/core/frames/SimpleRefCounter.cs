/*
 * Counts something as held while its list of units is not empty. GenerateRef lists a new unit and
 * gives it the counter's ExpireUnit, so Expire on the unit takes it off again. Init must come
 * first; after Release, units still out can expire without effect.
 */
namespace Tallgrove.Core;

/// <summary>Something holds as long as anybody holds a unit of it.</summary>
public sealed class SimpleRefCounter
{
    public sealed class Unit(Action<Unit> expire)
    {
        private Action<Unit>? _expire = expire;
        private List<Unit>? _chainingUnits;

        public void Expire()
        {
            // Cleared before anything is called, so the counter hears of this unit once, however
            // often Expire runs. Chained units end before it.
            var mine = _expire;
            _expire = null;
            foreach (var unit in _chainingUnits ?? [])
                unit.Expire();
            mine?.Invoke(this);
        }

        /// <summary>The other one ends with this one.</summary>
        public void Chain(Unit unit)
        {
            if (unit == this)
                Log.Error("[SimpleRefCounter.Unit - Chain] Invalid acceed !");
            else
                (_chainingUnits ??= []).Add(unit);
        }
    }

    private List<Unit>? _units;

    public bool HasRef => _units is { Count: > 0 };

    public void Init() => _units = [];

    public void Release() => _units = null;

    public Unit? GenerateRef()
    {
        if (_units is null)
        {
            Log.Error("[SimpleRefCounter - GenerateRef] Invalid access !");
            return null;
        }
        var unit = new Unit(ExpireUnit);
        _units.Add(unit);
        return unit;
    }

    private void ExpireUnit(Unit unit) => _units?.Remove(unit);
}
