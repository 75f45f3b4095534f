/*
 * Fixes the numbers by which skill data and code find each other. SkillGenerator accepts only ids
 * that ESkillType defines and derives the class from the number; SkillInst.Init then looks up the
 * row by that same id. Each effect of that row carries an ESkillEffectType, which says what its
 * value counts for, and the row's animation number is read as an ESkillAnimType. The values are
 * thus the contract between data and code: changing one cuts the link to its row or its class.
 */
namespace Tallgrove.Allies;

/// <summary>
/// SkillInst hands a type to SkillValueHelper.GetTotalValue together with all the rows of the
/// skill, so the type is what selects a value, not the position of its row.
/// </summary>
public enum ESkillEffectType
{
    /// <summary>
    /// One row of type Unknown makes Init refuse the whole skill, not just that row. Damage is
    /// worked out from the owner's last hit, but Heal from 1, so its total is a share of MaxHP: 0.1
    /// of 105 is 10.5, rounded up to 11. A Heal total of zero or less heals nobody.
    /// </summary>
    Unknown = -1, Damage = 101, IngameCurrency = 102, Heal = 103, Critical_Damage = 104, Attack_Count = 105, Additional_Damage = 106, Buff_AttackDamage = 201,
    Buff_HP = 202, Buff_AttackSpeed = 203, Buff_MoveSpeed = 204, Buff_Capacity = 205, Buff_AttackSpeed_ByDuration = 301, Buff_Damage_ByDuration = 302,
    /// <summary>
    /// TicksEach divides the total of Object_Duration by an interval and rounds up, so 3 seconds at
    /// 0.7 give 5 ticks. This is the value of a row, apart from the Duration of a row, which ends
    /// the skill itself.
    /// </summary>
    Object_Duration = 401, OwnershipEffect_AttackDamage = 501, OwnershipEffect_HP = 502, OwnershipEffect_Capacity = 503,
}

/// <summary>How a friend moves with a skill: the value that its controller's <c>SkillValue</c> takes.</summary>
public enum ESkillAnimType { NonAnim = 0, Headbutt = 1, Tackle = 2, Tail_Attack = 3, Charge_Attack = 4, Scratch = 5, Bite = 6 }

/// <summary>
/// Each stage of each skill. The last two digits are the stage, so the stage before is one less. Those of six digits are
/// never used: they strengthen for as long as a friend has them.
/// </summary>
public enum ESkillType
{
    /// <summary>
    /// SkillInst.ID begins at -1 as well, so SkillType reads Unknown until Init has set an id.
    /// </summary>
    Unknown = -1,

