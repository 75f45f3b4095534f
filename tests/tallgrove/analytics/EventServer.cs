using System.Net;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Analytics;

/// <summary>A server for events. It answers as it is told, also as no good server would, and then takes everything.</summary>
internal sealed class EventServer(params int[] answers) : HttpMessageHandler
{
    /// <summary>It has taken the records, but nobody hears so.</summary>
    public const int CloseEarly = 0;

    private readonly Queue<int> _answers = new(answers);
    private readonly List<JsonNode> _records = [];
    private readonly List<string?> _keys = [];

    /// <summary>Of the records that were taken, each once, the names in the order in which they came.</summary>
    public List<string> Taken
    {
        get
        {
            lock (_records)
                return [.. _records.DistinctBy(static one => $"{one["event_id"]}").Select(static one => $"{one["event_name"]}")];
        }
    }

    /// <summary>With each request. None: it came without.</summary>
    public List<string?> Keys
    {
        get
        {
            lock (_records)
                return [.. _keys];
        }
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        var body = await request.Content!.ReadAsStringAsync(stop);
        lock (_records)
        {
            _keys.Add(request.Headers.TryGetValues("X-API-Key", out var keys) ? keys.Single() : null);
            var answer = _answers.TryDequeue(out var next) ? next : 200;
            if (answer is 200 or CloseEarly)
                _records.AddRange(JsonNode.Parse(body)!.AsArray().Select(static one => one!));
            return answer == CloseEarly ? throw new HttpRequestException("gone") : new HttpResponseMessage((HttpStatusCode)answer);
        }
    }
}
