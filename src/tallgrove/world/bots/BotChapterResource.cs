/*
 * Runs the bots of one chapter from Init to Release. Init takes the shared context, listens for
 * its changes and starts a coroutine that copies bots from their prefabs, one every half second,
 * until each category reaches the count in the context. OnUpdate drives the bots in _bots and
 * _trialBots through Work, which also gives a bot a label when its object becomes active and takes
 * it away when it is hidden. Refresh passes changes on to the bots and rewrites their labels. Init
 * must come before Release, as both use _context.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>The helpers of one chapter: makes as many as the player has, lets them work, and labels those who can be seen.</summary>
public sealed partial class BotChapterResource : BehaviourBase
{
    private const float BOT_SPAWN_INTERVAL = 0.5f;

    [Set]
    private int _chapterID = 1;

    [Set]
    private BotHUDPool? _botHUDPool = null;

    [Set]
    private BotHUDCanvas? _botHUDCanvas = null;

    private readonly List<Bot> _bots = [];
    private BotSharedContext _context = null!;
    private Routine? _coGenerateBots;

    public int ChapterID => _chapterID;

    public void Init(BotSharedContext context)
    {
        _context = context;
        _context.OnChanged += Refresh;
        _botHUDPool.Alive()?.Init();
        SyncBotCount();
    }

    public void Release()
    {
        _context.OnChanged -= Refresh;
        // Generation stops before the list is emptied; otherwise it could go on adding bots that
        // nothing here would remove.
        this.ReleaseCoroutine(ref _coGenerateBots);
        ReleaseTrial();
        _bots.ForEach(Remove);
        _bots.Clear();
        _botHUDCanvas.Alive()?.Release();
        _botHUDPool.Alive()?.Release();
    }

    /// <summary>There may be more of them now.</summary>
    public void SyncBotCount() => this.SwapCoroutine(ref _coGenerateBots, Co_GenerateBots(_bots, _context, firstIndex: 0));

    /// <summary>They carry something else, or can do more.</summary>
    public void Refresh()
    {
        foreach (var bot in _bots)
            Refresh(bot);
        foreach (var bot in _trialBots)
            Refresh(bot);
    }

    public void SetVisibleHUD(bool isVisible) => _botHUDCanvas.Alive()?.Object.SetActive(isVisible);

    protected override void OnUpdate()
    {
        foreach (var bot in _bots)
            Work(bot);
        // While this is set the trial bots are left out, so neither their work nor their labels
        // move on.
        if (_isSayingGoodbye)
            return;
        foreach (var bot in _trialBots)
            Work(bot);
    }

    private void Work(Bot bot)
    {
        // Called for inactive bots too, so hiding a bot's object does not by itself end its turns.
        bot.Work();
        if (bot.IsLabelled != bot.Object.ActiveSelf)
            SetLabel(bot, bot.Object.ActiveSelf);
    }

    // ---- making them

    /// <summary>One after the other, carriers first.</summary>
    private IEnumerator Co_GenerateBots(List<Bot> bots, BotSharedContext context, int firstIndex)
    {
        var kinds = new[]
        {
            (EBotAbilityCategory.CargoBot, EResourceKey.CargoBot),
            (EBotAbilityCategory.HunterBot, EResourceKey.HunterBot),
        };
        foreach (var (category, key) in kinds)
        {
            // Starts from what is already there, so a restarted run adds only the missing bots:
            // with 2 present and a Count of 4 it makes index 2 and 3. Count is read anew after
            // each wait; a lower one removes nobody.
            for (var index = bots.Count(bot => bot.Category == category); index < context.GetBotWorldInst(category).Count; index++)
            {
                // Chapters count from 1 and the definitions from 0, hence the minus one.
                if (
                    StaticsBotResource.GetDefByIndex(key, _chapterID - 1) is not { } def
                    || !Assets.Load<Bot>(def.PrefabPath).Exists(out var template)
                )
                {
                    Log.Error($"[BotChapterResource] there is no {category} for chapter {_chapterID}: see BotResourceData");
                    // Ends this category only; the next one in kinds still gets its turn.
                    break;
                }
                var bot = Templates.Copy(template, Object);
                bot.WarpTo(FindPlace(bots.Count));
                bot.RotateTo(FindHome().Alive()?.Forward ?? default, 1);
                bot.Init(context, firstIndex + index);
                bots.Add(bot);
                yield return CoroutineUtil.WaitForSeconds(BOT_SPAWN_INTERVAL);
            }
        }
    }

    private static void Remove(Bot bot)
    {
        bot.Release();
        bot.Object.Destroy();
    }

    /// <summary>They come from their shop; where there is none, from the nearest nest house.</summary>
    private static SceneObject? FindHome()
    {
        if (BotSharedContext.GetBotShopTransform().Exists(out var shop))
            return shop;
        if (!BotSharedContext.GetPlayerTransform().Exists(out var player))
            return null;
        // With no nest house either, the player is the last resort.
        return BotSharedContext.GetHathcerTransform(player.Position).Alive() ?? player;
    }

    /// <summary>In a row before it.</summary>
    private static Vector3 FindPlace(int number)
    {
        const float GAP = 1.5f;
        const float DISTANCE = 4;
        // Numbers 0 to 3 stand at -2.25, -0.75, 0.75 and 2.25 to the right, a row centred for
        // four; later ones lengthen it on the right. Without a home the place is the zero vector.
        return FindHome().Exists(out var home) ? home.Position + home.Forward * DISTANCE + home.Right * ((number - 1.5f) * GAP) : default;
    }

    // ---- their labels

    private void Refresh(Bot bot)
    {
        bot.Refresh();
        if (!bot.IsLabelled || !_botHUDCanvas.Exists(out var labels))
            return;
        var capacity = (int)bot.Context.GetBotWorldInst(bot.Category).Capacity;
        labels.SetValues(bot.Category, bot.BotIndex, bot.Context.GetCurrencyValues(bot), capacity);
    }

    private void SetLabel(Bot bot, bool isVisible)
    {
        // Set first, because the Refresh below writes no values for a bot that is not labelled.
        bot.IsLabelled = isVisible;
        if (!isVisible)
        {
            _botHUDCanvas.Alive()?.RemoveHUD(bot.Category, bot.BotIndex);
            return;
        }
        if (!(_botHUDPool.Alive()?.Get()).Exists(out var label))
            return;
        label.Init(bot.Model.CenterPivot, bot.Context.GetBotWorldInst(bot.Category).NameLocaleKey);
        _botHUDCanvas.Alive()?.AddHUD(bot.Category, bot.BotIndex, label);
        Refresh(bot);
    }
}
