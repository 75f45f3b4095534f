/*
 * Checks the presets that the game really uses against the bodies, sounds and tables they depend
 * on, and then fights with them. Blows lists the combat entries of all kinds, and Only wraps one
 * of them in a preset of its own, so that the Arena has no other blow to choose. StatesOf and
 * AnchorsOf tell what a body must have for a blow, and LongestOf how long to play until it is
 * over. Most checks gather complaints and report them together, so one run names all the entries
 * that need work. The last two tests leave the arena alone and look at how presets are stored and
 * read back.
 */
namespace Tallgrove.Tests.Combat;

/// <summary>What all kinds of enemies do, as their file tells it.</summary>
public sealed class EnemyPresetTests : IDisposable
{
    private static readonly EEnemyType[] s_kinds = [.. Enum.GetValues<EEnemyType>().Where(type => type != EEnemyType.Unknown)];

    private readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    /// <summary>
    /// Reads the first preset of each kind without a check, so a kind without one throws here. A
    /// kind with no Combat entries is simply passed over. The query is lazy and runs anew for each
    /// caller.
    /// </summary>
    private static IEnumerable<(EEnemyType Kind, EnemyStateConfig Blow, CombatSubStateParams Params)> Blows() =>
        from kind in s_kinds
        from blow in EnemyPresetBundles.Get(kind)!.Presets![0].StateConfigSet.GetValueOrDefault(EEnemyMainStateType.Combat, [])
        select (kind, blow, (CombatSubStateParams)blow.SubStateParams!);

    /// <summary>An enemy that knows only this blow, and uses it at once.</summary>
    private static EnemyPresetBundle Only(EnemyStateConfig blow) =>
        new([
            new EnemyStatePreset(
                [blow],
                new() { [EEnemyMainStateType.Combat] = new MainStateEntryCondition(null, EEnemyEvent.None, null) }
            ),
        ]);

    [Fact]
    public void EveryKindKnowsWhatToDoAndHasTheBodyForIt()
    {
        var complaints = new List<string>();
        var sounds = Tables.Table.All["SoundData"].Rows.Select(row => row["key"]!.ToString()).ToHashSet();
        // The pattern asks for exactly one preset, with both a Peaceful and a Dead entry; two
        // presets are a complaint as much as none.
        foreach (var kind in s_kinds)
            if (
                EnemyPresetBundles.Get(kind)?.Presets is not [{ StateConfigSet: var states }]
                || !states.ContainsKey(EEnemyMainStateType.Peaceful)
                || !states.ContainsKey(EEnemyMainStateType.Dead)
            )
                complaints.Add($"{kind} has no entry with what it does in peace and when it dies");
        // Has to stand before the loop over Blows, which would throw on a kind without a preset
        // instead of naming it.
        Complaints.None(complaints);

        foreach (var (kind, blow, settings) in Blows())
        {
            // The animator and the anchors belong to the body that Meet puts up, so each blow gets
            // its own meeting before they are asked.
            _arena.Meet(kind, Only(blow), 3);
            var name = $"{kind}, {(EEnemyCombatSubStateType)blow.SubStateTypeID}";
            foreach (var state in StatesOf(settings))
                if (!_arena.Animator.HasState(state))
                    complaints.Add($"{name}: its body has no clip {state}");
            foreach (var sound in settings.Sounds)
                if (!sounds.Contains(sound.SoundKey))
                    complaints.Add($"{name}: there is no sound {sound.SoundKey}");
            foreach (var anchor in AnchorsOf(settings))
                if (!_arena.Context.TryGetCombatVolumeAnchor(anchor, out _))
                    complaints.Add($"{name}: its body has no CombatVolumeAnchor {anchor}");
        }
        Complaints.None(complaints);
        Complaints.None(_arena.Stage.Errors);
    }

    /// <summary>Else it hurts somebody who stands still, who may not even see it, and never bites back.</summary>
    [Fact]
    public void WhoeverBitesCanBeBittenFromThere() =>
        Complaints.None(
            from table in new[] { "EnemyUnitData", "GeneratorQuestEnemyStatData", "SuddenEnemyStatData" }
            from row in Tables.Table.All[table].Rows
            where (float)row["range"]! + Duel.PlayerRoom >= (float)row["radius"]! + Duel.PlayerReach
            select $"{table} {row["id"]} strikes from farther than the player bites: its range has to be less than its radius - "
                + $"{Duel.PlayerRoom - Duel.PlayerReach}"
        );

    /// <summary>Out of his reach he would forget the fight, and graze on.</summary>
    [Fact]
    public void WhoeverHuntsOnlyWhenBittenPushesNobodyAway() =>
        Complaints.None(
            from blow in Blows()
            where
                EnemyPresetBundles.Get(blow.Kind)!.Presets![0].EntryConditionSet.GetValueOrDefault(EEnemyMainStateType.Detect)
                    is { EventCondition: not EEnemyEvent.None }
                && blow.Params.Hits.Any(static hit => hit.StatusEffectType == EStatusEffectType.Knockback)
            select $"{blow.Kind} pushes away whom he doesn't follow"
        );

    /// <summary>
    /// Lists the animator states that a blow plays. Area and dash attacks have fixed names whatever
    /// AttackAnimName says; a charge named X needs X.Charge and X.Attack. A ranged attack has two
    /// states only when aiming and firing are split, else it falls through to the single name. A
    /// new kind of blow with several states needs a case here, or just its AttackAnimName is looked
    /// for.
    /// </summary>
    private static string[] StatesOf(CombatSubStateParams settings) =>
        settings switch
        {
            AreaAttackParams => ["AreaAttack.Ready", "AreaAttack.Strike"],
            DashAttackParams => ["DashAttack.Ready", "DashAttack.Strike"],
            RangedAttackParams { UsesAimFireSplit: true } ranged => [ranged.AttackAnimName, ranged.FireCrossFadeStateName],
            ChargePatternParams => [settings.AttackAnimName + ".Charge", settings.AttackAnimName + ".Attack"],
            _ => [settings.AttackAnimName],
        };

