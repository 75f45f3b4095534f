using Tallgrove.Desktop;

// neither a reset nor a log-in shall ever meet the game that somebody plays in earnest
Files.DataFolder = Files.DefaultDataFolder + "-developer";
DeveloperTools.Running = new Tools();
Tools.OpenLayouts(); // "--scene Sandbox", "AdTest", "ListSample" and "Samples" lie there
return DesktopGame.Run(["--cloud", Files.DataFolder + "Cloud", .. args]);
