using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Analytics;

/// <summary>
/// A server for events on this machine. It answers as it is told, also as no good server would, and then takes everything.
/// </summary>
internal sealed class EventServer : IDisposable
{
    public const string Hang = "hang";
    public const string CloseEarly = "close";
    public const string Good = "HTTP/1.1 200 OK|Content-Length: 2||ok";

    private readonly TcpListener _listener;
    private readonly List<JsonNode> _records = [];
    private readonly List<string> _heads = [];
    private readonly Queue<string> _answers;
    private readonly List<TcpClient> _hanging = [];

    public EventServer(int port = 0, params string[] answers)
    {
        (_listener, _answers) = (new TcpListener(IPAddress.Loopback, port), new(answers));
        _listener.Start();
        _ = Serve();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;
    public Uri Address => new($"http://{_listener.LocalEndpoint}/log");

    /// <summary>Of the records that were taken, each once, the values in the order in which they came.</summary>
    public List<string> Taken
    {
        get
        {
            lock (_records)
                return
                [
                    .. _records
                        .DistinctBy(static record => record["event_id"]!.GetValue<string>())
                        .Select(static record => record["value"]!.ToString()),
                ];
        }
    }

    /// <summary>The first lines of each request.</summary>
    public List<string> Heads
    {
        get
        {
            lock (_records)
                return [.. _heads];
        }
    }

    public void Dispose()
    {
        _listener.Dispose();
        _hanging.ForEach(static caller => caller.Dispose());
    }

    private async Task Serve()
    {
        try
        {
            while (true)
            {
                var caller = await _listener.AcceptTcpClientAsync();
                var answer = _answers.TryDequeue(out var next) ? next : Good;
                _hanging.Add(caller);
                if (answer != Hang)
                    _ = Answer(caller, answer);
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    private async Task Answer(TcpClient caller, string answer)
    {
        using (caller)
            try
            {
                var (head, body) = await Read(caller.GetStream());
                lock (_records)
                {
                    _heads.Add(head);
                    if (answer is Good or CloseEarly && body.Length > 0) // the second has it, too, but nobody hears so
                        _records.AddRange(JsonNode.Parse(body)!.AsArray().Select(static record => record!));
                }
                if (answer != CloseEarly)
                    await caller.GetStream().WriteAsync(Encoding.UTF8.GetBytes(answer.Replace("|", "\r\n")));
            }
            catch (IOException) { }
    }

    private static async Task<(string Head, string Body)> Read(NetworkStream stream)
    {
        var (text, buffer) = (new MemoryStream(), new byte[65536]);
        while (true)
        {
            text.Write(buffer, 0, await stream.ReadAsync(buffer));
            var all = Encoding.UTF8.GetString(text.ToArray());
            var end = all.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            if (end < 0)
                continue;
            var length = all.Split("\r\n")
                .FirstOrDefault(static line => line.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase))
                is { } line
                ? int.Parse(line[15..])
                : 0;
            if (text.Length >= Encoding.UTF8.GetByteCount(all[..(end + 4)]) + length)
                return (all[..end], all[(end + 4)..]);
        }
    }
}
