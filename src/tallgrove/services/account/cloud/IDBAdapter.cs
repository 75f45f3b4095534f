namespace Tallgrove.Services.Cloud;

/// <summary>Takes one record: none unless there is data. And why, if it failed.</summary>
public delegate void FetchCallback<in T>(T? record, EFetchResult result, string message)
    where T : class;

/// <summary>A cloud for the records of one account.</summary>
public interface IDBAdapter
{
    string AccountId { get; }

    void Init(string accountId);

    /// <summary>This account's records, and no others.</summary>
    /// <param name="doneCallback">Whether they are gone.</param>
    void Delete(Action<bool> doneCallback);

    void UpdateData(ISyncData syncData, Action<bool> doneCallback);
    void UpdateDataWithChangesOnly(ISyncData syncData, Action<bool> doneCallback);
    void FetchData<T>(string collectionName, FetchCallback<T> doneCallback)
        where T : class, ISyncData, new();
}
