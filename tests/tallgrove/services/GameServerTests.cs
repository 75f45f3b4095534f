/*
 * Plays a whole account life against a game server held in memory: sign in, upload, load on a
 * second device, delete. Prepare puts Server behind a host name and points the account settings at
 * it, so the game's requests end in SendAsync, which works on the Records dictionary. Both devices
 * talk to the same Server object, and that is how the game gets from one to the other. The test
 * judges by the gems, by the records left and by the count of refused requests.
 */
using System.Net;
using System.Text.Json.Nodes;
using System.Web;

namespace Tallgrove.Tests.Services;

/// <summary>The makers' own server instead of the phone's database.</summary>
public sealed class GameServerTests : AccountFixture
{
    /// <summary>Keeps records, and lets only those in who have signed in.</summary>
    private sealed class Server : HttpMessageHandler
    {
        public Dictionary<string, JsonObject> Records { get; } = [];
        public int Strangers { get; private set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            if (request.Headers.Authorization is not { Scheme: "Bearer", Parameter: "token" })
            {
                Strangers++;
                return new HttpResponseMessage(HttpStatusCode.Unauthorized);
            }
            var query = HttpUtility.ParseQueryString(request.RequestUri!.Query);
            // Collection and key are joined by a space, which the delete route relies on: for
            // account 7 it looks for the ending " 7", so "save 7" goes and "save 17" stays.
            var (account, record) = (query["key"]!, $"{query["collection_key"]} {query["key"]}");
            var answer = new JsonObject { ["code"] = "200", ["server_time"] = "2500000" };
            switch (request.Method.Method, request.RequestUri.AbsolutePath)
            {
                case ("GET", "/game/sync/v1") when Records.TryGetValue(record, out var found):
                    answer["data"] = found.DeepClone();
                    break;
                // A record that isn't there is no error: the answer keeps code 200 and merely
                // lacks "data". The guarded case has to stand before this one.
                case ("GET", "/game/sync/v1"):
                    break;
                case ("GET", "/game/sync/delete/v1"):
                    // ToList finishes the search before the first removal, so the dictionary isn't
                    // changed while it is being walked through.
                    Records.Keys.Where(key => key.EndsWith(' ' + account)).ToList().ForEach(key => Records.Remove(key));
                    break;
                case ("POST", "/game/sync/v1"):
                    Records[record] = await Read();
                    break;
                // An update overwrites the fields it names and keeps the others, whereas the plain
                // POST above replaces the whole record. Without an earlier record it falls through
                // to 422.
                case ("POST", "/game/sync/update/v1") when Records.TryGetValue(record, out var before):
                    foreach (var (name, value) in await Read())
                        before[name] = value?.DeepClone();
                    break;
                default:
                    answer["code"] = 422;
                    break;
            }
            return new HttpResponseMessage { Content = new StringContent(answer.ToJsonString()) };

            // The body holds the record under "value". It is cloned because a JsonNode can have
            // only one parent, and this one still belongs to the parsed body.
            async Task<JsonObject> Read() =>
                (JsonObject)JsonNode.Parse(await request.Content!.ReadAsStringAsync(stop))!["value"]!.DeepClone();
        }
    }

    private readonly Server _server = new();

    protected override void Prepare()
    {
        Web.AddHost("games.test", _server);
        AccountSettings.Instance.DataServerType = EDataServerType.CVGameServer;
        AccountSettings.Instance.CVGameServerUrl = "https://games.test/game";
    }

    [Fact]
    public void ItBringsAGameToAnotherDeviceAndForgetsItWithTheAccount()
    {
        Start("phone");
        Gems = 100;
        SignIn();
        Press<LogoutView>(static view => view.BTN_Close);
        WaitForUpload();
        // This amount is set after the awaited upload, so the 300 found on the tablet shows that
        // Quit sends the last state too.
        Gems = 300;
        Quit();
        Assert.Equal(2, _server.Records.Count);

        Start("tablet");
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal(300, Gems);

        OpenPage();
        Press<LogoutView>(static view => view.BTN_DeleteAccount);
        Press<DeleteAccountView>(static view => view.BTN_Delete);
        Reboot();
        // Deletion leaves one record, a bare marker, instead of an empty server. Zero strangers
        // means that no request came without the token.
        Assert.Equal((0, "{\"deleted\":\"true\"}", 0), (Gems, Assert.Single(_server.Records.Values).ToJsonString(), _server.Strangers));
        Assert.DoesNotContain(Stage.Lines, static line => line.Text.Contains("token") || line.Text.Contains("../Google"));
        Complaints.None(Stage.Errors);
    }
}
