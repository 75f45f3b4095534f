/*
 * Makes up random sequences of steps, plays each in a fresh World and yields a shortened telling
 * of those that end badly. The public Tell counts through the seeds; the private one plays a
 * single tale, inventing steps with dice as it goes or repeating a given list without them. MakeUp
 * decides by what the world shows at that moment, so a step has to be played before the next is
 * made up. Shorten repeats smaller lists through the same Tell and knows an end by its message.
 */
using System.Diagnostics;

namespace Tallgrove.Tests.Long.Devices;

/// <summary>
/// Random days of a player with several devices and a bad connection: each call to the cloud may fail, be late, or be carried out without
/// an answer, the game may be killed at it, and files may be damaged. Each seed is a tale that always goes the same way; of one that ends
/// badly only what it needs is told.
/// </summary>
internal sealed class Tales(int devices)
{
    private const int STEPS = 25;

    private static readonly Fault[] s_faults = Enum.GetValues<Fault>()[1..];

    /// <param name="longest">Seconds after which no other tale is begun.</param>
    public IEnumerable<string> Tell(int tales, int first, int longest)
    {
        // The time is looked at between tales, so one that has begun is finished. The count is
        // printed only when the caller has asked for the last result.
        var (watch, seed) = (Stopwatch.StartNew(), first);
        for (; seed < first + tales && watch.Elapsed.TotalSeconds < longest; seed++)
        {
            var steps = new List<Step>();
            if (Tell(steps, new Random(seed)) is { } wrong)
                yield return $"tale {seed}: {wrong.Message}\n{Shorten(steps, wrong.Message)}";
        }
        Console.WriteLine($"{seed - first} tales of {devices} devices");
    }

    /// <param name="dice">None: the steps are told again. Else they are made up, and added.</param>
    private Wrong? Tell(List<Step> steps, Random? dice, List<string>? tale = null)
    {
        using var world = new World(devices);
        try
        {
            if (dice is null)
                steps.ForEach(world.Do);
            else
                while (steps.Count < STEPS)
                {
                    // What is made up together is played to its end, so a tale may pass STEPS: at
                    // 24 steps a sequence of eight still makes it 32.
                    foreach (var step in MakeUp(world, dice, dice.Next(devices)))
                    {
                        // Added before it is played, or the step that goes wrong would be missing
                        // from the list that Shorten plays again.
                        steps.Add(step);
                        world.Do(step);
                    }
                }
            world.Settle();
            return null;
        }
        catch (Exception error)
        {
            // Other exceptions are bad ends too. Type and text go into the message, because
            // Shorten compares nothing else.
            var wrong = error as Wrong ?? new Wrong($"{error.GetType().Name}: {error.Message}", $"{error}");
            tale?.AddRange([.. world.Tale, wrong.Details]);
            return wrong;
        }
    }

    /// <summary>Some things need so much bad luck that they would never come about by chance.</summary>
    private Step[] MakeUp(World world, Random dice, int device) =>
        world.See(device) switch
        {
            "free in" when !world.IsDamaged(device) && dice.Next(25) == 0 => AnswerIntoFailure(device),
            "free in" when !world.IsDamaged(device) && dice.Next(25) == 0 => UploadFromAFullDisk(device),
            "off" when world.CanUpdate(device) && dice.Next(3) == 0 => PayAfterUpdate(device),
            "off" when world.IsKept(device) && dice.Next(12) == 0 => ComeBackOntoAFullDisk(device),
            "off" when world.IsKept(device) && dice.Next(12) == 0 => BuyPointsThatWait(device),
            _ => [MakeUpOne(world, dice, device)],
        };

    /// <summary>
    /// With At 3 the fourth call is carried out and its answer held back. The next upload's change
    /// to the same place first sets that answer free and then fails, so the device hears of an old
    /// success while something newly earned has not gone up.
    /// </summary>
    private static Step[] AnswerIntoFailure(int device) =>
        [
            new(device, "earn"),
            new(device, "upload", Fault.AnsweredIntoFailure, At: 3), // the game itself: first comes who plays
            new(device, "wait"),
            new(device, "earn"),
            new(device, "upload"),
            new(device, "upload"),
        ];

    private static Step[] UploadFromAFullDisk(int device) =>
        [
            new(device, "fill disk"),
            new(device, "earn"),
            new(device, "upload"),
            new(device, "empty disk"),
            new(device, "wait"),
            new(device, "earn"),
            new(device, "kill"),
            new(device, "start"),
        ];

