/*
 * Shows one egg or a package of them on the timeline of the base class. Copies are pooled by model
 * path, and each play puts out as many as there are pivots. PrepareResources has to fill the pool
 * first, or TryReadyPlay refuses the scene.
 */
namespace Tallgrove.Eggs;

/// <summary>Eggs hatch: one, or a heap of ten.</summary>
public sealed class EggHatchDirector : DirectorBase<EggHatchDirectInfo>
{
    /// <summary>
    /// Sizes below this, such as 9, play the single scene with one egg.
    /// </summary>
    private const int PACKAGED_CONDITION_COUNT = 10;

    [Set]
    private List<AppearAllyRarityFX> _rarityFXList = [];

    [Set]
    private Timeline _singleSet = null!;

    [Set]
    private Timeline _pakcageSet = null!;

    [Set]
    private SceneObject _eggPoolTF = null!;

    [Set]
    private SceneObject _singleEggPivotTF = null!;

    [Set]
    private List<SceneObject> _packageEggPivotTFList = [];

    private readonly Dictionary<string, List<GachaEggObject>> _eggPoolDict = [];
    private readonly List<GachaEggObject> _usingEggList = [];
    private AudioPlayInfo _brightScreenSFXPlayInfo;

    public void PrepareResources(EggHatchDirectInfo directInfo, Action onDone)
    {
        var path = directInfo.EggDef.GachaModelPath;
        var eggs = _eggPoolDict.GetOrAdd(path, static _ => []);
        // Only the difference is copied: with ten pivots and one egg in the pool, nine are
        // missing.
        var missing = Pivots(directInfo).Count - eggs.Count;
        // Without a path there is nothing to load; the pool stays empty and the scene is refused
        // later.
        if (missing <= 0 || path.Length == 0)
        {
            onDone();
            return;
        }
        ResourceLoader.LoadAsync<GachaEggObject>(
            path,
            template =>
            {
                // If the template does not exist no egg is added, but onDone is still told, so the
                // caller does not wait forever.
                for (; template.Exists() && missing > 0; missing--)
                    eggs.Add(PutAway(Templates.Copy(template, _eggPoolTF)));
                onDone();
            }
        );
    }

    protected override bool TryReadyPlay(EggHatchDirectInfo directInfo)
    {
        // Done before the check, so a refused scene leaves no eggs of the last one on stage.
        foreach (var egg in _usingEggList)
            PutAway(egg);
        _usingEggList.Clear();
        var pivots = Pivots(directInfo);
        if (!_eggPoolDict.TryGetValue(directInfo.EggDef.GachaModelPath, out var eggs) || eggs.Count < pivots.Count)
            return false;
        var isPackage = IsPackage(directInfo);
        // Has to be set before this returns true, as the base class then reads the signals of this
        // timeline.
        _director.Timeline = isPackage ? _pakcageSet : _singleSet;
        for (var i = 0; i < pivots.Count; i++)
        {
            eggs[i].SetParent(pivots[i]);
            eggs[i].Object.SetActive(true);
            // The eggs stay in their pool list as well; this one only notes which must be put away
            // next time.
            _usingEggList.Add(eggs[i]);
        }
        foreach (var effect in _rarityFXList)
            effect.SetRarity(directInfo.MaxRarityType);
        return true;
    }

    /// <summary>The timeline calls it.</summary>
    public void PlayBrightScreenSFX()
    {
        if (!IsSkipPointPassed)
            _brightScreenSFXPlayInfo = AudioHelper.PlaySFX(SoundData.BrightScreen);
    }

    protected override void OnStopSFXFromEvent() => _brightScreenSFXPlayInfo.Stop();

    private static bool IsPackage(EggHatchDirectInfo directInfo) => directInfo.PackageSize >= PACKAGED_CONDITION_COUNT;

    private IReadOnlyList<SceneObject> Pivots(EggHatchDirectInfo directInfo) =>
        IsPackage(directInfo) ? _packageEggPivotTFList : [_singleEggPivotTF];

    private GachaEggObject PutAway(GachaEggObject egg)
    {
        egg.SetParent(_eggPoolTF);
        egg.Object.SetActive(false);
        return egg;
    }
}
