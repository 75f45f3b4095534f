namespace Tallgrove.Game;

/// <summary>
/// Takes the main screen and the stick away, and keeps everybody unhurt, for as long as somebody shows something else.
/// All comes back with the last who expires, and when the chapter is left.
/// </summary>
public static class MainScreen
{
    private static readonly List<Hold> s_holds = Restart.Emptied(new List<Hold>());

    public static bool IsHidden => s_holds.Count > 0;
    public static bool CanSteer => !s_holds.Exists(static hold => hold.TakesStick);

    public sealed class Hold
    {
        private SimpleRefCounter.Unit? _damageOff = CharacterBase.DisableDamage();

        internal bool TakesTopBar { get; init; }

        /// <summary>False: the player may run on while the rest is away.</summary>
        public bool TakesStick
        {
            get;
            set
            {
                field = value;
                StageHelper.EnableJoypad(CanSteer);
            }
        } = true;

        internal Hold() { }

        /// <summary>Once or more often.</summary>
        public void Expire()
        {
            _damageOff?.Expire();
            _damageOff = null;
            if (s_holds.Remove(this))
                Refresh();
        }
    }

    /// <param name="withTopBar">Else the player goes on seeing who he is and what he owns.</param>
    public static Hold Hide(bool withTopBar = false)
    {
        var hold = new Hold { TakesTopBar = withTopBar };
        s_holds.Add(hold);
        Refresh();
        return hold;
    }

    /// <summary>Whoever still shows something has lost the chapter to show it in.</summary>
    public static void ExpireAll()
    {
        while (IsHidden)
            s_holds[^1].Expire();
    }

    /// <summary>Shows it unless somebody holds it back.</summary>
    public static void Refresh()
    {
        var isVisible = !IsHidden;
        StageHelper.SetVisibleIngameView(!s_holds.Exists(static hold => hold.TakesTopBar));
        StageHelper.SetVisibleMainUI(isVisible, EUIGroup.None);
        StageHelper.EnableJoypad(CanSteer);
        if (isVisible)
            AllyTagManager.ResumeTagTime();
        else
            AllyTagManager.HoldTagTime();
    }
}
