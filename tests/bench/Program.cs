using Tallgrove.Bench;
// Tallgrove.Bench [name ...]: measures all, or only the groups that are named
var groups = new Dictionary<string, Func<IEnumerable<Figure>>>
{
    ["start"] = Start.Run,
    ["headless"] = Headless.Run,
    ["team"] = Team.Run,
    ["cave"] = Cave.Run,
    ["lists"] = Lists.Run,
    ["popups"] = Popups.Run,
    ["records"] = Records.Run,
    ["interface"] = Elements.Run,
    ["drawing"] = Drawing.Run,
};
var wanted = args.Length > 0 ? args : [.. groups.Keys];
foreach (var name in wanted)
    foreach (var figure in groups[name]())
        Console.WriteLine(figure);
