namespace Corvane.Statics; internal static class Placeholder;
