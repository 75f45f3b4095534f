using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class SignTests : ChapterFixture
{
    /// <summary>Whoever has stopped beside one is neither led away nor shown anything else, until he has had half a minute for it, or has opened a page.</summary>
    [Theory]
    [InlineData("AllyTrial/AllyTrialGetView")]
    [InlineData("Buildings/BuildingInteractionButtonView")]
    [InlineData("Buildings/BuildingInteractionButtonView_Generator", true)]
    [InlineData("EggCollectorGetView")]
    [InlineData("EggHatcher/EggHatchingPopupView", true)]
    [InlineData("PortalView")]
    [InlineData("Sanctuary/SanctuaryUpgradeView")]
    public void WhoeverReadsASignIsLeftAlone(string sign, bool opensPage = false)
    {
        RenewOnboardingManager.CompleteForced("AUTOHUNT_ONBOARDING".RemoteConfigAsInt());
        Settle(static () => UnaskedGate.IsOpen);
        Stage.Drag(Interface.Size / 2, Interface.Size / 2 + new Vector2(0, 100), 0.1);
        Templates.Copy(Assets.Load<SceneObject>(sign)!).SetActive(true);
        var hasLooked = false;
        GlobalScheduler.ScheduleLook(() => hasLooked = true, null, ESchedulePriority.Medium);
        Stage.Play(25);
        Assert.Equal((false, "a sign", true), (hasLooked, UnaskedGate.WhyClosed, InteractionHelper.CanInteract()));
        if (opensPage)
        {
            Assert.True(PlayerStatsManager.TryShowStatsView());
            Stage.Play(0.1);
            PopupManager.HideAllPopup();
            Stage.Play(0.1);
            Assert.True(hasLooked);
        }
        Assert.True(Stage.PlayUntil(static () => !InteractionHelper.CanInteract(), 30));
        Assert.True(hasLooked);
    }
}
