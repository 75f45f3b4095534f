/*
 * Shows reward buffs during play, as icons on the main screen and as particle effects that can be
 * attached to an object. IngameRVBuffView pairs its icon views with the buffs of its context by
 * position, once in OnInit; later Refresh calls only reread whether each buff is activated.
 * RVBuffEffectView keeps no buff, so it must be handed each one through Refresh when its state
 * changes.
 */
using System.Numerics;

namespace Tallgrove.Ads;

/// <summary>The blessings on the main screen. Those that run shine.</summary>
public sealed partial class IngameRVBuffView : IngameButtonBase<IngameRVBuffView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback, IReadOnlyList<RVBuffInst> buffs)
        : IngameButtonContextBase(onClickCallback, null, null)
    {
        public IReadOnlyList<RVBuffInst> RvBuffList => buffs;
    }

    [Set]
    private List<RVBuffIconView> _rvBuffIconViews = [];

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 1;
    public override int ColIndex => 0;
    public override int PriorityOnStacked => 0;

    protected override void OnInit()
    {
        // An icon without a buff at its index gets null and hides itself: with three icons and two
        // buffs the third is switched off. Buffs beyond the last icon are not drawn.
        for (var i = 0; i < _rvBuffIconViews.Count; i++)
            _rvBuffIconViews[i].Init(Context!.RvBuffList.ElementAtOrDefault(i)?.RewardBuff);
    }

    public void Refresh()
    {
        foreach (var icon in _rvBuffIconViews)
            icon.Refresh();
    }
}

public sealed class RVBuffIconView : BehaviourBase
{
    private const string ICON = "RVBuff/{0}_Ingame_ICN_{1}";

    [Set]
    private Image? _iconImg = null;

    [Set]
    private Animator? _activatedAnim = null;

    private IRewardBuff? _buff;

    public void Init(IRewardBuff? buff)
    {
        _buff = buff;
        Object.SetActive(buff is not null);
        Refresh();
    }

    public void Refresh()
    {
        if (_buff is null)
            return;
        var state = _buff.IsActivated ? "Activated" : "Deactivated";
        // The path depends on type and state, so an activated AttackDamage buff loads
        // "RVBuff/AttackDamage_Ingame_ICN_Activated".
        if (_iconImg.Exists())
            _iconImg.Sprite = ResourceLoader.Load<Sprite>(string.Format(null, ICON, _buff.BuffType, state));
        _activatedAnim.Alive()?.Object.SetActive(_buff.IsActivated);
    }
}

/// <summary>Signs round the player's feet, for each blessing its own.</summary>
public sealed class RVBuffEffectView : BehaviourBase
{
    public sealed class RVBuffEffect
    {
        [Set]
        public ERewardBuffType _type = ERewardBuffType.Unknown;

        [Set]
        public Particles? _ps = null;
    }

    [Set]
    private List<RVBuffEffect> _rvBuffEffects = [];

    private float _scale = 1;

    public void Refresh(IRewardBuff buff)
    {
        // For a buff without ShowEffect the particles are neither started nor stopped.
        if (!buff.ShowEffect)
            return;
        foreach (var effect in _rvBuffEffects)
            if (effect._type == buff.BuffType && buff.IsActivated)
                effect._ps.Alive()?.Play();
            else if (effect._type == buff.BuffType)
                effect._ps.Alive()?.Stop();
    }

    /// <summary>
    /// Applies the stored scale again after the change of parent, so a scale set before attaching
    /// still holds. Until SetScale is called it is 1.
    /// </summary>
    public void SetTf(SceneObject target)
    {
        Object.SetParent(target, keepPlace: false);
        Object.LocalPosition = Vector3.Zero;
        SetScale(_scale);
    }

    /// <summary>
    /// The assignment inside the constructor call keeps the value for the next SetTf.
    /// </summary>
    public void SetScale(float scale) => Object.LocalScale = new Vector3(_scale = scale);
}
