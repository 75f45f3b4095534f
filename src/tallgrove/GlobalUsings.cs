global using Corvane.Engine;
global using Corvane.Statics;
global using Tallgrove.Common.Statics;
global using Tallgrove.Boot;
global using Tallgrove.Core;
global using Tallgrove.Player;
global using Tallgrove.Services.Account;
global using Tallgrove.UI;
