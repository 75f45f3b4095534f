/*
 * Checks that Web answers each call through its callback, whatever the other side does. Serve
 * takes one connection on a local port, keeps the request in _request and sends raw text, so that
 * broken responses can be sent too. A test starts Serve if it needs a server, makes the call with
 * a callback that sets _answer, and then reads Answer, which runs the stage until that has
 * happened.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Corvane.Engine.Tests;

/// <summary>A server that sends what a test wants, also what no good server would.</summary>
public sealed class WebTests : IDisposable
{
    private readonly Stage _stage = new();
    /// <summary>
    /// Port 0 lets the system choose a free one. Address therefore has the real port only after
    /// Start.
    /// </summary>
    private readonly TcpListener _server = new(IPAddress.Loopback, 0);
    private TcpClient? _caller;
    private WebAnswer? _answer;
    private string _request = "";

    private string Address => $"http://{_server.LocalEndpoint}/";
    private string File => Path.Combine(Files.DataFolder, "file");

    public WebTests()
    {
        _server.Start();
        Web.LongestSilence = TimeSpan.FromSeconds(0.3);
    }

    public void Dispose()
    {
        _caller?.Dispose();
        _server.Dispose();
        _stage.Dispose();
    }

    /// <summary>None: it takes the call and says nothing.</summary>
    private async void Serve(string? response, bool hangsUp = true)
    {
        // Control goes back to the test here, which then makes the call. With no response, or with
        // hangsUp false, the connection stays open until Dispose.
        _caller = await _server.AcceptTcpClientAsync();
        var stream = _caller.GetStream();
        var request = new byte[4096];
        _request = Encoding.UTF8.GetString(request, 0, await stream.ReadAsync(request));
        if (response is not null)
            await stream.WriteAsync(Encoding.UTF8.GetBytes(response.Replace("|", "\r\n")));
        if (response is not null && hangsUp)
            _caller.Close();
    }

    private WebAnswer Answer()
    {
        // The callback comes while the stage plays, so waiting without frames would not do. Once
        // _answer is set, further calls return it at once.
        Assert.True(_stage.PlayUntil(() => _answer is not null, 1000));
        return _answer!;
    }

    /// <summary>
    /// A refusal such as 403 keeps its code and text. A response that is cut short, too large,
    /// unreadable or missing gives code 0 and no text, even if its first line said 200.
    /// </summary>
    [Theory]
    [InlineData("HTTP/1.1 200 OK|Content-Length: 2||ok", true, 200, "ok")]
    [InlineData("HTTP/1.1 403 Forbidden|Content-Length: 2||no", false, 403, "no")]
    [InlineData("HTTP/1.1 200 OK|Content-Length: 9||cut", false, 0, "")]
    [InlineData("HTTP/1.1 200 OK|Content-Length: 99999999999||much", false, 0, "")]
    [InlineData("HTTP/1.1 200 OK|Content-Type: text/plain; charset=odd|Content-Length: 2||ok", false, 0, "")]
    [InlineData("what?", false, 0, "")]
    [InlineData(null, false, 0, "")]
    public void EveryCallIsAnswered(string? response, bool isSuccess, int code, string text)
    {
        Serve(response);
        Web.Get(Address, 0.5f, answer => _answer = answer);
        Assert.Equal((isSuccess, code, text), (Answer().IsSuccess, Answer().Code, Answer().Text));
        Assert.Equal(isSuccess, Answer().Error == "");
    }

    [Fact]
    public void WhoHasATokenShowsIt()
    {
        Serve("HTTP/1.1 200 OK|Content-Length: 2||ok");
        Web.PostJson(Address, "{}", 5, answer => _answer = answer, bearer: "secret");
        Assert.True(Answer().IsSuccess);
        Assert.StartsWith("POST / ", _request);
        Assert.Contains("Authorization: Bearer secret", _request);
        Assert.Contains("Content-Type: application/json", _request);
    }

    /// <summary>The header would go along.</summary>
    [Fact]
    public void WhoSendsAHeaderOfHisOwnIsNotLedElsewhere()
    {
        Serve($"HTTP/1.1 307 There|Location: {Address}there|Content-Length: 0||");
        Web.Send(HttpMethod.Get, Address, null, 5, answer => _answer = answer, header: ("X-API-Key", "secret"));
        // Serve takes a single connection, so a call that followed the redirect would find nobody
        // to answer it. The 307 shows that it was not followed.
        Assert.Equal(307, Answer().Code);
        Assert.Contains("X-API-Key: secret", _request);
    }

    [Theory]
    [InlineData("file:///etc/hostname", 1)]
    [InlineData("nonsense", 1)]
    [InlineData("http://127.0.0.1:1/", -1)]
    public void AlsoACallThatCannotBeMade(string address, float timeout)
    {
        // Serve is not started: a bad address or a negative timeout must also end in the callback,
        // not in an exception.
        Web.Get(address, timeout, answer => _answer = answer);
        Assert.Equal((false, 0), (Answer().IsSuccess, Answer().Code));
    }

    [Theory]
    [InlineData("HTTP/1.1 200 OK|Content-Length: 6||abcdef", "")]
    [InlineData("HTTP/1.1 200 OK|Content-Length: 9||abc", Web.Silence)]
    [InlineData("HTTP/1.1 404 Not Found|Content-Length: 2||no", "Not Found")]
    [InlineData(null, Web.Silence)]
    public void ADownloadNeverWaitsForEver(string? response, string error)
    {
        // The connection stays open, so the end of a good download must be seen from its length.
        // With 3 of 9 bytes sent, it is LongestSilence that ends the wait.
        Serve(response, hangsUp: false);
        Web.Download(Address, File, answer => _answer = answer);
        Assert.Equal((error == "", error), (Answer().IsSuccess, Answer().Error));
        // The full name is needed because the property File hides the class.
        if (error == "")
            Assert.Equal("abcdef", System.IO.File.ReadAllText(File));
    }
}
