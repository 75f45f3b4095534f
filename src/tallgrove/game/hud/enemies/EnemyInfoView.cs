/*
 * Shows a panel over a fighting enemy with its health, bite and loot, and a sign with a countdown
 * where one fell. EnemyInfoPanelPoolObj carries an EnemyInfoView: OnGenerate initialises the view,
 * SetParentAndScale hangs the panel on an enemy, and its late update can slide the view away from
 * the rest of the main screen. Callers then feed the view through SetInfo, which opens it and
 * restarts the countdown that closes it. The view passes loot on to its DropItemViews.
 * Footboard_Timer works apart from these and steers the WorldView that it lies in.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>How an enemy compares with the player.</summary>
public enum EEnemyDifficultyType
{
    Unknown = 0,
    Weak = 1,
    Normal = 2,
    Hard = 3,
    Deadly = 4,
}

public sealed class EnemyDifficultyColor
{
    [Set]
    private EEnemyDifficultyType _type = EEnemyDifficultyType.Unknown;

    [Set]
    private Colour _color = Colour.White;

    public EEnemyDifficultyType Type => _type;
    public Colour Color => _color;
}

/// <summary>
/// Over an enemy that fights: its health, how hard it bites, and what it carries. It goes by itself when the fight is over.
/// </summary>
public sealed partial class EnemyInfoView : UIBase
{
    /// <summary>
    /// Counted from the latest SetInfo, not from the opening, so an enemy whose numbers keep coming
    /// stays labelled.
    /// </summary>
    private const float MAX_SHOWING_TIME = 5;

    /// <summary>
    /// Indexed by the value of EEnemyDifficultyType, so the order here must follow the enum. The
    /// empty first entry only fills the place of Unknown, which SetDifficulty turns away.
    /// </summary>
    private static readonly string[] s_difficultyKeys =
    [
        "",
        LocaleKey.DIFFICULTY_WEAK,
        LocaleKey.DIFFICULTY_NORMAL,
        LocaleKey.DIFFICULTY_HARD,
        LocaleKey.DIFFICULTY_DEADLY,
    ];

    [Set]
    private CanvasGroup _group = null!;

    [Set]
    private ProgressView _hpProgress = null!;

    [Set]
    private ProgressView _backHpProgress = null!;

    [Set]
    private Curve? _BackHpGaugeCurve = null;

    [Set]
    private List<DropItemView> _dropItemViews = [];

    [Set]
    private List<EnemyDifficultyColor> _enemyDifficultyColors = [];

    private TrailingBar _bar = null!;
    private float _showTimer;
    private bool _isShowing;
    /// <summary>
    /// The pair that the text shows now, or (0, 0) when it shows none or a difficulty word.
    /// ShowDamage accepts only pairs above zero, so (0, 0) can't match one and the next pair gets
    /// written.
    /// </summary>
    private (float Min, float Max) _damage;

    public event Action? OnHide;

    /// <summary>
    /// Has to run before the first SetInfo, which uses the bar made here.
    /// </summary>
    public void Init()
    {
        _bar = new TrailingBar(_hpProgress, _backHpProgress, _BackHpGaugeCurve);
        _group.Alpha = 0;
        TMP_DevHP.Object.SetActive(BuildSetting.IS_DEV);
    }

    public void Show()
    {
        if (_isShowing || StageHelper.DEV_IsFilmUiHideActive)
            return;
        _isShowing = true;
        _group.Alpha = 1;
    }

    /// <summary>
    /// The guard lets OnHide fire once per showing, however often this is called. The flag falls
    /// before the listeners run, so one that calls Hide again does nothing.
    /// </summary>
    public void Hide()
    {
        if (!_isShowing)
            return;
        _isShowing = false;
        _group.Alpha = 0;
        Guard.TellAll(OnHide);
    }

    /// <param name="damage_min">0: its bite is not told.</param>
    public void SetInfo(int curHP, int maxHP, float damage_min, float damage_max, List<DropItemInfo>? dropItemInfos, bool backHpAnim)
    {
        Show();
        _showTimer = 0;
        if (BuildSetting.IS_DEV)
            TMP_DevHP.Text = $"{curHP} / {maxHP}";
        // A maximum of 0 gives an empty bar instead of a division by zero, and health outside 0 to
        // the maximum is clamped: 30 of 120 fills a quarter.
        _bar.Show(maxHP > 0 ? Math.Clamp((float)curHP / maxHP, 0, 1) : 0, backHpAnim);
        ShowDamage(damage_min, damage_max);
        // The loop runs over the slots, not the loot: slots without an entry, or with a value of
        // 0, are hidden, and entries beyond the last slot are not shown. A null list hides them
        // all.
        for (var i = 0; i < _dropItemViews.Count; i++)
            if (dropItemInfos?.Count > i && dropItemInfos[i].TotalValue > 0)
                _dropItemViews[i].Show(dropItemInfos[i].Type, dropItemInfos[i].TotalValue);
            else
                _dropItemViews[i].Hide();
    }

    /// <summary>Takes the place of how hard it bites.</summary>
    public void SetDifficulty(EEnemyDifficultyType type)
    {
        // A type without a row in the colour list leaves the panel as it was. To be seen, this has
        // to come after SetInfo, which switches the bite off for 0 and overwrites the word for a
        // real bite.
        if (type <= EEnemyDifficultyType.Unknown || _enemyDifficultyColors.Find(row => row.Type == type) is not { } row)
            return;
        RTF_Attack.Object.SetActive(true);
        (TMP_DamageTxt.Text, TMP_DamageTxt.Colour, _damage) = (s_difficultyKeys[(int)type].Locale(), row.Color, default);
    }

    /// <summary>Else it stands beside the loot.</summary>
    public void PutBiteAboveLoot(bool isAbove)
    {
        RTF_Attack.Object.SetParent((isAbove ? RTF_Lines : RTF_UpperGroup).Object, keepPlace: false);
        RTF_Attack.Object.SetAsFirstSibling();
    }

    protected override void OnLateUpdate()
    {
        if (!_isShowing)
            return;
        _bar.Update();
        _showTimer += Time.Delta;
        if (_showTimer >= MAX_SHOWING_TIME)
            Hide();
    }

    private void ShowDamage(float min, float max)
    {
        // Runs before the early return below, so an unchanged bite still becomes visible again
        // after it was switched off.
        RTF_Attack.Object.SetActive(min > 0 && max > 0);
        if (min <= 0 || max <= 0 || _damage == (min, max))
            return;
        _damage = (min, max);
        // Compared after rounding up, so that 2.1 to 2.9 reads as a single 3, while 2 to 3.5 reads
        // as 2~4.
        var (least, most) = ((int)MathF.Ceiling(min), (int)MathF.Ceiling(max));
        if (least == most)
            TMP_DamageTxt.Write($"{least.WithUnit()}");
        else
            TMP_DamageTxt.Write($"{least.WithUnit()}~{most.WithUnit()}");
        TMP_DamageTxt.Colour = Colour.White;
    }
}

/// <summary>One thing that an enemy carries.</summary>
public sealed partial class DropItemView : UIBase
{
    private EDropItemType _dropitemType = EDropItemType.None;

    public void Show(EDropItemType dropitemType, int dropitemValue)
    {
        if (_dropitemType != dropitemType)
        {
            // Remembered before the icon is loaded: a missing one is warned about once, not at
            // each update, and the former sprite stays until another type comes.
            _dropitemType = dropitemType;
            if (CurrencyHelper.LoadThumbnail(CurrencyOf(dropitemType)) is { } icon)
                IMG_Item.Sprite = icon;
            else
                Log.Warning($"DropItemIcon is null. type: {dropitemType}");
        }
        TMP_ItemValueTxt.Write($"{dropitemValue.WithUnit()}");
        Object.SetActive(true);
    }

    public void Hide() => Object.SetActive(false);

    private static ECurrencyType CurrencyOf(EDropItemType drop)
    {
        if (drop is EDropItemType.EvolutionStone or EDropItemType.PurpleAmber) // nothing turns into them on its way
            return drop == EDropItemType.PurpleAmber ? ECurrencyType.PurpleAmber : ECurrencyType.EvolutionStone;
        // The first currency whose kind drops as this type wins; without a match the result is
        // Unknown.
        foreach (var (currency, kind) in CurrencyKind.All)
            if (kind.Drop == drop)
                return currency;
        return ECurrencyType.Unknown;
    }
}

/// <summary>Lies where an enemy fell: when it will be back.</summary>
public sealed partial class Footboard_Timer : UIBase
{
    [Set]
    private float _yOffset = 2;

    /// <summary>
    /// Inactive parents are included because Hide switches this very object off, and Show must
    /// still find it.
    /// </summary>
    private SceneObject Sign => Object.GetInParents<WorldView>(includeInactive: true)!.Object;

    /// <param name="name">Who will be back.</param>
    public void Show(Vector3 place, string name)
    {
        Sign.Position = place + Vector3.UnitY * _yOffset;
        TMP_Description.Text = name;
        Sign.SetActive(true);
    }

    public void Hide() => Sign.SetActive(false);

    public void Remove() => Sign.Destroy();

    public void Refresh(int seconds) => TMP_LeftTime.Write($"{seconds.ToTimer(false, false, true, true, true)}");
}

/// <summary>Carries a panel over an enemy. It looks about the same size however high the camera is.</summary>
public sealed class EnemyInfoPanelPoolObj : UIPoolObject
{
    private const float SCALE_BY_HEIGHT = 0.055f;
    private const float PANEL_SCALE = 0.6f;
    /// <summary>
    /// Divided by the sharpness it sets the least scale. At a sharpness of 0.2 that is 1.1, which
    /// beats PANEL_SCALE; at 1 it is 0.22, and 0.6 holds.
    /// </summary>
    private const float LEAST_SHARPNESS = 0.22f;
    private const float PANEL_WIDTH = 550;
    private const float PANEL_HEIGHT = 170;
    private const float UNITS = 100;
    private const float EDGE = 10;
    private const float DEEPEST = 400;
    private const float ASIDE_FACTOR = 8;

    [Set]
    private EnemyInfoView? _enemyInfoView = null;

    /// <summary>
    /// Found anew at each SetParentAndScale; null if the parent belongs to no character.
    /// </summary>
    private SceneObject? _enemy;

    public override void OnGenerate()
    {
        if (_enemyInfoView.Exists())
            _enemyInfoView.Init();
        else
            Log.Warning("[EnemyInfoPanelPoolObj] - [OnGenerate] _enemyInfoView is null.");
    }

    /// <summary>
    /// From the buttons, cards and bars of the main screen. It also stays as large as they do, however far the camera goes.
    /// </summary>
    public bool StepsAside
    {
        get;
        set
        {
            field = value;
            _enemyInfoView.Alive()?.PutBiteAboveLoot(value);
        }
    }

    public EnemyInfoView? GetEnemyInfoView() => _enemyInfoView.Alive();

    public void SetParentAndScale(SceneObject parentTf, float heightOffsetPerCamHeight)
    {
        _enemy = parentTf.GetInParents<CharacterBase>(includeInactive: true)?.Object;
        Object.SetParent(parentTf, keepPlace: false);
        // Back to zero first, since the height below is measured from here and an old offset would
        // falsify it. The view is reset as well, because it may still stand aside from its last
        // use.
        Object.LocalPosition = Vector3.Zero;
        if (_enemyInfoView.Exists(out var view))
            (view.Object.Rect!.AnchoredPosition, view.Object.LocalScale) = (Vector2.Zero, Vector3.One);
        if (!Camera.Main.Exists(out var camera))
            return;
        // With the camera 20 above and a factor of 0.1 the panel rises by 2, and its scale comes
        // from the remaining 18: 18 * 0.055 = 0.99.
        var height = camera.Object.Position.Y - Object.Position.Y;
        var offset = height * heightOffsetPerCamHeight;
        Object.LocalPosition = new Vector3(0, offset, 0);
        Object.LocalScale = new Vector3((height - offset) * SCALE_BY_HEIGHT);
    }

    protected override void OnLateUpdate()
    {
        if (!StepsAside || !_enemyInfoView.Exists(out var view) || !Camera.Main.Exists(out var camera))
            return;
        // Zero is the place over the enemy. It remains the goal when the enemy is behind the
        // camera, out of the picture or in no great fight, so the panel glides back there.
        var goal = Vector2.Zero;
        if (camera.ToScreen(Object.Position) is { Z: > 0 } point && IsBodyInPicture(camera))
        {
            // Projects a second point, one object scale to the camera's right, to learn how long
            // that is on the screen. Dividing by the result cancels the camera's distance, both in
            // the scale and in the goal.
            var across = camera.ToScreen(Object.Position + Vector3.Transform(Vector3.UnitX, camera.Object.Rotation) * Object.Scale.X);
            var unit = Vector2.Distance(new Vector2(point.X, point.Y), new Vector2(across.X, across.Y)) / UNITS;
            var scale = MathF.Max(PANEL_SCALE, LEAST_SHARPNESS / Interface.Sharpness); // letters need some pixels in a small window, too
            view.Object.LocalScale = new Vector3(scale / unit);
            var (low, size) = (new Vector2(point.X - PANEL_WIDTH * scale / 2, point.Y), new Vector2(PANEL_WIDTH, PANEL_HEIGHT) * scale);
            var place = Vector2.Clamp(low, new Vector2(EDGE), Interface.Size - size - new Vector2(EDGE, TakenPlaces.BARS));
            if (FieldAttention.IsGreatFight) // whom only the friends bite keeps it over his head, as every snack does
            {
                var aside = StepAside(place, size, Math.Clamp(point.X, 0, Interface.Size.X));
                goal = (KeepOffPlayer(aside, size, point.X, TakenPlaces.OfPlayer) - low) / unit;
            }
        }
        // Covers a part of the remaining way, about 13% at 60 frames a second. The cap of 1 keeps
        // a frame longer than 1/8 second from overshooting.
        view.Object.Rect!.AnchoredPosition = Vector2.Lerp(view.Object.Rect.AnchoredPosition, goal, MathF.Min(ASIDE_FACTOR * Time.Delta, 1));
    }

    /// <summary>Between what stands at both sides; below it where that is too narrow, or would take it from over the enemy.</summary>
    private static Vector2 StepAside(Vector2 place, Vector2 size, float enemy)
    {
        var (nearest, least) = (place, float.MaxValue);
        // Tries rows half a panel apart, from the wanted height downwards, and stops once the
        // panel's middle is within half its width of the enemy. A panel 102 high gets at most
        // eight rows, 0 to 357 down.
        for (var down = 0f; down < DEEPEST && least > size.X / 2; down += size.Y / 2)
        {
            var low = place - new Vector2(0, down);
            var room = TakenPlaces.GetRoom(Rect.Between(low, low + size));
            // Also keeps the clamp below valid, which throws when its lower bound exceeds the
            // upper one.
            if (room.Right - room.Left < size.X)
                continue;
            low.X = Math.Clamp(low.X, room.Left, room.Right - size.X);
            // Only a strictly nearer row replaces the best one, so the higher row wins a tie. If
            // no row has room, the place comes back unchanged.
            if (MathF.Abs(low.X + size.X / 2 - enemy) is var aside && aside < least)
                (nearest, least) = (low, aside);
        }
        return nearest;
    }

    /// <summary>Over the player it would look like his own health.</summary>
    /// <param name="enemy">Where that stands, from left to right.</param>
    internal static Vector2 KeepOffPlayer(Vector2 place, Vector2 size, float enemy, Rect? player)
    {
        // An enemy that stands within the player's width keeps its panel, as neither side would be
        // the right one.
        if (player is not { } body || !body.Overlaps(Rect.Between(place, place + size)) || enemy > body.X && enemy < body.Right)
            return place;
        // Goes to the enemy's side of the player. With a body from 500 to 600 and a panel 330
        // wide, an enemy at 450 puts the left edge at 170, one at 650 puts it at 600.
        return place with { X = enemy < body.X ? body.X - size.X : body.Right };
    }

    /// <summary>Enough of it to be seen: the panel of whoever is out of sight would hang over empty ground.</summary>
    private bool IsBodyInPicture(Camera camera)
    {
        // If the enemy is gone or was not found, the panel's own position stands in for it.
        var body = TakenPlaces.GetBody(camera, _enemy.Alive()?.Position ?? Object.Position, Object.Position);
        return Interface.Area.Overlaps(body.Within(new Vector4(body.Width / 4, 0, body.Width / 4, 0)));
    }
}
