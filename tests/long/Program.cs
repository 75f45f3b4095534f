using System.Diagnostics;
using Tallgrove.Tests.Long;

string? Option(string name) => Array.Find(args, arg => arg.StartsWith(name + '='))?[(name.Length + 1)..];

if (args is ["write", var folder])
    return Notebook.WriteUntilKilled(folder);
if (args is ["hour", var minutes, ..])
{
    // hour 60 copies=FOLDER keeps the saved games, hour 60 copies=FOLDER from=40 begins with one of them, seed=2 brings other luck, hour 660 zone=13 plays the first hour there, as strong as planned
    var (copies, from, game, zone) = (Option("copies"), int.Parse(Option("from") ?? "0"), Option("folder"), int.Parse(Option("zone") ?? "0"));
    if (from > 0)
        FirstHour.Copy(Path.Combine(copies!, $"{from}"), game ??= Directory.CreateTempSubdirectory("tallgrove-hour-").FullName);
    var stage = new Stage(game, int.Parse(Option("seed") ?? "1"), PlayedWhenKilled.Begin.AddMinutes(from));
    var stops = new FirstHour(stage, zone > 0 ? Headstart.MINUTE : from, copies) { KeepsLedger = Option("folder") is not null, Zone = zone }.Play(int.Parse(minutes));
    if (from > 0)
        Directory.Delete(game!, recursive: true);
    foreach (var stop in stops)
        Console.WriteLine($"FAULT {stop}");
    return stops.Count == 0 ? 0 : 1;
}

if (args is ["careless", "cheats", .. var seeds]) // the makers' menu, pressed anywhere for a quarter of an hour each
{
    var complaints = seeds.DefaultIfEmpty("1").SelectMany(static seed => new CarelessMaker(int.Parse(seed)).Play(minutes: 15)).ToList();
    complaints.ForEach(Console.WriteLine);
    return complaints.Count == 0 ? 0 : 1;
}

if (args is ["days", var days, ..]) // days 14; days 14 folder=FOLDER keeps the game, and beside it how each day began, days 14 folder=FOLDER from=6 goes on with its sixth day, days 14 pays=1 buys a monthly card and a pack first
{
    var stops = new Days(Option("folder") ?? Directory.CreateTempSubdirectory("tallgrove-days-").FullName, seed: 1) { IsPaying = Option("pays") is not null }.Play(int.Parse(days), int.Parse(Option("from") ?? "1"));
    foreach (var stop in stops)
        Console.WriteLine($"FAULT {stop}");
    return stops.Count == 0 ? 0 : 1;
}

if (args is ["careless", var careless]) // one of those that a longer run complained of
{
    foreach (var fault in new CarelessPlayer(int.Parse(careless)).Play(games: 10))
        Console.WriteLine(fault);
    return 0;
}

var watch = Stopwatch.StartNew();
if (args is ["kills", var kills])
{
    using var played = new PlayedWhenKilled();
    var lost = played.Try(int.Parse(kills));
    Console.WriteLine($"killed {kills} times while it was played: {lost} times something was wrong ({watch.Elapsed.TotalSeconds:0} s)");
    return lost == 0 ? 0 : 1;
}

if (args is ["damaged", var damaged, ..]) // damaged 500, or damaged 1 37 for round 37 alone
{
    using var files = new DamagedFiles();
    var bad = files.Try(int.Parse(damaged), args.Length > 2 ? int.Parse(args[2]) : 1);
    Console.WriteLine($"damaged files in {damaged} games: {bad} times something was wrong ({watch.Elapsed.TotalSeconds:0} s)");
    return bad == 0 ? 0 : 1;
}

var rounds = args.Length > 0 ? int.Parse(args[0]) : 200;
watch.Restart();
var faults = new SavedWhenKilled().Try(rounds);
Console.WriteLine($"killed {rounds} times while it saved: {faults} times something was lost ({watch.Elapsed.TotalSeconds:0} s)");

watch.Restart();
for (var seed = 0; seed < rounds / 5; seed++)
    foreach (var fault in new CarelessPlayer(seed + 100).Play(games: 10))
    {
        faults++;
        Console.WriteLine(fault);
    }
Console.WriteLine($"played {rounds / 5 * 10} careless games ({watch.Elapsed.TotalSeconds:0} s)");
foreach (var fault in new CarelessMaker(1).Play(Math.Min(rounds / 10, 15)))
{
    faults++;
    Console.WriteLine(fault);
}
return faults == 0 ? 0 : 1;
