/*
 * Lets a character hold at most one pooled buff effect, attached to its own object until it is
 * returned.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public abstract partial class CharacterBase
{
    private HeldEffect _currentBuffEffect;

    public void PlayBuffEffect()
    {
        // Without this, a second call would overwrite the held effect, which would then not go
        // back to the pool.
        ReturnBuffEffect();
        if (!EffectPool.Get(EEffectType.Buff).Exists(out var effect))
        {
            Log.Error($"[{nameof(CharacterBase)} - {nameof(PlayBuffEffect)}] 버프 이펙트를 가져올 수 없습니다.");
            return;
        }
        effect.Object.SetParent(Object, keepPlace: false);
        effect.Object.LocalPosition = Vector3.Zero;
        effect.Play();
        _currentBuffEffect = effect;
    }

    protected void ReturnBuffEffect()
    {
        if (_currentBuffEffect.Exists(out var effect))
        {
            effect.Stop();
            EffectPool.Return(EEffectType.Buff, effect);
        }
        // Cleared so that another call cannot return the same effect twice.
        _currentBuffEffect = default;
    }
}
