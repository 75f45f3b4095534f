/*
 * Chooses what this process does from its arguments. "write" and "live" are the child processes
 * that the kill tests start, and they return before a mode is looked up. Otherwise a mode plays
 * and its faults are printed as they come. It exits with 0 for none, 1 for faults and 2 for an
 * unknown mode.
 */
using System.Diagnostics;
using Tallgrove.Tests.Long;

if (args is ["write", var notebook])
    return Notebook.WriteUntilKilled(notebook);
if (args is ["live", var game, var seed, var begin])
    return new PlayedUntilKilled(game, int.Parse(seed), Ledger.ReadTime(begin)).Play();

var mode = Array.Find(Mode.All, mode => mode.Name == args.FirstOrDefault());
if (mode is null && args.Length > 0 && !int.TryParse(args[0], out _))
{
    Console.Error.WriteLine(
        $"These can be played:\n\n{string.Join('\n', Mode.All.Select(static mode => $"  {mode.Usage}\n      {mode.Does}"))}"
    );
    return 2;
}
mode ??= Mode.Usual;

var (watch, faults) = (Stopwatch.StartNew(), 0);
// The usual mode may be chosen by a number alone, so it gets the arguments whole; for the others
// the mode's name is cut off.
foreach (var fault in mode.Play(new Words(mode == Mode.Usual ? args : args[1..])))
{
    faults++;
    Console.WriteLine($"FAULT {fault}");
}
Console.WriteLine($"{string.Join(' ', args)}: {faults} times something was wrong ({watch.Elapsed.TotalSeconds:0} s)");
// Returns before the folders are deleted, so they remain for inspection.
if (faults > 0)
    return 1;
Mode.DeleteFolders();
return 0;
