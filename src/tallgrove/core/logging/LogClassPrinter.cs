/*
 * Puts a tag before each line and drops lines by switch, kind and level. LogClassPrinter holds the
 * switches and keeps the tag's front part ready; FuncLogPrinter is bound to one function name and
 * sends its lines through its parent. All of them end in Write, so the parent's switches also
 * govern function printers handed out earlier.
 */
namespace Tallgrove.Core;

/// <summary>Writes a class's lines, each with its tag: <c>[Corvane.QuestManager.OnPreInit] BEGIN</c>.</summary>
public sealed class LogClassPrinter
{
    /// <summary>
    /// Each kind has its own bit so that kinds can be combined; All is the sum of them, 1 + 2 + ...
    /// + 256 = 511, and has to grow with a new kind.
    /// </summary>
    [Flags]
    public enum ELogType
    {
        None = 0,
        Log = 1,
        Warning = 2,
        Error = 4,
        Begin = 8,
        End = 16,
        Stop = 32,
        Proc = 64,
        Call = 128,
        Callback = 256,
        All = 511,
    }

    public const string CorvaneSign = "Corvane";

    private readonly Dictionary<string, FuncLogPrinter> _funcPrinterSet = [];
    /// <summary>
    /// Depends on both switches and the class name, so whatever changes a switch must call
    /// UpdatePrefix.
    /// </summary>
    private string _prefixWithoutFuncName = "";

    public string ClassName { get; }
    public string ColorHex { get; }
    public bool Enable { get; set; } = true;
    public bool EnableFuncName { get; set; } = true;
    public ELogType EnableLogTypes { get; set; } = ELogType.All;

    public bool EnableCorvaneSign
    {
        get;
        set
        {
            field = value;
            UpdatePrefix();
        }
    } = true;

    public bool EnableClassName
    {
        get;
        set
        {
            field = value;
            UpdatePrefix();
        }
    } = true;

    public LogClassPrinter(string className, string colorHex)
    {
        ClassName = className;
        ColorHex = colorHex.StartsWith('#') ? colorHex : "#" + colorHex;
        // Needed here because the initial true of the two switches does not run their setters.
        // ClassName has to be set before it.
        UpdatePrefix();
    }

    public void Log(string funcName, string? log) => Write(ELogType.Log, LogLevel.Info, funcName, log);

    public void Warning(string funcName, string? log) => Write(ELogType.Warning, LogLevel.Warning, funcName, log);

    public void Error(string funcName, string? log) => Write(ELogType.Error, LogLevel.Error, funcName, log);

    public FuncLogPrinter GetFuncPrinter(string funcName)
    {
        if (!_funcPrinterSet.TryGetValue(funcName, out var printer))
            _funcPrinterSet[funcName] = printer = new FuncLogPrinter(this, funcName);
        return printer;
    }

    private void Write(ELogType type, LogLevel level, string funcName, string? log)
    {
        // Tested before the text is put together, so a dropped line costs no tag. The engine's Log
        // needs its full name, as this class has a method Log.
        if (Enable && EnableLogTypes.HasFlag(type) && level >= Corvane.Engine.Log.Least)
            Corvane.Engine.Log.Write(level, $"[{Prefix(funcName)}] {log}");
    }

    /// <summary>
    /// With sign and class on, OnPreInit gives Corvane.QuestManager.OnPreInit; with both off it
    /// stands alone, without a leading dot.
    /// </summary>
    private string Prefix(string funcName) =>
        (EnableFuncName, _prefixWithoutFuncName) switch
        {
            (false, _) => _prefixWithoutFuncName,
            (true, "") => funcName,
            _ => $"{_prefixWithoutFuncName}.{funcName}",
        };

    private void UpdatePrefix() =>
        _prefixWithoutFuncName = string.Join(
            '.',
            (EnableCorvaneSign ? [CorvaneSign] : Array.Empty<string>()).Concat(EnableClassName ? [ClassName] : [])
        );
}

/// <summary>Marks the steps of one function's work.</summary>
public sealed class FuncLogPrinter(LogClassPrinter parent, string funcName)
{
    public string FuncName => funcName;

    public void Begin(string? log = null) => Step(LogClassPrinter.ELogType.Begin, "BEGIN", log);

    public void End(string? log = null) => Step(LogClassPrinter.ELogType.End, "END", log);

    public void Stop(string? log = null) => Step(LogClassPrinter.ELogType.Stop, "STOP", log);

    public void Proc(string? log = null) => Step(LogClassPrinter.ELogType.Proc, "PROC", log);

    public void Call(string callFuncName, string? log = null) => Step(LogClassPrinter.ELogType.None, "CALL | " + callFuncName, log);

    public void Callback(string callFuncName, string? log = null) => Step(LogClassPrinter.ELogType.None, "CALLBACK | " + callFuncName, log);

    public void Log(string? log) => parent.Log(funcName, log);

    public void Warning(string? log) => parent.Warning(funcName, log);

    public void Error(string? log) => parent.Error(funcName, log);

    private void Step(LogClassPrinter.ELogType type, string name, string? log)
    {
        // The kind is tested here and the Log kind again in the parent: a BEGIN line needs both
        // Begin and Log enabled. Begin("x") writes BEGIN | x.
        if (parent.EnableLogTypes.HasFlag(type))
            parent.Log(funcName, string.IsNullOrEmpty(log) ? name : $"{name} | {log}");
    }
}