    /// <summary>
    /// Joins the anchors of particles and tracked volumes with those that only two types of blow
    /// have. For other types the cast gives null, and the filter at the end drops what is left
    /// blank.
    /// </summary>
    private static IEnumerable<string> AnchorsOf(CombatSubStateParams settings) =>
        settings
            .Particles.Select(particle => particle.AnchorKey)
            .Concat(settings.TrackedVolumes.Select(volume => volume.AnchorKey))
            .Append((settings as ProgressiveBreathAttackParams)?.OriginAnchorKey ?? "")
            .Append((settings as RandomAreaBurstAttackParams)?.AreaAnchorKey ?? "")
            .Where(key => key != "");

    [Fact]
    public void AMarkedBlowHitsWhoStaysAndMissesWhoWalksWhenTheMarkAppears()
    {
        var complaints = new List<string>();
        var marked = Blows()
            .Where(blow => blow.Params is AreaAttackParams or DashAttackParams or BreathAttackParams or ChargePatternParams);
        foreach (var (kind, blow, settings) in marked)
        {
            var name = $"{kind}, {(EEnemyCombatSubStateType)blow.SubStateTypeID}";
            // The two distances come from the kind itself, as bodies and ranges differ: a mark has
            // to be fair at both.
            foreach (var distance in new[] { Duel.TouchOf(kind), Duel.BiteOf(kind) })
            {
                _arena.Meet(kind, Only(blow), distance);
                // WalkOutOfMarks is handed to Play, so the player can answer the mark while the
                // blow is still running.
                _arena.Play(LongestOf(settings), _arena.WalkOutOfMarks);
                if (_arena.IsHurt)
                    complaints.Add($"{name} hits who walks out of the mark from {distance:0.0}");
                if (settings is RandomAreaBurstAttackParams)
                    continue; // it may miss
                // A second meeting, so that the player who stays doesn't inherit anything from the
                // one who walked.
                _arena.Meet(kind, Only(blow), distance);
                _arena.Play(LongestOf(settings));
                if (!_arena.IsHurt)
                    complaints.Add($"{name} misses who stays at {distance:0.0}");
            }
        }
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
    }

    [Fact]
    public void AnyBlowCanEndTheFightThatItBelongsTo()
    {
        // Releases the mind from inside the damage event, while the blow that caused it is still
        // being carried out.
        CharacterBase.OnDamagedEvent += (_, _, _) => _arena.Mind.Release();
        // One blow of each parameter type is enough, as the type decides which code runs.
        foreach (var (kind, blow, settings) in Blows().DistinctBy(blow => blow.Params.GetType()))
        {
            _arena.Meet(kind, Only(blow), Duel.TouchOf(kind));
            _arena.Play(LongestOf(settings));
            // A blow that didn't land released nothing, so Combat is allowed as long as the player
            // is unhurt.
            Assert.False(_arena.Mind.IsInState(EEnemyMainStateType.Combat) && _arena.IsHurt);
            // A mark that is still placed would stay on the ground with nobody left to take it
            // away.
            Assert.DoesNotContain(SceneObject.FindAll<AreaMarker>(), mark => mark.TryGetPlacedWorld(out _, out _));
        }
    }

    [Fact]
    public void WhatIsInUseCanBeWrittenBack()
    {
        foreach (var entry in EnemyPresetDatabase.Load()!.Entries)
        {
            // Goes from the stored form to the runtime form, back and forth again, and compares
            // the two runtime forms. A setting that FromRuntime forgets would come out as its
            // default and differ.
            var preset = entry.Clone().PresetData.ToRuntime();
            var again = StatePresetSerializedData.FromRuntime(preset).ToRuntime();
            Assert.Equivalent(preset, again, strict: true);
        }
    }

    [Fact]
    public void SettingsOfAnotherBlowGiveWayAndKeepWhatAllBlowsHave()
    {
        // Out of order and with one time beyond 1 on purpose: 1.5 and 0.2 must come out as 0.2 and
        // 1, sorted and cut to the end of the blow.
        var hits = new List<CombatHitSerializedData>
        {
            new() { NormalizedTime = 1.5f },
            new() { NormalizedTime = 0.2f, FixedDamage = 7 },
        };
        var stored = new SubStateParamsSerializedData
        {
            Specific = new AreaAttackSerializedData
            {
                CooldownTime = 3,
                ReadyLoopStart = 0.1f,
                Hits = hits,
            },
        };

        // The stored settings are of an area attack, but the substate asks for a dash; the
        // substate decides the type.
        var dash = Assert.IsType<DashAttackParams>(stored.ToRuntime(EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.DashAttack));

        // The cooldown of 3 and the hits are common to all blows and are kept. ReadyLoopStart is
        // 0.65 and not the stored 0.1, since it belonged to the area attack. The damage of 7 is
        // that of the hit at 0.2.
        Assert.Equal((3, 0.65f, "DashAttack", 7), (dash.CooldownTime, dash.ReadyLoopStart, dash.AttackAnimName, dash.FixedDamage));
        Assert.Equal([0.2f, 1], dash.Hits.Select(hit => hit.NormalizedTime));
    }

    /// <summary>
    /// Two seconds are added for the approach to the blow and its end. A burst also needs its
    /// TotalAttackDuration, or the check would come while it is still falling.
    /// </summary>
    private static double LongestOf(CombatSubStateParams settings) =>
        settings.Duration + 2 + ((settings as RandomAreaBurstAttackParams)?.TotalAttackDuration ?? 0);
}
