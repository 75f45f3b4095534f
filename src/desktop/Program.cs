// Passes the arguments to DesktopGame.Run, whose result becomes the exit code.
return Tallgrove.Desktop.DesktopGame.Run(args);
