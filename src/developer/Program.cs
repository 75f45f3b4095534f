using Tallgrove.Desktop;

// a reset, say, shall never meet the game that somebody plays in earnest
Files.DataFolder = Files.DefaultDataFolder + "-developer";
DeveloperTools.Running = new Tools();
Tools.OpenLayouts(); // "--scene Sandbox", "AdTest", "ListSample" and "Samples" lie there
return DesktopGame.Run(args);
