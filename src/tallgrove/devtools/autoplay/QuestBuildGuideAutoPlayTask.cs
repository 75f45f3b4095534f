/*
 * Turns the present quest card into a place and takes one step towards it on each auto-play pass.
 * IsActive and Follow both use FindTarget, which asks PlaceOf for an NPC, a building, a view point
 * or a payable pad. Follow keeps the chosen place in _target and, by that and _hasDestination,
 * either halts, stays or orders the move again. Init must run before the first pass, as it sets
 * _isPurchasing and the context.
 */
using System.Numerics;

namespace Tallgrove.Devtools;

/// <summary>Walks to where the present quest wants the player.</summary>
public sealed class QuestBuildGuideAutoPlayTask : AutoPlayTask
{
    private const int ORDER = 1500;
    private const float REPATH_DISTANCE_SQR = 1;
    private const float ARRIVE_DISTANCE_SQR = 4;
    private const double SECONDS_TO_TURN_ROUND = 1;

    private readonly record struct Target(EGlobalEventType QuestType, int Param, Vector3 Destination);

    private Func<bool> _isPurchasing = null!;
    private Target? _target;
    private bool _hasDestination;
    private double _onTheWayUntil;

    /// <summary>
    /// During a purchase the remembered target is enough, because FindTarget may already find
    /// nothing, for example when paying has emptied the purse.
    /// </summary>
    public override bool IsActive =>
        IsActiveAndEnabled
        && Context is { CanAutoHunt: true }
        && !IsBlocked
        && (_isPurchasing() && _target is not null || FindTarget() is not null);
    public override bool IsReady => IsActive;

    private static bool IsBlocked => !FieldAttention.IsFree || AllyManagementManager.IsOnboardingPlaying;

    public void Init(IAutoHuntContext context, Func<bool> isPurchasing)
    {
        _isPurchasing = isPurchasing;
        Begin(context);
    }

    public override int GetOrder() => ORDER;

    public override void AutoPlay(Action? onDone)
    {
        if (Context is not null)
            Follow(Context);
        // Called at once, not on arrival: the walk goes on between passes, and the next pass
        // judges it anew.
        onDone?.Invoke();
    }

    protected override void Reset() => (_target, _hasDestination) = (null, false);

    private void Follow(IAutoHuntContext context)
    {
        if (_isPurchasing())
        {
            context.StopMovement();
            _hasDestination = true;
            Tell($"건설 중: param={_target?.Param ?? -1}");
            return;
        }
        if (FindTarget() is not { } target)
        {
            Reset();
            return;
        }

        // A shift is measured from the remembered place, so small ones add up: 0.6 units gives
        // 0.36 and keeps the target, another 0.6 the same way gives 1.44 and replaces it. Clearing
        // _hasDestination then keeps an arrival at the old place from counting for the new one.
        var name = $"{target.QuestType} param={target.Param}";
        if (
            _target is not { } known
            || known.QuestType != target.QuestType
            || known.Param != target.Param
            || Vector3.DistanceSquared(known.Destination, target.Destination) > REPATH_DISTANCE_SQR
        )
            (_target, _hasDestination) = (target, false);
        else if (_hasDestination && context.IsArrived)
        {
            // IsArrived alone is not enough: the creature must also stand within 2 units on the
            // ground, or it is sent off again.
            if (DistanceSqr(context.Position, known.Destination) <= ARRIVE_DISTANCE_SQR)
            {
                context.StopMovement();
                Tell(
                    target.QuestType switch
                    {
                        EGlobalEventType.FindNPC => $"NPC 도착: npc={target.Param}",
                        EGlobalEventType.Build => $"발판 정주: building={target.Param}",
                        _ => $"목표 도착: {name}",
                    }
                );
                return;
            }
            Tell($"재이동: {name}");
        }
        // Reached on each pass while still walking, which pushes _onTheWayUntil ahead every time.
        context.MoveToDestination(_target.Value.Destination);
        (_hasDestination, _onTheWayUntil) = (true, Time.Now + SECONDS_TO_TURN_ROUND);
        Tell($"이동: {name}");
    }

    private void Tell(string state) => Tell("AutoPlayQuestGuide", state);

    private Target? FindTarget() =>
        QuestManager.TryGetAutoPlayTargetQuestCard(out var card) && !card!.IsClaimable && PlaceOf(card).Exists(out var place)
            ? new Target(card.CompletionType, card.CompletionParam, place.Position)
            : null;

    /// <summary>Its zone may fall asleep while he walks there through another: nobody turns round for that.</summary>
    private SceneObject? PlaceOf(QuestCard card)
    {
        var (type, param) = (card.CompletionType, card.CompletionParam);
        // An NPC that is missing or inactive is replaced by its view point; without either there
        // is no target.
        if (type == EGlobalEventType.FindNPC)
            return NPC.TryGetNPC(param, out var npc) && npc!.Object.ActiveInHierarchy
                ? npc.Object
                : CameraViewPointManager.GetViewPoint(type, param).Alive()?.Object;
        // After a move ordered at 10, ActiveSelf is enough until 11; a pass at 10.2 orders it
        // again and extends that to 11.2. Once no move is ordered for a second, the stricter
        // ActiveInHierarchy counts again.
        if (
            type is not (EGlobalEventType.Build or EGlobalEventType.Move_to_Building)
            || !BuildingManager.GetBuildingTF(param).Exists(out var building)
            || !ZoneManager.IsOpenAround(building)
            || !(Time.Now < _onTheWayUntil ? building.ActiveSelf : building.ActiveInHierarchy)
        )
            return null;
        if (type == EGlobalEventType.Move_to_Building)
            return CameraViewPointManager.GetViewPoint(type, param).Exists(out var view) ? view.Object : building;
        // A currency pad counts while anything can be paid into it: with 500 remaining, a purse of
        // 1 is enough, one of 0 is not.
        return building.Get<Plot>()?.Pad is { Object.ActiveSelf: true } pad && CanPay(pad) ? pad.Object : null;
    }

    /// <summary>Without adverts, and without an empty purse.</summary>
    private static bool CanPay(PurchasePlace pad) =>
        pad.RemainingCost >= 1
        && pad.CostType switch
        {
            EBuildingCostType.Free => true,
            EBuildingCostType.Currency => pad.CurrencyType != ECurrencyType.Ads && CurrencyManager.GetCurrencyAmount(pad.CurrencyType) > 0,
            _ => false,
        };
}
