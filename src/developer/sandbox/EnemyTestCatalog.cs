/*
 * Builds the list of enemies that can be spawned for testing, from the enemy table: one entry per
 * type, and only where the asset exists. The list is copied once and stays fixed, because an
 * entry's position in it is the index that the spawner and the panel use.
 */
namespace Tallgrove.Developer;

/// <summary>Every enemy that the game has a body for, in the order of their table.</summary>
public sealed class EnemyTestCatalog
{
    private const string LOOKS = "Enemies/";

    /// <param name="AssetPath">Its looks.</param>
    public sealed record Entry(EEnemyType EnemyType, string DisplayName, string AssetPath)
    {
        /// <summary>
        /// A blank search matches every entry. Otherwise one hit in any of the three texts is
        /// enough.
        /// </summary>
        public bool IsFound(string search) =>
            string.IsNullOrWhiteSpace(search)
            || DisplayName.Contains(search, StringComparison.OrdinalIgnoreCase)
            || EnemyType.ToString().Contains(search, StringComparison.OrdinalIgnoreCase)
            || AssetPath.Contains(search, StringComparison.OrdinalIgnoreCase);
    }

    private readonly List<Entry> _entries;

    public EnemyTestCatalog(IEnumerable<Entry> entries) => _entries = [.. entries];

    public IReadOnlyList<Entry> Entries => _entries;

    /// <summary>
    /// The first row of a type wins, so later rows of that type are dropped along with their names.
    /// </summary>
    public static EnemyTestCatalog FromTable() =>
        new(
            DataBase
                .GetValues<EnemyUnitData>()
                .DistinctBy(static row => row.type)
                .Select(static row => new Entry((EEnemyType)row.type, row.name, LOOKS + (EEnemyType)row.type))
                .Where(static entry => Assets.Has(entry.AssetPath))
        );
}
