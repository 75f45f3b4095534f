/*
 * Keeps quest givers in step with their quests, and hides people in the field on demand. Quest
 * calls set a mark in _quests, and Refresh turns the first entry into a sign, the state of the
 * trigger and whether he is there at all. The trigger reports the player, who is met once per
 * visit. NpcVisibilityService counts nested hides and passes one push or pop to the NPCs and
 * ambient characters at the outermost pair, so each BeginHide needs its EndHide.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Somebody in the field who has favours to ask. He comes when he has one, and goes when he has none.</summary>
public sealed class NPC : BehaviourBase
{
    private const float TriggerCircleSize = 4;

    private enum EMark
    {
        None,
        Offer,
        Return,
    }

    private static readonly Dictionary<int, NPC> _npcDict = Restart.Emptied(new Dictionary<int, NPC>());

    [Set]
    private int _id = -1;

    [Set]
    private int _speechBubbleGroupID = 0;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private SceneObject? _exclamationMark = null;

    [Set]
    private SceneObject? _questionMark = null;

    [Set]
    private SceneObject? _nameText = null;

    [Set]
    private SceneObject? _speechBubblePoint = null;

    [Set]
    private string _localeKey = "";

    /// <summary>The first is the one that he speaks of. The others wait.</summary>
    private readonly OrderedDictionary<int, EMark> _quests = [];
    /// <summary>
    /// The models that PushHide switched off, and no others: one that was off before stays off
    /// after PopHide.
    /// </summary>
    private readonly List<Model> _hidden = [];
    private SmartSpeechBubbleHandler? _speechBubbleHandler;
    private Action? _onEnter;
    private Action? _disposableEvtOnExit;
    private int _hideRefCount;
    private bool _hasMetPlayer;

    /// <summary>
    /// A destroyed NPC still in the table counts as not found, even though npc is then not null.
    /// </summary>
    public static bool TryGetNPC(int id, [NotNullWhen(true)] out NPC? npc) => _npcDict.TryGetValue(id, out npc) && npc.Exists();

    public static IEnumerable<NPC> EnumerateAll() => _npcDict.Values;

    public int ID
    {
        get => _id;
        init => _id = value;
    }
    public string NameLocale => _localeKey.Locale();

    /// <summary>The player comes near. Each handler once.</summary>
    public event Action? OnEnter
    {
        // Taking the handler off first keeps it in once; one that is added again moves to the end.
        add => _onEnter = _onEnter - value + value;
        remove => _onEnter -= value;
    }

    /// <summary>The next time that the player goes.</summary>
    public event Action? DisposableEvtOnExit
    {
        add => _disposableEvtOnExit = _disposableEvtOnExit - value + value;
        remove => _disposableEvtOnExit -= value;
    }

    // ---- what his quests tell him

    public void OnQuestReady(int questId) => SetMark(questId, EMark.Offer);

    public void OnQuestActivate(int questId) => SetMark(questId, EMark.None);

    public void OnQuestCondFulfilled(int questId) => SetMark(questId, EMark.Return);

    public void OnQuestComplete(int questId)
    {
        if (!_quests.Remove(questId))
            return;
        _speechBubbleHandler?.Expire();
        _speechBubbleHandler = null;
        Refresh();
    }

    public void OnQuestProceed()
    {
        if (_speechBubbleGroupID == 0)
            return;
        _speechBubbleHandler ??= SpeechBubbleManager.CreateSmartHandler(
            _speechBubbleGroupID,
            _speechBubblePoint.Alive() ?? _exclamationMark.Alive() ?? Object
        );
        _speechBubbleHandler?.Play();
    }

    private void SetMark(int questId, EMark mark)
    {
        // A new quest goes to the end and a known one keeps its place. With 7 and 9 both on offer
        // in that order, activating 7 leaves him without a sign, and the offer of 9 shows once 7
        // is complete.
        _quests[questId] = mark;
        Refresh();
    }

    private void Refresh()
    {
        var mark = _quests.Count > 0 ? _quests.GetAt(0).Value : EMark.None;
        _exclamationMark.Alive()?.SetActive(mark == EMark.Offer);
        _questionMark.Alive()?.SetActive(mark == EMark.Return);
        // While the first quest is under way its mark is None, so the trigger is off and he cannot
        // be met.
        _triggerReceiver.Alive()?.Object.SetActive(mark != EMark.None);
        Object.SetActive(_quests.Count > 0);
    }

    // ---- in the field

    protected override void OnCreate()
    {
        // The first live NPC keeps the ID. A second one is logged and gets no trigger handlers; a
        // destroyed one is replaced.
        if (_npcDict.TryGetValue(_id, out var other) && other.Exists())
        {
            Log.Error($"[{nameof(NPC)} - Init] Already exist NPC. (ID: {_id})");
            return;
        }
        _npcDict[_id] = this;
        // Without a trigger Refresh is skipped too, so he is not switched off at the start for
        // having no quest.
        if (!_triggerReceiver.Exists())
            return; // somebody whom nobody has to meet
        _triggerReceiver.Object.LocalScale = new Vector3(TriggerCircleSize);
        _triggerReceiver.Init();
        _triggerReceiver.OnPlayerHere += OnPlayerHere;
        _triggerReceiver.OnPlayerLeft += OnPlayerLeft;
        // With no quest yet this switches him off. He is in the table already, so he can still be
        // found and told of a quest, which switches him on.
        Refresh();
    }

    protected override void OnStart()
    {
        if (_nameText.Exists() && _nameText.GetInChildren<Label>(includeInactive: true).Exists(out var label))
            LocaleHelper.Localize(label, _localeKey);
    }

    protected override void OnDestroy()
    {
        // A second NPC with the same ID must not take the first one's entry away.
        if (_npcDict.GetValueOrDefault(_id) == this)
            _npcDict.Remove(_id);
        _triggerReceiver.Alive()?.Release();
        _speechBubbleHandler?.Expire();
    }

    /// <summary>Also for who came while something else was shown.</summary>
    private void OnPlayerHere(PlayableCharacter player)
    {
        // The visit is not marked as met while the field cannot serve, so a later call in the same
        // visit can still count.
        if (_hasMetPlayer || !FieldAttention.CanServe)
            return;
        _hasMetPlayer = true;
        EventCollector.AddEventCount(EGlobalEventType.FindNPC, eventParam: _id);
        Guard.TellAll(_onEnter);
    }

    private void OnPlayerLeft()
    {
        _hasMetPlayer = false;
        Guard.TellOnce(ref _disposableEvtOnExit);
    }

    // ---- behind the scenes

    public void PushHide()
    {
        if (_hideRefCount++ > 0)
            return;
        foreach (var model in Object.GetAllInChildren<Model>(includeInactive: true))
            if (model.Enabled)
                _hidden.Add(model);
        Show(false);
    }

    public void PopHide()
    {
        // Passes over a pop without a push, which EndHide sends to those who registered after
        // BeginHide. After two pushes the first pop leaves 1 and he stays hidden.
        if (_hideRefCount < 1 || --_hideRefCount > 0)
            return;
        // Before the clearing, as Show goes through _hidden.
        Show(true);
        _hidden.Clear();
    }

    private void Show(bool isVisible)
    {
        foreach (var model in _hidden)
            model.Enabled = isVisible;
        _nameText.Alive()?.SetActive(isVisible);
        _triggerReceiver.Alive()?.SetEnable(isVisible);
    }
}

/// <summary>Clears the field of people while a film plays there.</summary>
public static class NpcVisibilityService
{
    private static int _hideRefCount;

    /// <summary>
    /// A count left over from before a restart would make the next BeginHide skip its pushes.
    /// </summary>
    static NpcVisibilityService() => Restart.Register(static () => _hideRefCount = 0);

    public static bool IsHidden => _hideRefCount > 0;

    public static void BeginHide()
    {
        if (_hideRefCount++ == 0)
        {
            foreach (var npc in NPC.EnumerateAll())
                npc.PushHide();
            foreach (var npc in AmbientNpcBehaviour.EnumerateAll())
                npc.PushHide();
        }
    }

    public static void EndHide()
    {
        if (_hideRefCount < 1)
        {
            Log.Warning($"[{nameof(NpcVisibilityService)}] EndHide called without BeginHide.");
            return;
        }
        if (--_hideRefCount > 0)
            return;
        foreach (var npc in NPC.EnumerateAll())
            npc.PopHide();
        foreach (var npc in AmbientNpcBehaviour.EnumerateAll())
            npc.PopHide();
    }
}
