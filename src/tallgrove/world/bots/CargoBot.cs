namespace Tallgrove.World;

/// <summary>Comes when the player carries meat, takes its share and brings it home.</summary>
public sealed class CargoBot : Bot
{
    private const int RECEIVE_MEAT_MIN_COUNT = 3;
    private const int RECEIVE_MEAT_MAX_COUNT = 5;

    public override EBotAbilityCategory Category => EBotAbilityCategory.CargoBot;
    public override bool MustDeliver => !Context.IsCargoEmpty(this);

    /// <summary>It takes nothing while there is nowhere to bring it.</summary>
    public override (EBotStateType, ICharacter?)? FindWork() =>
        BotSharedContext.CanObtainCurrency() && BotSharedContext.GetHathcerTransform(Object.Position).Exists()
            ? (EBotStateType.MoveToPlayer, null)
            : null;

    /// <summary>Some pieces fly over; how much it is in truth shows at the end.</summary>
    public void ReceiveCargoFromPlayer()
    {
        if (!IsHandingOver)
            HandOver(
                Dice.Range(RECEIVE_MEAT_MIN_COUNT, RECEIVE_MEAT_MAX_COUNT + 1),
                BotSharedContext.GetPlayerTransform().Alive() ?? Object,
                Model.CenterPivot,
                () => Context.ReceiveCargoFromPlayer(this)
            );
    }
}
