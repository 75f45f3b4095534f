/*
 * Declares the row types for enemies: stats, drops and art paths. EnemyUnitData and
 * SuddenEnemyData name their drops by number, and SuddenEnemyData reaches its stats through
 * stat_id, so a caller has to join the rows. Types differ between the classes: max_damage is a
 * float in EnemyUnitData but an int in SuddenEnemyStatData, so shared code has to convert.
 */
namespace Corvane.Statics;

public class EnemyDropItemData : Data
{
    public int amount_l;
    public int amount_m;
    public int amount_s;
    public int amount_xl;
    public int amount_xxl;
    public int amount_xxxl;
    public int group;
    public int item_type;
    /// <summary>
    /// Stored beside the amount columns and not calculated from them, so changing one of those does
    /// not update it.
    /// </summary>
    public int total_item_value;
}

public class EnemyResourceData : Data
{
    public int type;
    public string prefab_path = "";
    public string thumbnail_path = "";
}

public class EnemyUnitData : Data
{
    public int ab_test_group;
    public int defense;
    public int drop_item_key;
    public int exp;
    public int hp;
    public int rarity;
    public int status_effect_resist_id;
    public int type;
    public int zone_id;
    public float attack_delay;
    public float combat_power;
    public float detect_range;
    public float gen_delay_sec;
    public float hp_regen_ratio;
    public float hp_regen_sec;
    public float max_damage;
    public float min_damage;
    public float move_speed;
    public float radius;
    public float range;
    public bool is_offline_regen;
    public bool show_delay_time;
    public string name = "";
    public string name_locale = "";
    public string story_locale = "";
}

public class SuddenEnemyData : Data
{
    public int drop_item_group_id;
    public int group_id;
    public int max_stage;
    public int stat_id;
    public int type;
}

public class SuddenEnemyDropItemData : Data
{
    public int amount_l;
    public int amount_m;
    public int amount_s;
    public int amount_xl;
    public int amount_xxl;
    public int amount_xxxl;
    public int group_id;
    public int total_item_value;
    public int type;
}

public class SuddenEnemyStatData : Data
{
    public int exp;
    public int hp;
    public int max_damage;
    public int min_damage;
    public int status_effect_resist_id;
    /// <summary>
    /// Matched to a column spelled attack_dealy, while EnemyUnitData uses attack_delay; code that
    /// goes by field name has to handle both.
    /// </summary>
    public float attack_dealy;
    public float detect_range;
    public float hp_regen_ratio;
    public float hp_regen_sec;
    public float move_speed;
    public float radius;
    public float range;
}
