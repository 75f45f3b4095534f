global using Corvane.Engine;
global using Corvane.Statics;
global using Tallgrove.Boot;
global using Tallgrove.Common.Statics;
global using Tallgrove.Core;
