namespace Corvane.Statics;

public class EnemyDropItemData : Data
{
    public int amount_l, amount_m, amount_s, amount_xl, amount_xxl, amount_xxxl, group, item_type, total_item_value;
}

public class EnemyResourceData : Data
{
    public int type;
    public string prefab_path = "", thumbnail_path = "";
}

public class EnemyUnitData : Data
{
    public int ab_test_group, defense, drop_item_key, exp, hp, rarity, status_effect_resist_id, type, zone_id;
    public float attack_delay, combat_power, detect_range, gen_delay_sec, hp_regen_ratio, hp_regen_sec, max_damage, min_damage, move_speed, radius,
        range;
    public bool is_offline_regen, show_delay_time;
    public string name = "", name_locale = "", story_locale = "";
}

public class SuddenEnemyData : Data
{
    public int drop_item_group_id, group_id, max_stage, stat_id, type;
}

public class SuddenEnemyDropItemData : Data
{
    public int amount_l, amount_m, amount_s, amount_xl, amount_xxl, amount_xxxl, group_id, total_item_value, type;
}

public class SuddenEnemyStatData : Data
{
    public int exp, hp, max_damage, min_damage, status_effect_resist_id;
    public float attack_dealy, detect_range, hp_regen_ratio, hp_regen_sec, move_speed, radius, range;
}
