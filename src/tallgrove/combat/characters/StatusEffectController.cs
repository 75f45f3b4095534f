/*
 * Starts, updates and ends the status effects of one character. TryApply rolls against the
 * resistance, makes room if the type is at its limit, and then takes an ended instance or has the
 * factory make one. Update runs the active effects and hands expired ones to EndAt, which moves
 * them to _ended for Take to use again. An instance keeps the context it was made with, so both
 * lists must stay with this one controller. After Release nothing more can be applied.
 */
namespace Tallgrove.Combat;

/// <summary>All that lasts on one character. Of each type so many at once; a new one takes the place of the oldest.</summary>
public sealed class StatusEffectController(StatusEffectContext context, Func<IStatusEffectResistProvider?> onGetResistDef)
{
    private const int DEFAULT_MAX_STACK_COUNT = 1;
    private const int MIN_RESIST_VALUE = 0;
    private const int MAX_RESIST_VALUE = 1000;

    /// <summary>
    /// Oldest first: Add appends and RemoveAt keeps the order, and so FirstOf finds the oldest of a
    /// type.
    /// </summary>
    private readonly List<StatusEffectInst> _allEffects = [];
    private readonly List<StatusEffectInst> _ended = [];
    private StatusEffectContext? _context = context;

    public bool TryApply(StatusEffectParams param)
    {
        if (_context is null || Resists(param.Type))
            return false;
        // A limit of 0, as for a type without a row, is raised to 1. So there is at least one of
        // the type when the limit is reached, and FirstOf cannot return -1 here. The instance
        // ended here goes to _ended, from where Take may hand it straight back.
        if (CountOf(param.Type) >= Math.Max(StatusEffectMaxStacks.GetMaxStacks(param.Type), DEFAULT_MAX_STACK_COUNT))
            EndAt(FirstOf(param.Type, _allEffects));
        if (Take(param.Type) is not { } inst)
            return false;
        inst.Apply(param);
        _allEffects.Add(inst);
        return true;
    }

    public void Update()
    {
        // Backwards, because EndAt(i) shifts only the places that have already been visited.
        for (var i = _allEffects.Count - 1; i >= 0; i--)
        {
            var effect = _allEffects[i];
            effect.Update();
            if (i >= _allEffects.Count)
                return; // its damage was the last, and all have ended
            if (effect.IsExpired)
                EndAt(i);
        }
    }

    public void EndAll()
    {
        while (_allEffects.Count > 0)
            EndAt(_allEffects.Count - 1);
    }

    public void RemoveAll(EStatusEffectType type)
    {
        for (var i = _allEffects.Count - 1; i >= 0; i--)
            if (_allEffects[i].Type == type)
                EndAt(i);
    }

    public void Release()
    {
        // The context expires and is let go before the effects end, so a TryApply made while they
        // are ending is already refused.
        _context?.Release();
        _context = null;
        EndAll();
    }

    private void EndAt(int place)
    {
        // It leaves the active list before its End runs, and joins _ended only afterwards, so Take
        // cannot hand it out while it is still ending.
        var effect = _allEffects[place];
        _allEffects.RemoveAt(place);
        effect.End();
        _ended.Add(effect);
    }

    /// <summary>Whoever fights is pushed and burned again and again: what has ended begins anew.</summary>
    private StatusEffectInst? Take(EStatusEffectType type)
    {
        var place = FirstOf(type, _ended);
        if (place < 0)
            return StatusEffectFactory.Create(_context!, type);
        var effect = _ended[place];
        _ended.RemoveAt(place);
        return effect;
    }

    private static int FirstOf(EStatusEffectType type, List<StatusEffectInst> effects)
    {
        for (var i = 0; i < effects.Count; i++)
            if (effects[i].Type == type)
                return i;
        return -1;
    }

    private int CountOf(EStatusEffectType type)
    {
        var count = 0;
        foreach (var effect in _allEffects)
            count += effect.Type == type ? 1 : 0;
        return count;
    }

    private bool Resists(EStatusEffectType type)
    {
        // With a value of 250, rolls from 0 to 249 resist; with 0 none does. Without a provider
        // the error is logged and the effect goes through.
        if (onGetResistDef() is { } provider)
            return Dice.Range(MIN_RESIST_VALUE, MAX_RESIST_VALUE) < provider.GetResistValue(type);
        Log.Error("StatusEffectController: provider is null");
        return false;
    }
}

/// <summary>How many of a type one character can have at once.</summary>
public sealed class StatusEffectMaxStacks
{
    public sealed class StatusEffectMaxStacksData
    {
        [Set]
        public EStatusEffectType Type = EStatusEffectType.None;

        [Set]
        public int MaxStacks = 1;
    }

    private const string RESOURCE_PATH = "Character/StatusEffect/StatusEffectMaxStacks";

    [Set]
    private List<StatusEffectMaxStacksData> _datas = [];
    private static Lazy<StatusEffectMaxStacks?> s_asset = Found();

    /// <summary>
    /// The field initialiser has run before this body. A restart swaps the Lazy, so the next
    /// GetMaxStacks loads the asset again.
    /// </summary>
    static StatusEffectMaxStacks() => Restart.Register(() => s_asset = Found());

    /// <summary>The last row of a type counts.</summary>
    public static int GetMaxStacks(EStatusEffectType type)
    {
        // Stays 0 when the asset or a row for the type is missing; TryApply turns that into 1.
        var most = 0;
        foreach (var data in s_asset.Value?._datas ?? [])
            most = data.Type == type ? data.MaxStacks : most;
        return most;
    }

    /// <summary>
    /// Nothing is loaded before the first use of Value. A null result is kept too, so a missing
    /// asset is logged once for each Lazy and not on each call.
    /// </summary>
    private static Lazy<StatusEffectMaxStacks?> Found() =>
        new(static () =>
        {
            var asset = Assets.Load<StatusEffectMaxStacks>(RESOURCE_PATH);
            if (asset is null)
                Log.Error("StatusEffectMaxStacks 파일을 로드하지 못했습니다. Resources 경로에 StatusEffectMaxStacks 파일을 생성하세요.");
            return asset;
        });
}
