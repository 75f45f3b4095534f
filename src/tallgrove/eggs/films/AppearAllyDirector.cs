/*
 * Stages the appearance of one ally. PrepareResources fills three caches keyed by AllyDef, Play
 * picks the ally's own stage or else the default one, and the remaining director calls go to the
 * stage picked last. Init hands this director to the default stage, and copied stages get the same
 * call in MakeSet. Models go out through GetModel and come back through ReturnModel, but their
 * cache entry stays while they are out.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Lets friends appear, each on its own stage or on the common one. Whoever was there once is kept.</summary>
public sealed class AppearAllyDirector : BehaviourBase, IDirector<AppearAllyDirectInfo>
{
    [Set]
    private SceneObject _modelPoolTF = null!;

    [Set]
    private SceneObject _directSetPoolTF = null!;

    [Set]
    private AppearAllyDirectSet _defaultSet = null!;

    private readonly Dictionary<AllyDef, Sprite> _thumbnailDict = [];
    private readonly Dictionary<AllyDef, RaptorModel> _modelPoolDict = [];
    private readonly Dictionary<AllyDef, AppearAllyDirectSet> _customDirectSetPoolDict = [];
    private AppearAllyDirectSet? _pickedDirectSet;

    public bool IsPlaying => _pickedDirectSet is { IsPlaying: true };
    public bool IsSkipPointPassed => _pickedDirectSet is { IsSkipPointPassed: true };
    public bool IsFinishPointPassed => _pickedDirectSet is { IsFinishPointPassed: true };

    public void Init() => _defaultSet.Init(this);

    /// <summary>Side by side. What cannot be loaded is replaced, and holds nobody up.</summary>
    public void PrepareResources(IReadOnlyCollection<AllyDef> allies, Action onDone)
    {
        // The loop itself holds one count, so a load that ends at once cannot bring the number to
        // zero while others are still to be started. Two allies with nothing cached and both paths
        // set make 5: the loop gives back one and the four loads the rest. With no allies onDone
        // runs before this method returns.
        var left = 1;
        foreach (var ally in allies)
        {
            Load(_thumbnailDict, ally, ally.ThumbnailPath, static thumbnail => thumbnail);
            // An ally with its own stage gets no model loaded here, only the stage.
            if (ally.GachaDirectSetPath.Length > 0)
                Load(_customDirectSetPoolDict, ally, ally.GachaDirectSetPath, MakeSet);
            else
                Load(_modelPoolDict, ally, ally.ModelPath, MakeModel);
        }
        Finish();

        void Load<T>(Dictionary<AllyDef, T> known, AllyDef ally, string path, Func<T, T> make)
            where T : class
        {
            if (path.Length == 0 || known.ContainsKey(ally))
                return;
            left++;
            ResourceLoader.LoadAsync<T>(
                path,
                asset =>
                {
                    // Asked again because another load for the same ally may have ended meanwhile;
                    // the first copy is kept. A null asset leaves no entry, so the getters fall
                    // back to their defaults, and it is still counted as finished.
                    if (asset is not null && !known.ContainsKey(ally))
                        known[ally] = make(asset);
                    Finish();
                }
            );
        }

        void Finish()
        {
            if (--left == 0)
                onDone();
        }
    }

    public bool Play(AppearAllyDirectInfo directInfo)
    {
        // The stage of the last scene is cleared before the choice, even when the same one is
        // picked again.
        _pickedDirectSet.Alive()?.ClearState();
        _pickedDirectSet = _customDirectSetPoolDict.GetValueOrDefault(directInfo.AllyDef, _defaultSet);
        // Leaves just the picked stage active, whether it is a custom one or the default below.
        foreach (var set in _customDirectSetPoolDict.Values)
            set.Object.SetActive(set == _pickedDirectSet);
        _defaultSet.Object.SetActive(_defaultSet == _pickedDirectSet);
        return _pickedDirectSet.Play(directInfo);
    }

    public void Skip() => _pickedDirectSet.Alive()?.Skip();

    public void UpdateDirect() => _pickedDirectSet.Alive()?.UpdateDirect();

    public void StopSFXFromEvent() => _pickedDirectSet.Alive()?.StopSFXFromEvent();

    public void StopSubBGM() => _pickedDirectSet.Alive()?.StopSubBGM();

    public void ClearState() => _pickedDirectSet.Alive()?.ClearState();

    /// <summary>Where there is none, somebody stands in.</summary>
    public RaptorModel? GetModel(AllyDef ally)
    {
        if (!_modelPoolDict.ContainsKey(ally) && AllyHelper.GetDefaultAllyModel() is { } standIn)
            _modelPoolDict[ally] = MakeModel(standIn);
        return _modelPoolDict.GetValueOrDefault(ally);
    }

    public void ReturnModel(RaptorModel? model)
    {
        if (!model.Exists())
            return;
        // Only the place changes: the model never left the cache, so the next GetModel finds it
        // again.
        model.Object.SetParent(_modelPoolTF, keepPlace: false);
        model.Object.SetActive(false);
    }

    public Sprite? GetThumbnail(AllyDef ally) => _thumbnailDict.GetValueOrDefault(ally) ?? AllyHelper.GetDefaultAllyThumbnail();

    private RaptorModel MakeModel(RaptorModel template)
    {
        var model = Templates.Copy(template, _modelPoolTF);
        (model.Object.LocalPosition, model.Object.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        // The copy takes the layer of this director's object, whatever the template had.
        model.SetLayerWithChildren(Object.Layer);
        model.Object.SetActive(false);
        return model;
    }

    private AppearAllyDirectSet MakeSet(AppearAllyDirectSet template)
    {
        var set = Templates.Copy(template, _directSetPoolTF);
        set.Init(this);
        set.Object.SetActive(false);
        return set;
    }
}