    /// <summary>
    /// Reads as key and stage: 1010102 is key 10101 in SkillGenerator, stage 2. One less than a
    /// first stage, 1010100, is not defined, so Generate answers null for it.
    /// </summary>
    Critical_Scratch_1 = 1010101, Critical_Scratch_2 = 1010102, Critical_Scratch_3 = 1010103, Critical_Scratch_4 = 1010104,
    Scream_1 = 1020101, Scream_2 = 1020102, Scream_3 = 1020103, Scream_4 = 1020104,
    Bite_1 = 1030101, Bite_2 = 1030102, Bite_3 = 1030103, Bite_4 = 1030104,
    Tale_Slap_Brown_1 = 1040101, Tale_Slap_Brown_2 = 1040102, Tale_Slap_Brown_3 = 1040103, Tale_Slap_Brown_4 = 1040104,
    Headbutt_1 = 1050101, Headbutt_2 = 1050102, Headbutt_3 = 1050103, Headbutt_4 = 1050104,
    Healing_Roar_1 = 2010101, Healing_Roar_2 = 2010102, Healing_Roar_3 = 2010103, Healing_Roar_4 = 2010104,
    Dig_1 = 2020101, Dig_2 = 2020102, Dig_3 = 2020103, Dig_4 = 2020104,
    /// <summary>
    /// Runs the same class as Tale_Slap_Brown, though the keys 20301 and 10401 differ. What sets
    /// the two apart is the id and the row found by it.
    /// </summary>
    Tale_Slap_1 = 2030101, Tale_Slap_2 = 2030102, Tale_Slap_3 = 2030103, Tale_Slap_4 = 2030104,
    Bite_Azure_1 = 2040101, Bite_Azure_2 = 2040102, Bite_Azure_3 = 2040103, Bite_Azure_4 = 2040104,
    Critical_Scratch_Pinky_1 = 2050101, Critical_Scratch_Pinky_2 = 2050102, Critical_Scratch_Pinky_3 = 2050103, Critical_Scratch_Pinky_4 = 2050104,
    Tail_Sweep_1 = 3010101, Tail_Sweep_2 = 3010102, Tail_Sweep_3 = 3010103, Tail_Sweep_4 = 3010104,
    Toxic_Spit_1 = 3020101, Toxic_Spit_2 = 3020102, Toxic_Spit_3 = 3020103, Toxic_Spit_4 = 3020104,
    /// <summary>
    /// Shares Skill_Headbutt with the Headbutt ids, so a change to that class reaches both.
    /// </summary>
    Headbutt_Charge_1 = 3030101, Headbutt_Charge_2 = 3030102, Headbutt_Charge_3 = 3030103, Headbutt_Charge_4 = 3030104,
    Rock_Blast_1 = 3040101, Rock_Blast_2 = 3040102, Rock_Blast_3 = 3040103, Rock_Blast_4 = 3040104,
    Ice_Blast_1 = 3050101, Ice_Blast_2 = 3050102, Ice_Blast_3 = 3050103, Ice_Blast_4 = 3050104,
    Feather_Barrage_1 = 3060101, Feather_Barrage_2 = 3060102, Feather_Barrage_3 = 3060103, Feather_Barrage_4 = 3060104,
    Charge_Bash_1 = 4010101, Charge_Bash_2 = 4010102, Charge_Bash_3 = 4010103, Charge_Bash_4 = 4010104,
    Rage_Attack_1 = 4020101, Rage_Attack_2 = 4020102, Rage_Attack_3 = 4020103, Rage_Attack_4 = 4020104,
    Ground_Crash_1 = 4030101, Ground_Crash_2 = 4030102, Ground_Crash_3 = 4030103, Ground_Crash_4 = 4030104,
    Jump_Slash_1 = 4040101, Jump_Slash_2 = 4040102, Jump_Slash_3 = 4040103, Jump_Slash_4 = 4040104,
    Radioactivity_1 = 4050101, Radioactivity_2 = 4050102, Radioactivity_3 = 4050103, Radioactivity_4 = 4050104,
    Spine_Eruption_1 = 4060101, Spine_Eruption_2 = 4060102, Spine_Eruption_3 = 4060103, Spine_Eruption_4 = 4060104,
    Needle_Rain_1 = 4070101, Needle_Rain_2 = 4070102, Needle_Rain_3 = 4070103, Needle_Rain_4 = 4070104,
    Tricky_Gift_1 = 4080101, Tricky_Gift_2 = 4080102, Tricky_Gift_3 = 4080103, Tricky_Gift_4 = 4080104,
    Raptors_Spirit_1 = 5010101, Raptors_Spirit_2 = 5010102, Raptors_Spirit_3 = 5010103, Raptors_Spirit_4 = 5010104,
    /// <summary>
    /// Differs from Raptors_Spirit only in the digits just before the stage. Dividing by 100 keeps
    /// them, giving 50102 against 50101, and so two classes.
    /// </summary>
    Drago_Crusher_1 = 5010201, Drago_Crusher_2 = 5010202, Drago_Crusher_3 = 5010203, Drago_Crusher_4 = 5010204,
    Fire_Breath_1 = 5020101, Fire_Breath_2 = 5020102, Fire_Breath_3 = 5020103, Fire_Breath_4 = 5020104,
    Flame_Discharge_1 = 5020201, Flame_Discharge_2 = 5020202, Flame_Discharge_3 = 5020203, Flame_Discharge_4 = 5020204,
    Ice_Wave_1 = 5030101, Ice_Wave_2 = 5030102, Ice_Wave_3 = 5030103, Ice_Wave_4 = 5030104,
    Freeze_Spike_1 = 5030201, Freeze_Spike_2 = 5030202, Freeze_Spike_3 = 5030203, Freeze_Spike_4 = 5030204,
    ElectricShock_1 = 5040101, ElectircShock_2 = 5040102, ElectricShock_3 = 5040103, ElectricShock_4 = 5040104,
    Spark_Ball_1 = 5040201, Spark_Ball_2 = 5040202, Spark_Ball_3 = 5040203, Spark_Ball_4 = 5040204,
    Moonlight_Flash_1 = 5050101, Moonlight_Flash_2 = 5050102, Moonlight_Flash_3 = 5050103, Moonlight_Flash_4 = 5050104,
    Crescent_Slash_1 = 5050201, Crescent_Slash_2 = 5050202, Crescent_Slash_3 = 5050203, Crescent_Slash_4 = 5050204,
    Tail_Earthquake_1 = 5060101, Tail_Earthquake_2 = 5060102, Tail_Earthquake_3 = 5060103, Tail_Earthquake_4 = 5060104,
    Stone_Edge_1 = 5060201, Stone_Edge_2 = 5060202, Stone_Edge_3 = 5060203, Stone_Edge_4 = 5060204,
    /// <summary>
    /// This group has a single skill: 50702 is no key in SkillGenerator, and the same holds for
    /// 50802 after Deadly_Bloom.
    /// </summary>
    Spooky_Thorn_1 = 5070101, Spooky_Thorn_2 = 5070102, Spooky_Thorn_3 = 5070103, Spooky_Thorn_4 = 5070104,
    Deadly_Bloom_1 = 5080101, Deadly_Bloom_2 = 5080102, Deadly_Bloom_3 = 5080103, Deadly_Bloom_4 = 5080104,
    Azak_Breath_1 = 6010101, Azak_Breath_2 = 6010102, Azak_Breath_3 = 6010103, Azak_Breath_4 = 6010104,
    Azak_Roar_1 = 6010201, Azak_Roar_2 = 6010202, Azak_Roar_3 = 6010203, Azak_Roar_4 = 6010204,
    Lights_Verdict_1 = 6020101, Lights_Verdict_2 = 6020102, Lights_Verdict_3 = 6020103, Lights_Verdict_4 = 6020104,
    Helios_Embrace_1 = 6020201, Helios_Embrace_2 = 6020202, Helios_Embrace_3 = 6020203, Helios_Embrace_4 = 6020204,
    Sirens_Roar_1 = 6030101, Sirens_Roar_2 = 6030102, Sirens_Roar_3 = 6030103, Sirens_Roar_4 = 6030104,
    Aquatic_Bless_1 = 6030201, Aquatic_Bless_2 = 6030202, Aquatic_Bless_3 = 6030203, Aquatic_Bless_4 = 6030204,

