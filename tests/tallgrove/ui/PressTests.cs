/*
 * Finds the concrete popup types in the assembly of PopupManager by reflection and runs one random
 * press test per type. ContextOf and Fill build a context whose callbacks lead to Note,
 * TryCreatePopup makes the popup, and twelve rounds of showing, pressing and hiding follow. Note
 * collects in _tooLate the callbacks that come while the visible views are no longer interactable.
 * The ground button from the constructor lies behind it all, and one last press on it shows that
 * nothing still covers the screen.
 */
using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tallgrove.Tests.UI;

/// <summary>
/// Random presses on every popup that the game has, while it comes, stays and goes. A new popup is part of it by existing.
/// </summary>
public sealed class PressTests : IDisposable
{
    private readonly Stage _stage = new(seed: 7);
    private readonly List<string> _tooLate = [];
    private string _name = "";
    /// <summary>
    /// Set back to zero before the last tap, because random presses may reach the ground too.
    /// </summary>
    private int _presses;

    public PressTests()
    {
        Tables.Load();
        var ground = new SceneObject("Ground");
        ground.Add<Canvas>();
        ground.Add<Image>();
        ground.Add<Button>().Clicked.Add(() => _presses++);
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Each type travels as its full name, which the test turns back into a type through the same
    /// assembly.
    /// </summary>
    public static TheoryData<string> Popups =>
        [
            .. typeof(PopupManager)
                .Assembly.GetTypes()
                .Where(static type => type.IsAssignableTo(typeof(IPopup)) && !type.IsAbstract)
                .Select(static type => type.FullName!),
        ];

    [Theory]
    [MemberData(nameof(Popups))]
    public void NoActionRunsTwiceAndTheScreenStaysFree(string name)
    {
        // Sample reads this to choose an offer, so it must be set before Fill.
        _name = name;
        var type = typeof(PopupManager).Assembly.GetType(name)!;
        var context = ContextOf(type);
        Fill(context);
        // Invoke writes the out parameter back into this array, so the popup is read from index 1
        // after the call.
        var arguments = new object?[] { context, null };
        typeof(PopupManager).GetMethod(nameof(PopupManager.TryCreatePopup))!.MakeGenericMethod(type).Invoke(null, arguments);
        var popup = (IPopup)arguments[1]!;

        for (var round = 0; round < 12; round++)
        {
            if (type.GetProperty("Data")?.GetValue(popup) is { } data)
                Fill(data);
            // Rounds 3, 7 and 11 appear without animation, and rounds 1, 5 and 9 are hidden
            // without it; the others animate both ways.
            popup.Show(skipAnim: round % 4 == 3);
            bool IsSeenOrGone() =>
                !popup.IsShowing || SceneObject.Find<PopupManagerBehaviour>()!.TF.Children.Any(static view => view.ActiveSelf);
            // Round 0 skips the wait, so its presses fall right after Show. A popup that has
            // closed itself also ends the wait.
            if (round > 0)
                Assert.True(_stage.PlayUntil(IsSeenOrGone, 2000));
            if (round == 1)
                Assert.Empty(DeadButtons.Find());
            for (var press = 0; press < 25; press++)
            {
                _stage.Tap(Dice.Range(0, 3) == 0 ? new Vector2(Dice.Range(0f, 720), Dice.Range(0f, 1280)) : SomeButton());
                _stage.Play(Dice.Range(0f, 0.1f));
            }
            if (popup.IsShowing)
                popup.Hide(skipAnim: round % 4 == 1);
            Assert.True(_stage.PlayUntil(() => !popup.IsShowing, 5));
        }
        Assert.True(
            _tooLate.Count == 0,
            $"{type.Name} calls {string.Join(", ", _tooLate.Distinct())} while it closes: call back first, then Hide()"
        );

        _stage.Play(1); // the last press may have led to another page
        PopupManager.HideAllPopup();
        _stage.Play(2);
        _presses = 0;
        _stage.Tap(new Vector2(360, 640));
        Assert.Equal(1, _presses);
    }

    private static Vector2 SomeButton()
    {
        var buttons = SceneObject.FindAll<Button>();
        return buttons[Dice.Range(0, buttons.Count)].Object.Rect!.Centre;
    }

    private static object ContextOf(Type popup)
    {
        // Climbs the base types up to PopupBase, whose first type argument is the context type. A
        // popup without that base would run off the end of the chain and throw.
        var at = popup;
        while (!at.IsGenericType || at.GetGenericTypeDefinition() != typeof(PopupBase<,,,>))
            at = at.BaseType!;
        var type = at.GenericTypeArguments[0];
        // Without a public parameterless constructor the object is made with no constructor run,
        // so its members hold defaults until Fill sets them.
        return type.GetConstructor(Type.EmptyTypes) is null ? RuntimeHelpers.GetUninitializedObject(type) : Activator.CreateInstance(type)!;
    }

    /// <summary>Gives it something to show, and callbacks that notice when they come from a popup that is closing.</summary>
    private void Fill(object target)
    {
        foreach (var property in target.GetType().GetProperties().Where(static property => property.CanWrite))
            if (Sample(property.PropertyType, property.Name) is { } value)
                property.SetValue(target, value);
        var fields = target.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public).Where(static field => !field.IsInitOnly);
        foreach (var field in fields)
            if (Sample(field.FieldType, field.Name) is { } value)
                field.SetValue(target, value);
    }

