namespace Tallgrove.Proving;

/// <summary>A marker on the ground that fills while the hero stands on it.</summary>
public sealed class Pad : SceneComponent
{
    [Set]
    private Image? _fill;

    [Set]
    private Particles? _cheer;

    protected override void OnTriggerStay(Collider own, Collider other)
    {
        _fill!.FillAmount += Time.Delta / 2;
        if (_fill.FillAmount < 1)
            return;
        _fill.FillAmount = 0;
        _cheer!.Play();
    }

    protected override void OnTriggerExit(Collider own, Collider other) => _fill!.FillAmount = 0;
}