    /// <summary>
    /// Ids up to 1000000 skip the table of kinds: SkillGenerator makes a Skill_PlayerBuff for each
    /// of them, and null if the owner is the player. What is strengthened, and by how much, must
    /// follow from the id and its row, as the class is the same.
    /// </summary>
    Passive_Attack_Power_1 = 900001, Passive_Attack_Power_2 = 900002, Passive_Attack_Power_3 = 900003, Passive_Attack_Power_4 = 900004, Passive_Attack_Power_5 = 900005,
    Passive_Attack_Power_6 = 900006, Passive_Attack_Power_7 = 900007, Passive_Attack_Power_8 = 900008, Passive_Attack_Power_9 = 900009, Passive_Attack_Power_10 = 900010,
    Passive_Attack_Power_11 = 900011, Passive_Attack_Power_12 = 900012, Passive_Attack_Power_13 = 900013, Passive_Attack_Power_14 = 900014, Passive_Attack_Power_15 = 900015,
    Passive_Attack_Power_16 = 900016, Passive_Attack_Power_17 = 900017, Passive_Attack_Power_18 = 900018, Passive_Attack_Power_19 = 900019, Passive_Attack_Power_20 = 900020,
    Passive_Capacity_1 = 901001, Passive_Capacity_2 = 901002, Passive_Capacity_3 = 901003, Passive_Capacity_4 = 901004, Passive_Capacity_5 = 901005,
    Passive_Capacity_6 = 901006, Passive_Capacity_7 = 901007, Passive_Capacity_8 = 901008, Passive_Capacity_9 = 901009, Passive_Capacity_10 = 901010,
    Passive_Capacity_11 = 901011, Passive_Capacity_12 = 901012, Passive_Capacity_13 = 901013, Passive_Capacity_14 = 901014, Passive_Capacity_15 = 901015,
    Passive_Capacity_16 = 901016, Passive_Capacity_17 = 901017, Passive_Capacity_18 = 901018, Passive_Capacity_19 = 901019, Passive_Capacity_20 = 901020,
    Passive_HP_1 = 902001, Passive_HP_2 = 902002, Passive_HP_3 = 902003, Passive_HP_4 = 902004, Passive_HP_5 = 902005,
    Passive_HP_6 = 902006, Passive_HP_7 = 902007, Passive_HP_8 = 902008, Passive_HP_9 = 902009, Passive_HP_10 = 902010,
    Passive_HP_11 = 902011, Passive_HP_12 = 902012, Passive_HP_13 = 902013, Passive_HP_14 = 902014, Passive_HP_15 = 902015,
    Passive_HP_16 = 902016, Passive_HP_17 = 902017, Passive_HP_18 = 902018, Passive_HP_19 = 902019, Passive_HP_20 = 902020,
    /// <summary>
    /// These lie below 1000000 too and take the same path as the 900000 ids. They end at 10 where
    /// the others reach 20, so 800011 is refused although 900011 is valid.
    /// </summary>
    OwnershipEffect_AttackDamage_1 = 800001, OwnershipEffect_AttackDamage_2 = 800002, OwnershipEffect_AttackDamage_3 = 800003,
    OwnershipEffect_AttackDamage_4 = 800004, OwnershipEffect_AttackDamage_5 = 800005, OwnershipEffect_AttackDamage_6 = 800006,
    OwnershipEffect_AttackDamage_7 = 800007, OwnershipEffect_AttackDamage_8 = 800008, OwnershipEffect_AttackDamage_9 = 800009,
    OwnershipEffect_AttackDamage_10 = 800010,
    /// <summary>
    /// The order here is damage, capacity, HP, but ESkillEffectType has HP at 502 and capacity at
    /// 503. An effect type can't be worked out from the id by counting; it has to come from the
    /// row.
    /// </summary>
    OwnershipEffect_Capacity_1 = 801001, OwnershipEffect_Capacity_2 = 801002, OwnershipEffect_Capacity_3 = 801003,
    OwnershipEffect_Capacity_4 = 801004, OwnershipEffect_Capacity_5 = 801005, OwnershipEffect_Capacity_6 = 801006,
    OwnershipEffect_Capacity_7 = 801007, OwnershipEffect_Capacity_8 = 801008, OwnershipEffect_Capacity_9 = 801009,
    OwnershipEffect_Capacity_10 = 801010,
    /// <summary>
    /// A further step needs its member here as well as its row, because Generate turns down an
    /// undefined number before it looks at any data.
    /// </summary>
    OwnershipEffect_HP_1 = 802001, OwnershipEffect_HP_2 = 802002, OwnershipEffect_HP_3 = 802003,
    OwnershipEffect_HP_4 = 802004, OwnershipEffect_HP_5 = 802005, OwnershipEffect_HP_6 = 802006,
    OwnershipEffect_HP_7 = 802007, OwnershipEffect_HP_8 = 802008, OwnershipEffect_HP_9 = 802009,
    OwnershipEffect_HP_10 = 802010,
}