    private static HuntingEventInst Hunt()
    {
        var document = new HuntingEventSaveData();
        var hunt = new HuntingEventInst(
            StaticsHuntingEvent.Get(100)!,
            document,
            document.CreateStartedSegment(100, 100, Time.UtcNow, Time.UtcNow.AddDays(1))
        );
        hunt.CalcRanking();
        return hunt;
    }

    /// <summary>
    /// Chooses by name first and by type after that, so ViewPath gets a path although other strings
    /// get a locale key. Null tells Fill to leave the member alone.
    /// </summary>
    private object? Sample(Type type, string name)
    {
        if (name is nameof(PopupContextBase.OnShow) or nameof(PopupContextBase.OnHide))
            return null; // no press leads to these
        if (name == nameof(SaleEventStartPopup.PopupContext.ViewPath))
            return "LiveOps/Sale/Winter/SaleStartPopupView";
        if (type == typeof(PiggyBank))
            return new PiggyBank(
                StaticsPiggyBankEvent.Get(100)!,
                new LiveOpsEventRemoteConfig(1, 100, 1, Time.UtcNow, DateTime.MaxValue),
                new PiggyBankSaveData()
            );
        if (type == typeof(HuntingEventInst))
            return Hunt();
        if (type == typeof(HuntingSpecialOfferDef))
            return StaticsHuntingSpecialOffer.GetAll().First(offer => offer.IsMixed == _name.Contains("Mixed"));
        if (type == typeof(IReadOnlyList<IShopProduct>))
            return ShopManager.GetFilteredProducts(EShopCategory.HE_GOAT_SPECIAL_OFFER_MIXED_3);
        if (type == typeof(IReadOnlyList<ProgressionViewData>))
            return StaticsHuntingProgress.GetGroup(1)!.Select(static (step, i) => new ProgressionViewData(i, step)).ToList();
        if (type == typeof(string))
            return LocaleKey.DL_POPUP_OK;
        if (type == typeof(EggCollectRVController))
            return new EggCollectRVController(new EggCollectSaveData());
        if (type == typeof(PassBase))
            return new BattlePass();
        // Takes the first value above zero: None = 0, A = 1, B = 2 gives A. An enum without one
        // would make First throw.
        if (type.IsEnum)
            return Enum.GetValues(type).Cast<object>().First(value => Convert.ToInt32(value) > 0);
        if (
            type.IsAssignableTo(typeof(Delegate))
            && type.GetMethod("Invoke") is { } invoke
            && (invoke.ReturnType == typeof(void) || invoke.ReturnType == typeof(bool))
        )
        {
            // Builds a callback of the wanted signature that ignores its arguments. One named
            // CanBuy that takes a string and returns a bool becomes: call Note("CanBuy"), then
            // return true, since a block yields its last expression.
            Expression body = Expression.Call(Expression.Constant(this), nameof(Note), null, Expression.Constant(name));
            if (invoke.ReturnType == typeof(bool))
                body = Expression.Block(body, Expression.Constant(true));
            return Expression
                .Lambda(type, body, invoke.GetParameters().Select(static parameter => Expression.Parameter(parameter.ParameterType)))
                .Compile();
        }
        return null;
    }

    internal void Note(string name)
    {
        // A call is late when there are active views and each of them has a CanvasGroup that is
        // not interactable. Any is needed because All holds for an empty sequence, which would
        // blame calls made with no view on screen.
        var views = SceneObject.Find<PopupManagerBehaviour>()!.TF.Children.Where(static view => view.ActiveSelf);
        if (views.Any() && views.All(static view => view.Get<CanvasGroup>() is { Interactable: false }))
            _tooLate.Add(name);
    }
}
