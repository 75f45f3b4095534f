using Tallgrove.Bench;

// Tallgrove.Bench [name ...]: measures all, or only the groups that are named. "long" and "hour" are only measured by name: ten minutes of
// fight, and the first hour of a new player
var groups = new Dictionary<string, Func<IEnumerable<Figure>>>
{
    ["headless"] = Headless.Run,
    ["team"] = Team.Run,
    ["drops"] = Drops.Run,
    ["offers"] = Offers.Run,
    ["lists"] = Lists.Run,
    ["popups"] = Popups.Run,
    ["records"] = Records.Run,
    ["events"] = Events.Run,
    ["interface"] = Elements.Run,
    ["drawing"] = Drawing.Run,
    ["pages"] = Pages.Run,
    ["quality"] = Qualities.Run,
    ["makers"] = Makers.Run,

    // minutes each: whoever has little time has seen all others
    ["start"] = Start.Run,
    ["fight"] = Fight.Run,
    ["cave"] = Cave.Run,
};
if (args.Length != 1) // each in a process of its own: what one leaves behind is no figure of the next
    foreach (var name in args.Length > 0 ? args : [.. groups.Keys])
        System.Diagnostics.Process.Start(Environment.ProcessPath!, name).WaitForExit();
else
{
    var saved = Directory.CreateTempSubdirectory("tallgrove-bench-");
    Files.DataFolder = saved.FullName;
    var figures = args[0] switch
    {
        "long" => Fight.RunLong(),
        "hour" => Hour.Run(),
        var name => groups[name](),
    };
    foreach (var figure in figures)
        Console.WriteLine(figure);
    saved.Delete(recursive: true);
}
