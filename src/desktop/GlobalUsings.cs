global using Corvane.Engine;
global using Tallgrove.Boot;
