namespace Tallgrove.Services.Cloud;

/// <summary>Keeps each record as a document of the phone's cloud database.</summary>
public sealed class FirestoreDBAdapter : IDBAdapter
{
    private static readonly string[] s_collections = [new User().CollectionName, new UserData().CollectionName];

    public string AccountId { get; private set; } = "";

    public void Init(string accountId) => AccountId = accountId;

    public void UpdateData(ISyncData syncData, Action<bool> doneCallback) => Write(syncData, isWhole: true, doneCallback);

    public void UpdateDataWithChangesOnly(ISyncData syncData, Action<bool> doneCallback) => Write(syncData, isWhole: false, doneCallback);

    public void FetchData<T>(string collectionName, FetchCallback<T> doneCallback)
        where T : class, ISyncData, new()
    {
        if (AccountId.Length == 0)
            doneCallback(null, EFetchResult.Failed, "Account id is null or empty");
        else
            Phone.Documents.Read(
                collectionName,
                AccountId,
                (result, fields) =>
                {
                    if (result != EFetchResult.HasData || fields is null)
                    {
                        doneCallback(null, result == EFetchResult.EmptyData ? result : EFetchResult.Failed, $"{collectionName}: {result}");
                        return;
                    }
                    var record = new T();
                    record.Fetch(fields);
                    doneCallback(record, result, "");
                }
            );
    }

    /// <summary>The game first: an account that knows its player but no game is a new one.</summary>
    public void Delete(Action<bool> doneCallback)
    {
        if (AccountId.Length == 0)
            doneCallback(false);
        else
            Phone.Documents.Delete(
                s_collections[1],
                AccountId,
                isGone =>
                {
                    if (isGone)
                        Phone.Documents.Delete(s_collections[0], AccountId, doneCallback);
                    else
                        doneCallback(false);
                }
            );
    }

    private void Write(ISyncData syncData, bool isWhole, Action<bool> doneCallback)
    {
        if (AccountId.Length == 0)
            doneCallback(false);
        else
            Phone.Documents.Write(
                syncData.CollectionName,
                AccountId,
                syncData.ConvertToDictionary(onlyChanges: !isWhole),
                isWhole,
                doneCallback
            );
    }
}
