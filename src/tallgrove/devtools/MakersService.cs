using System.Collections;
using System.Text;

namespace Tallgrove.Devtools;

/// <summary>Requests to what the makers run for themselves. Whoever has set no address sends nothing.</summary>
internal static class MakersService
{
    private const float LONGEST_ANSWER = 10;

    public static bool IsUsable(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme == Uri.UriSchemeHttps;

    public static HttpContent Json(string json) => new StringContent(json, Encoding.UTF8, "application/json");

    /// <summary>Ends with the answer.</summary>
    /// <param name="token">It never enters the log.</param>
    public static IEnumerator Ask(
        HttpMethod method,
        string address,
        HttpContent? content,
        Action<WebAnswer> done,
        string token = "",
        (string Name, string Value)? header = null,
        float longest = LONGEST_ANSWER
    )
    {
        if (!IsUsable(address))
        {
            done(new WebAnswer(false, 0, "", address.Length == 0 ? "no address is set" : "only https addresses are asked"));
            yield break;
        }
        WebAnswer? answer = null;
        Web.Send(method, address, content, longest, came => answer = came, token, header);
        while (answer is null)
            yield return null;
        done(answer);
    }
}
