/*
 * Plays the level-up of the shown friend as a chain of timed steps. LevelUpAlly starts
 * Co_LevelUpAlly, which records each step in _currentLevelUpStep before playing it. While that
 * step is not None, the refresh methods of the view leave the bar, the shine and the figures to
 * the animation. SkipLevelUpEffect reads the same step to play at once what has not been played
 * yet, and EndLevelUp clears everything when the card goes away. The friend must already have its
 * new level when this starts.
 */
using System.Collections;

namespace Tallgrove.Allies;

/// <summary>A level is a moment: the bar drains, light, a roar, the numbers count up, a new trick flashes.</summary>
public sealed partial class AllyDetailPopupView
{
    /// <summary>
    /// The values must rise in playing order, since SkipLevelUpEffect compares them with "less
    /// than".
    /// </summary>
    private enum EUpgradeAnimationStep
    {
        None = 0,
        Button = 1,
        Drain = 2,
        Particle = 3,
        Stat = 4,
        Skill = 5,
        Fill = 6,
    }

    private const float LEVEL_UP_ALLY_BUTTON_DELAY = 0.2f;
    private const float LEVEL_UP_ALLY_ANIM_DELAY = 0.3f;

    [Set]
    private UIParticle _levelUpParticle = null!;

    [Set]
    private Animator _upgradeSlotAnim = null!;

    private EUpgradeAnimationStep _currentLevelUpStep;
    private Routine? _coLevelUpAlly;
    private Routine? _coExpProgressAnim;

    private bool IsLevelingUp => _currentLevelUpStep != EUpgradeAnimationStep.None;

    /// <summary>Who presses faster than this goes sees the rest of the last one at once.</summary>
    public void LevelUpAlly()
    {
        if (IsLevelingUp)
        {
            // The skip ends in SetAllyInfo, which shows the attack of the new level. For a friend
            // now at level 6, the next line puts back the attack of level 5.
            SkipLevelUpEffect();
            ShowAttack(_ally!, _ally!.Level - 1); // from where the number counts on
        }
        _currentLevelUpStep = EUpgradeAnimationStep.Button;
        this.SwapCoroutine(ref _coLevelUpAlly, Co_LevelUpAlly());
    }

    public void SkipLevelUpEffect()
    {
        if (_ally is null)
            return;
        // Keeps the step before StopLevelUp clears it. Stopped at Drain (2), all three effects
        // below are played; stopped at Stat (4), just PlaySkill is left.
        var step = _currentLevelUpStep;
        _shownLevel = _ally.Level;
        if (step < EUpgradeAnimationStep.Particle)
            PlayParticle();
        if (step < EUpgradeAnimationStep.Stat)
            PlayStat();
        if (step < EUpgradeAnimationStep.Skill)
            PlaySkill();
        // Must come before SetAllyInfo: while a step is set, RefreshUpgradeCostInfo returns before
        // it updates the shine and the bar.
        StopLevelUp();
        SetAllyInfo(_ally, -1);
    }

    private IEnumerator Co_LevelUpAlly()
    {
        // The button shows the new price at once, while level and attack wait for their step. The
        // shine is set directly because RefreshUpgradeCostInfo leaves it alone during a level-up.
        _upgradeBtn.Refresh(_ally!);
        RefreshButtonShining();
        yield return CoroutineUtil.WaitForSecondsUnscaled(LEVEL_UP_ALLY_BUTTON_DELAY);
        _currentLevelUpStep = EUpgradeAnimationStep.Drain;
        // This only stores the new numbers in the bar; the drain and fill animations bring them on
        // screen.
        SetProgress(immediately: false);
        // Runs beside this routine. The drain has two runs of 0.2 seconds and the wait below is
        // 0.3, so the light starts before the bar has finished draining.
        this.SwapCoroutine(ref _coExpProgressAnim, _progressBar.Co_PlayDrainAnimation());
        yield return CoroutineUtil.WaitForSecondsUnscaled(LEVEL_UP_ALLY_ANIM_DELAY);
        _currentLevelUpStep = EUpgradeAnimationStep.Particle;
        PlayParticle();
        yield return CoroutineUtil.WaitForSecondsUnscaled(LEVEL_UP_ALLY_ANIM_DELAY);
        _currentLevelUpStep = EUpgradeAnimationStep.Stat;
        PlayStat();
        yield return CoroutineUtil.WaitForSecondsUnscaled(LEVEL_UP_ALLY_ANIM_DELAY);
        _currentLevelUpStep = EUpgradeAnimationStep.Skill;
        // The extra pause is made only if a row flashed; otherwise the bar fills straight away.
        if (PlaySkill())
            yield return CoroutineUtil.WaitForSecondsUnscaled(LEVEL_UP_ALLY_ANIM_DELAY);
        _currentLevelUpStep = EUpgradeAnimationStep.Fill;
        yield return _progressBar.Co_PlayFillAnimation();
        // Cleared before SetAllyInfo, so that the final refresh also reaches the bar and the
        // shine.
        _currentLevelUpStep = EUpgradeAnimationStep.None;
        SetAllyInfo(_ally!, -1);
    }

    private void PlayParticle()
    {
        _levelUpParticle.Replay();
        World.Alive()?.PlayLevelUpEffect();
        World.Alive()?.Animate(PreviewAllyModel.EAnimationType.Roar);
        AudioHelper.PlaySFX("BuyButtonShine", 0.3f, 0.8409f);
        AudioHelper.PlaySFX("ShopProductAppear", 0.8f);
        AudioHelper.PlaySFX("monster_growl_009", 0.7f, 0.8909f);
        AudioHelper.PlaySFX("GQ_SpinoHit3", 0.7f, 1.18921f);
    }

    private void PlayStat()
    {
        _statView.PlayLevelUpEffect(immediately: false);
        // Off and on again, so that the effect restarts even if it is still on from the last
        // level.
        GO_FX_LevelUp.SetActive(false);
        GO_FX_LevelUp.SetActive(true);
        _upgradeSlotAnim.SetTrigger("UpEffect");
        ShowLevel(_ally!.Level);
    }

    /// <summary>True when the level has brought something new.</summary>
    private bool PlaySkill()
    {
        ShowAttack(_ally!, _shownLevel);
        var hasNew = false;
        // The rows still show the state of the old level, as RefreshSkill has not run yet. Going
        // from 5 to 6, a row that requires 6 and is still locked flashes; SetAllyInfo unlocks it
        // afterwards.
        foreach (var row in _skillInfos.Shown)
            if (row.RequireLevel == _shownLevel && !row.IsUnlock)
            {
                row.PlayLevelUpEffect();
                hasNew = true;
            }
        return hasNew;
    }

    /// <summary>What flashes already goes on to its end.</summary>
    private void StopLevelUp()
    {
        _currentLevelUpStep = EUpgradeAnimationStep.None;
        this.ReleaseCoroutine(ref _coLevelUpAlly);
        this.ReleaseCoroutine(ref _coExpProgressAnim);
        // A drain cut off halfway would otherwise leave the white flash lying over the bar.
        _progressBar.ResetAnimationState();
    }

    /// <summary>
    /// For when the card goes away: unlike StopLevelUp, it also resets the figures and rows that
    /// are still flashing.
    /// </summary>
    private void EndLevelUp()
    {
        StopLevelUp();
        _statView.ResetAnimationState();
        foreach (var row in _skillInfos.Shown)
            row.ResetAnimationState();
        GO_FX_LevelUp.SetActive(false);
    }
}
