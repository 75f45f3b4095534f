/*
 * Opens the window, sets the quality before the field loads, and runs until the window is done or,
 * if a picture was asked for, until it has been taken.
 */
using System.Numerics;
using Tallgrove.Proving;

// Tallgrove.Proving [quality [picture.png [frames]]]: drag anywhere to run
using var window = Window.Open("Proving ground", new Vector2(720, 1280));
Graphics.Quality = args.Length > 0 ? Enum.Parse<Quality>(args[0], ignoreCase: true) : Quality.High;
ProvingGround.Open();
if (args.Length > 1)
    window.Shoot(args[1], args.Length > 2 ? int.Parse(args[2]) : 60);
window.Run(eachFrame: () => args.Length < 2 || !window.HasShot);
