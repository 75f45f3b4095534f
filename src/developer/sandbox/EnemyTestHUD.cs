/*
 * Draws the sandbox's panel anew on every update and turns clicks straight into calls on the
 * bootstrap and its spawner. Init hands over the bootstrap, and until that is ready the panel
 * shows only its status line. Rows are laid out by a running height, _y, which DrawPanel sets and
 * Row moves on, so the order of the drawing calls is the order on screen. The panel itself keeps
 * only the search text and whether it is shown; the other values are read afresh for each draw.
 */
using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>The sandbox's panel.</summary>
public sealed class EnemyTestHUD : BehaviourBase
{
    private const int ORDER = 100;
    private const float MARGIN = 16;
    private const float WIDTH = 390;
    private const float MOST_HEIGHT = 700;
    private const float PADDING = 8;
    private const float GAP = 4;
    private const float SEARCHED_ROW = 27;
    /// <summary>
    /// Room for the two hint rows under the list: each takes 20 plus a gap of 4, so 48 of these 50.
    /// </summary>
    private const float BELOW_LIST = 50;
    private const float LEAST_LIST = 60;

    private static readonly Colour s_background = new(0.09f, 0.11f, 0.13f, 0.9f);

    private Gui _gui = null!;
    private EnemyTestBootstrap? _bootstrap;
    private string _search = "";
    private bool _isPanelVisible = true;
    /// <summary>
    /// Top of the next free row, in screen coordinates. It means something only while DrawPanel
    /// runs.
    /// </summary>
    private float _y;

    internal SceneObject Canvas => _gui.Root;

    public void Init(EnemyTestBootstrap bootstrap) => _bootstrap = bootstrap;

    protected override void OnCreate() => _gui = new Gui(ORDER);

    protected override void OnDestroy() => _gui.Root.Destroy();

    protected override void OnUpdate()
    {
        // The key is read before drawing, so the switch shows in the same frame.
        if (Input.WasPressed(Key.F1))
            _isPanelVisible = !_isPanelVisible;
        _gui.Begin();
        if (_isPanelVisible)
            DrawPanel();
        else if (_gui.Button(new Rect(MARGIN, MARGIN, 200, 32), "Show Test UI (F1)"))
            _isPanelVisible = true;
        _gui.End();
    }

    private void DrawPanel()
    {
        // On a screen 600 high this gives 600 - 32 = 568; from 732 upwards it stays at 700.
        var height = Math.Min(Gui.Size.Y - 2 * MARGIN, MOST_HEIGHT);
        _gui.Box(new Rect(MARGIN, MARGIN, WIDTH, height), s_background);
        _y = MARGIN + PADDING;
        // The title ends at 24 + 300 = 324 and the Hide button starts at 334, so the two don't
        // overlap.
        _gui.Label(new Rect(MARGIN + PADDING, _y, WIDTH - 90, 26), "ENEMY COMBAT SANDBOX", 22);
        if (_gui.Button(new Rect(MARGIN + WIDTH - PADDING - 64, _y, 64, 26), "Hide"))
            _isPanelVisible = false;
        _y += 26 + GAP;
        Text(_bootstrap.Alive()?.Status ?? "Bootstrap missing");
        // The calls below use the spawner and the player, so they have to wait for IsReady.
        if (!_bootstrap.Exists() || !_bootstrap.IsReady)
            return;
        DrawEnemy(_bootstrap);
        DrawTestControls(_bootstrap);
        DrawCatalog(_bootstrap.Spawner, MARGIN + height);
    }

