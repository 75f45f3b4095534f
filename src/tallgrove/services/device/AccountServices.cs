namespace Tallgrove.Services;

/// <param name="Token">Proves to a server who is asking. It never enters the log, nor a file.</param>
public sealed record SignedInPlayer(string Id, string Token);

/// <summary>The phone's accounts.</summary>
public interface IAccountService : IPhoneService
{
    /// <param name="isQuiet">Only whoever has signed in here before; nobody is asked.</param>
    /// <param name="done">None: the player did not want to, or could not.</param>
    void SignIn(EAccountType type, bool isQuiet, Action<SignedInPlayer?> done) => done(null);

    /// <param name="isForGood">The game forgets that it was ever allowed to ask.</param>
    /// <param name="done">Whether it worked.</param>
    void SignOut(EAccountType type, bool isForGood, Action<bool> done) => done(true);
}

/// <summary>
/// A database in the cloud, with documents in collections. Values are texts, truth values, numbers, lists and tables of them.
/// </summary>
public interface IDocumentService
{
    /// <param name="isWhole">What the document has besides goes away. If not, it stays, and a document that is not there is none to
    /// change.</param>
    /// <param name="done">Whether all of it has been written. Nothing is ever written half.</param>
    void Write(string collection, string document, IReadOnlyDictionary<string, object?> fields, bool isWhole, Action<bool> done) =>
        done(false);

    /// <param name="done">What the document holds. Only <see cref="EFetchResult.EmptyData"/> means that there is none.</param>
    void Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done) =>
        done(EFetchResult.Failed, null);

    /// <param name="done">Whether it is gone.</param>
    void Delete(string collection, string document, Action<bool> done) => done(false);
}