    /// <summary>
    /// On a full disk World.Damage also takes the room that the damaged purse set free, so the
    /// start finds none until the disk is emptied.
    /// </summary>
    private static Step[] ComeBackOntoAFullDisk(int device) =>
        [
            new(device, "fill disk"),
            new(device, $"damage {Device.PURSE}"),
            new(device, "start"),
            new(device, "empty disk"),
            new(device, "upload"),
        ];

    /// <summary>
    /// It is the pass that is damaged, because World passes over points while the purse or the
    /// diary is missing.
    /// </summary>
    private static Step[] BuyPointsThatWait(int device) =>
        [new(device, $"damage {Device.PASS}"), new(device, "start", Fault.AllFail), new(device, "points"), new(device, "upload")];

    private static Step[] PayAfterUpdate(int device) =>
        [new(device, "update"), new(device, "start", Fault.AllFail), new(device, "pay"), new(device, "upload")];

    private Step MakeUpOne(World world, Random dice, int device)
    {
        var sees = world.See(device).Split(' ');
        if (world.IsFull(device) ? dice.Next(4) == 0 : dice.Next(20) == 0)
            return new Step(device, world.IsFull(device) ? "empty disk" : "fill disk", At: dice.Next(30));
        if (sees is ["off"] && world.IsIncomplete(device) && dice.Next(2) == 0)
            return new Step(device, "start", Fault.AllFail);
        // The cases are tried from the top, so the damaged ones must stand before the plain ones.
        // An action named twice is twice as likely: of the 13 for a device that is in, upload has
        // 2.
        string[] actions = sees switch
        {
            ["off"] when world.IsKept(device) && dice.Next(6) == 0 =>
            [
                .. new[] { Device.PURSE, Device.DIARY, Device.PASS, Device.USER }.SelectMany(static document =>
                    new[] { $"damage {document}", $"lose {document}" }
                ),
            ],
            ["off"] => ["start"],
            ["which", ..] when world.IsDamaged(device) => ["load", "kill", "wait"],
            ["which", ..] => ["load", "load", "cancel", "kill", "earn", "wait"],
            _ when world.IsDamaged(device, Device.PURSE) => ["kill", "quit", "upload", "wait", "pay", "pay"],
            _ when world.IsDamaged(device) => ["kill", "quit", "upload", "wait"],
            ["account", ..] => ["close", "close", "log out", "delete", "earn"],
            [_, "in"] => ["earn", "earn", "spend", "spend", "points", "pay", "upload", "upload", "account", "wait", "quit", "quit", "kill"],
            _ => ["earn", "spend", "pay", "account", "account", "account", "wait", "quit", "kill"],
        };
        var action = actions[dice.Next(actions.Length)];
        // the account has the only copy
        if (action == "delete" && (dice.Next(3) > 0 || Enumerable.Range(0, devices).Any(place => world.IsDamaged(place))))
            action = "close";
        if (action == "spend" && world.Purse(device) < Game.AMOUNT)
            action = "earn";
        // Two steps in three have no fault. Else it is meant for call or file 0 to 4, and a step
        // that has fewer is not hit.
        return dice.Next(3) > 0
            ? new Step(device, action)
            : new Step(device, action, s_faults[dice.Next(s_faults.Length)], dice.Next(5), dice.Next(1, 5));
    }

    /// <summary>Without each step, and each fault, that is not needed for the same end.</summary>
    private string Shorten(List<Step> steps, string end)
    {
        // Large pieces go first, since each try plays a whole tale: of 25 steps 12 at a time, then
        // 6, 3 and 1. Going from the end keeps the places before i as they were.
        for (var size = steps.Count / 2; size > 0; size /= 2)
        {
            for (var i = steps.Count - size; i >= 0; i -= size)
                TryWith([.. steps[..i], .. steps[Math.Min(i + size, steps.Count)..]]);
        }
        // A step that is needed may still do without its fault. The second try comes only if the
        // first left steps unchanged, so i still means the same step.
        for (var i = steps.Count - 1; i >= 0; i--)
            if (!TryWith([.. steps[..i], .. steps[(i + 1)..]]) && steps[i].Fault != Fault.None)
                TryWith([.. steps[..i], new Step(steps[i].Device, steps[i].Action), .. steps[(i + 1)..]]);
        var tale = new List<string>();
        Tell(steps, null, tale);
        return string.Join('\n', tale);

        bool TryWith(List<Step> others)
        {
            // A list that ends well, or goes wrong in another way, is dropped, and steps stays as
            // it was.
            if (Tell(others, null)?.Message != end)
                return false;
            steps = others;
            return true;
        }
    }
}