    private void DrawEnemy(EnemyTestBootstrap bootstrap)
    {
        var spawner = bootstrap.Spawner;
        if (spawner.Current is { } enemy)
        {
            Text($"Current: {enemy.EnemyType}");
            // Rounding up keeps a sliver of health from reading as zero: 0.3 left shows as 1. A
            // negative ratio shows as 0.
            Text(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"HP: {MathF.Max(0, MathF.Ceiling(enemy.RemainHPRatio * enemy.MaxHP)):N0} / {enemy.MaxHP:N0}   State: "
                        + $"{(enemy.IsDead ? "Dead" : "Alive")}"
                )
            );
        }
        else
            Text("Current Enemy: None");
        // Respawn needs a lambda because RespawnCurrent returns a bool, which an Action can't. A
        // failed spawn therefore shows up only in the log.
        Buttons(
            30,
            ("Previous", () => bootstrap.SpawnRelative(-1)),
            ("Respawn", () => spawner.RespawnCurrent()),
            ("Next", () => bootstrap.SpawnRelative(1))
        );
        Buttons(28, ("Revive Player", bootstrap.Player.SetAlive), ("Kill Enemy", spawner.KillCurrent));
        _y += GAP;
    }

    private void DrawTestControls(EnemyTestBootstrap bootstrap)
    {
        Switch("Player Invincible", bootstrap.PlayerInvincible, bootstrap.SetPlayerInvincible);
        Switch("Take Damage, Never Die", bootstrap.PlayerCannotDie, bootstrap.SetPlayerCannotDie);
        // Read once, so the label, the slider and the zoom steps below all start from the same
        // value within one draw.
        var radius = bootstrap.CameraRadius;
        Text(string.Create(CultureInfo.InvariantCulture, $"Camera Distance: {radius:F1}  (smaller = zoom in)"));
        Slide(radius, EnemyTestBootstrap.MinCameraRadius, EnemyTestBootstrap.MaxCameraRadius, bootstrap.SetCameraRadius);
        Buttons(
            27,
            ("Zoom In", () => bootstrap.SetCameraRadius(radius - 2)),
            ("Reset Zoom", () => bootstrap.SetCameraRadius(EnemyTestBootstrap.DefaultCameraRadius)),
            ("Zoom Out", () => bootstrap.SetCameraRadius(radius + 2))
        );
        var scale = bootstrap.PlayerScale;
        Text(string.Create(CultureInfo.InvariantCulture, $"Player Scale: {scale:F2}x"));
        Slide(scale, EnemyTestBootstrap.MinPlayerScale, EnemyTestBootstrap.MaxPlayerScale, bootstrap.SetPlayerScale);
        Buttons(
            27,
            ("Smaller", () => bootstrap.SetPlayerScale(scale - 0.25f)),
            ("Reset Scale", () => bootstrap.SetPlayerScale(EnemyTestBootstrap.DefaultPlayerScale)),
            ("Larger", () => bootstrap.SetPlayerScale(scale + 0.25f))
        );
    }

    private void DrawCatalog(EnemyTestSpawner spawner, float bottom)
    {
        Text("Enemy prefab search");
        _search = _gui.TextField(Row(26), _search);
        // Numbered before filtering, so each hit keeps its catalog index. If only entries 3 and 7
        // match, they are drawn in rows 0 and 1 but still spawn 3 and 7.
        var found = spawner.Entries!.Index().Where(pair => pair.Item.IsFound(_search)).ToList();
        // The list gets the height left above the hints, less the gap that Row adds after it, but
        // at least 60 on a low screen.
        _gui.BeginScroll(Row(Math.Max(bottom - _y - BELOW_LIST - GAP, LEAST_LIST)), found.Count * SEARCHED_ROW);
        foreach (var (row, (index, entry)) in found.Index())
        {
            // Positions inside the scroll area start from its own corner, not from the panel's.
            // The 2 taken off the height separate the buttons.
            var area = new Rect(0, row * SEARCHED_ROW, WIDTH - 2 * PADDING, SEARCHED_ROW - 2);
            var mark = index == spawner.CurrentIndex ? "> " : "";
            if (_gui.Button(area, $"{mark}{entry.EnemyType}  |  {entry.DisplayName}", size: 16))
                spawner.Spawn(index);
        }
        _gui.EndScroll();
        _gui.Label(Row(20), "Move: WASD / Arrow Keys / Joypad", 14);
        _gui.Label(Row(20), "The sandbox never writes zone progress or enemy rewards.", 12.5f);
    }

    // ---- rows

    private Rect Row(float height)
    {
        // The row is made before _y moves on, so it sits at the old height and the next one
        // follows a gap below.
        var row = new Rect(MARGIN + PADDING, _y, WIDTH - 2 * PADDING, height);
        _y += height + GAP;
        return row;
    }

    private void Text(string text) => _gui.Label(Row(22), text, 17);

    /// <summary>
    /// Shares one row evenly. With three buttons in 374, the step is (374 + 4) / 3 = 126 and each
    /// is 122 wide, so the last ends exactly at the row's edge.
    /// </summary>
    private void Buttons(float height, params ReadOnlySpan<(string Name, Action Do)> buttons)
    {
        var row = Row(height);
        var width = (row.Width + GAP) / buttons.Length;
        for (var i = 0; i < buttons.Length; i++)
            if (_gui.Button(new Rect(row.X + i * width, row.Y, width - GAP, height), buttons[i].Name, size: 17))
                buttons[i].Do();
    }

    /// <summary>
    /// Holds no state: it passes on the opposite of isOn, and the next draw reads back what the
    /// bootstrap made of it.
    /// </summary>
    private void Switch(string name, bool isOn, Action<bool> set)
    {
        if (_gui.Button(Row(30), $"{name}: {(isOn ? "ON" : "OFF")}", isOn, 17))
            set(!isOn);
    }

    private void Slide(float value, float least, float most, Action<float> set)
    {
        var slid = _gui.Slider(Row(22), value, least, most);
        // Calls set only for a real move, so rounding in the slider isn't written back each frame.
        // At 20 the threshold is 0.00002. When both are 0 the threshold is 0 too and would be met,
        // hence the second test.
        if (MathF.Abs(slid - value) >= 0.000001f * MathF.Max(MathF.Abs(slid), MathF.Abs(value)) && slid != value)
            set(slid);
    }
}
