/*
 * Plays a burst of flying key icons when the balance of one of four key currencies changes. While
 * enabled, an instance listens to these currencies; RefreshWithAni compares the new total with the
 * count it remembers and hands the difference to the CurrencyEffector, whose absorbed particles
 * make the icon bounce. Instances stand in a shared static list from OnCreate to OnDestroy, so
 * SetSpreadPoint reaches the disabled ones too.
 */
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>Lets keys fly to an icon whenever there are more or fewer of them.</summary>
public sealed partial class KeyEffector : BehaviourBase
{
    private const int FX_MAX_COUNT = 20;
    private const int FX_MIN_COUNT = 1;
    private const float FX_SIZE_MULTIPLIER = 0.5f;

    private static readonly ECurrencyType[] _currencyTypes =
    [
        ECurrencyType.Key_Diamond,
        ECurrencyType.Key_Platinum,
        ECurrencyType.Key_Legendary,
        ECurrencyType.Key_Cosmic,
    ];
    private static readonly List<KeyEffector> _effectors = Restart.Emptied(new List<KeyEffector>());

    [Set]
    private CurrencyEffector? _currencyEffector;

    [Set]
    private ClipPlayer? _iconAnim;

    private readonly Dictionary<ECurrencyType, int> _currencyList = [];

    public static void SetSpreadPoint(Vector3 worldPosition)
    {
        foreach (var effector in _effectors)
            effector._currencyEffector.Alive()?.SetSpreadPoint_FromUI(worldPosition);
    }

    protected override void OnCreate()
    {
        _effectors.Add(this);
        if (_currencyEffector.Exists())
            _currencyEffector.OnAbsorbParticle += OnAbsorbParticle;
    }

    protected override void OnDestroy()
    {
        _effectors.Remove(this);
        if (_currencyEffector.Exists())
            _currencyEffector.OnAbsorbParticle -= OnAbsorbParticle;
    }

    protected override void OnEnable()
    {
        foreach (var type in _currencyTypes)
        {
            CurrencyManager.AddOnChangeListener(type, RefreshWithAni);
            // TryAdd keeps a count that is already known, so after a pause the next difference is
            // taken from the last total heard.
            _currencyList.TryAdd(type, CurrencyManager.GetCurrencyAmount(type));
        }
    }

    protected override void OnDisable()
    {
        foreach (var type in _currencyTypes)
            CurrencyManager.RemoveOnChangeListener(type, RefreshWithAni);
    }

    private void RefreshWithAni(ECurrencyType currency, int total)
    {
        var previous = _currencyList.GetValueOrDefault(currency);
        // Stored before the checks below, so the next difference is right even when nothing can be
        // played now.
        _currencyList[currency] = total;
        // A rise from 5 to 50 is cut from 45 icons to 20; a fall from 10 to 7 gives -3, which is
        // raised to 1.
        if (_currencyEffector.Exists() && CurrencyHelper.LoadThumbnail(currency) is { } thumbnail)
            _currencyEffector.Play(
                thumbnail,
                thumbnail.Size * FX_SIZE_MULTIPLIER,
                Math.Clamp(total - previous, FX_MIN_COUNT, FX_MAX_COUNT)
            );
    }

    private void OnAbsorbParticle() => _iconAnim.Bounce();
}
