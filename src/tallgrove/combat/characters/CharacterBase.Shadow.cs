/*
 * Shows a flat shadow under players and allies at the Low quality level only, and keeps it in step
 * with the model's size. Init subscribes through WatchQuality, Release unsubscribes, and the model
 * calls ScaleFakeShadow whenever its scale is set.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public abstract partial class CharacterBase
{
    /// <summary>A flat blot below the player and allies, for when the picture is too plain for real shadows.</summary>
    [Set]
    private SceneObject? _fakeShadow = null;
    private Vector3 _fakeShadowBaseScale;

    private bool HasFakeShadow => CharacterType is ECharacterType.Player or ECharacterType.Ally;

    private void WatchQuality()
    {
        if (!HasFakeShadow)
            return;
        // Removed before it is added, so a second Init leaves one subscription, not two.
        OptionManager.OnQualityLevelChanged -= ShowFakeShadow;
        OptionManager.OnQualityLevelChanged += ShowFakeShadow;
        ShowFakeShadow(QualityHelper.CurrentQualityLevel);
    }

    private void ShowFakeShadow(EQualityLevel level) => _fakeShadow.Alive()?.SetActive(level == EQualityLevel.Low);

    private void ScaleFakeShadow(float armatureScale)
    {
        if (!_fakeShadow.Exists())
            return;
        if (_fakeShadowBaseScale == Vector3.Zero)
            _fakeShadowBaseScale = _fakeShadow.LocalScale;
        var factor = armatureScale / CharacterModel.MODEL_SCALE_FACTOR;
        // An armature scale of 1 with a model factor of 0.04 gives 1 / 25 / 0.04 = 1, the blot's
        // own size.
        if (_model is { ArmatureScaleFactor: not 0 })
            factor /= _model.ArmatureScaleFactor;
        _fakeShadow.LocalScale = _fakeShadowBaseScale * new Vector3(factor, factor, 1);
    }
}
