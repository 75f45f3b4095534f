/*
 * Keeps one ally model under this object, swaps it for another ally's and triggers its animations.
 * ChangeModel finds a template first, the ally's own or the default one, and only then removes the
 * old model, so an unknown ID or a failed load of both leaves the old one standing.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Holds one friend where a camera films it.</summary>
public sealed class PreviewAllyModel : BehaviourBase
{
    public enum EAnimationType
    {
        Unknown = -1,
        Idle = 1,
        Roar = 2,
    }

    private static readonly (Vector3 Position, Vector3 Turn, float Scale) s_raptor = (default, default, 1);
    private static readonly (Vector3 Position, Vector3 Turn, float Scale) s_dragon = (
        new Vector3(0, 0.1f, 0.4f),
        new Vector3(15, 0, 0),
        1.2f
    );

    [Set]
    private AnimationController? _raptorAniController = null;

    [Set]
    private AnimationController? _dragonAniController = null;

    private RaptorModel? _model;

    public void ChangeModel(int allyID)
    {
        if (StaticsAlly.GetDef(allyID) is not { } def)
            return;
        if (!ResourceLoader.Load<RaptorModel>(def.ModelPath).Exists(out var template))
        {
            Log.Warning($"[PreviewAllyModel - ChangeModel] 모델 로드 실패. 디폴트 모델 사용. Path: {def.ModelPath}, ID: {allyID}");
            if (!AllyHelper.GetDefaultAllyModel().Exists(out template))
            {
                Log.Error("[PreviewAllyModel - ChangeModel] 디폴트 모델도 로드할 수 없습니다.");
                return;
            }
        }
        RemoveModel();
        _model = Templates.Copy(template, Object);
        // The copy and its children take this object's layer, so a camera that filters by layer
        // treats them as it does this object.
        _model.SetLayerWithChildren(Object.Layer);
        var isDragon = _model.BoneType == EAllyBoneType.Dragon;
        // A dragon without a controller of its own gets the raptor's.
        _model.SetAnimatorController(isDragon && _dragonAniController is not null ? _dragonAniController : _raptorAniController);
        var (position, turn, scale) = isDragon ? s_dragon : s_raptor;
        (_model.Object.LocalPosition, _model.Object.LocalTurn, _model.Object.LocalScale) = (position, turn, new Vector3(scale));
    }

    public void RemoveModel()
    {
        _model.Alive()?.Object.Destroy();
        _model = null;
    }

    /// <summary>
    /// The trigger is the name of the enum member, so renaming one breaks the match with the
    /// animator; without a living model nothing happens.
    /// </summary>
    public void Animate(EAnimationType animationType) => (_model.Alive()?.Animator).Alive()?.SetTrigger($"{animationType}");
}
