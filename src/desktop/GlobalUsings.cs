global using Corvane.Engine;
global using Tallgrove.Analytics;
global using Tallgrove.Boot;
global using Tallgrove.Core;
global using Tallgrove.Game;
global using Tallgrove.Services;
