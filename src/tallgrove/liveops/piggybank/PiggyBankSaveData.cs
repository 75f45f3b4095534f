/*
 * Keeps the piggy's progress in the current run, along with the claims promised to the player.
 * Begin and End mark the run, Eat and Digest follow the currency balance, and Empty moves on to
 * the next filling after a payout. Promise stores a claim and TakeClaim removes it for paying.
 * Claims live apart from the run's numbers, so clearing a run leaves them in place.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <summary>What the player was promised when he began to pay. It stands until he has it, whatever becomes of the event.</summary>
public sealed class PiggyBankClaim : SaveSegment
{
    /// <summary>
    /// These short keys are the stored format of a claim. Changing one makes claims that are
    /// already saved unreadable under it.
    /// </summary>
    private const string KEY_PRODUCT = "p";
    private const string KEY_RUN = "r";
    private const string KEY_CURRENCY = "c";
    private const string KEY_AMOUNT = "a";
    private const string KEY_EXTRA_TYPE = "et";
    private const string KEY_EXTRA_PARAM = "ep";
    private const string KEY_EXTRA_VALUE = "ev";

    /// <summary>0 for the free one.</summary>
    public int ProductID { get; private set; }
    /// <summary>
    /// The run in which the claim was made. The payout compares it with the current run to decide
    /// whether the piggy is emptied.
    /// </summary>
    public long EventUID { get; private set; }
    public ECurrencyType CurrencyType { get; private set; }
    public int CurrencyAmount { get; private set; }
    public RewardInfo ExtraReward { get; private set; }

    public PiggyBankClaim(int productID, long eventUID, ECurrencyType currencyType, int currencyAmount, RewardInfo extraReward) =>
        (ProductID, EventUID, CurrencyType, CurrencyAmount, ExtraReward) = (productID, eventUID, currencyType, currencyAmount, extraReward);

    public PiggyBankClaim(JsonNode? node) => Load(node);

    /// <summary>
    /// Parts that are invalid or worth nothing are left out, so a stage without an extra gives one
    /// reward. The filter runs anew at each enumeration.
    /// </summary>
    public IEnumerable<RewardInfo> Rewards =>
        ((RewardInfo[])[new RewardInfo(ERewardType.Currency, (int)CurrencyType, CurrencyAmount), ExtraReward]).Where(static reward =>
            reward is { IsValid: true, Value: > 0 }
        );

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_PRODUCT] = ProductID,
            [KEY_RUN] = EventUID,
            [KEY_CURRENCY] = (int)CurrencyType,
            [KEY_AMOUNT] = CurrencyAmount,
            [KEY_EXTRA_TYPE] = (int)ExtraReward.Type,
            [KEY_EXTRA_PARAM] = ExtraReward.Param,
            [KEY_EXTRA_VALUE] = ExtraReward.Value,
        };

    public override void Load(JsonNode? node)
    {
        (ProductID, EventUID) = (node.Int(KEY_PRODUCT), node.Long(KEY_RUN));
        (CurrencyType, CurrencyAmount) = ((ECurrencyType)node.Int(KEY_CURRENCY), node.Int(KEY_AMOUNT));
        // Stored as three plain numbers and put together again here; Save and Load have to name
        // the same keys.
        ExtraReward = new RewardInfo((ERewardType)node.Int(KEY_EXTRA_TYPE), node.Int(KEY_EXTRA_PARAM), node.Int(KEY_EXTRA_VALUE));
    }
}

public sealed class PiggyBankSaveData : SaveDataBase
{
    private const string ACC_EVENT_DATA = "piggybank_event_data";
    private const string KEY_PURCHASE_COUNT = "KEY_PURCHASE_COUNT";
    private const string KEY_CUR_COLLECTED_AMOUNT = "KEY_CUR_COLLECTED_AMOUNT";
    private const string KEY_PREV_COLLECTED_AMOUNT = "KEY_PREV_COLLECTED_AMOUNT";
    private const string KEY_CUR_EVENT_ID = "KEY_CUR_EVENT_ID";
    private const string KEY_CUR_EVENT_UID = "KEY_CUR_EVENT_UID";
    private const string KEY_NEED_ONBOARDING = "KEY_NEED_ONBOARDING";
    private const string KEY_CLAIMS = "KEY_CLAIMS";

    /// <summary>
    /// At most one claim per product when filled through Promise.
    /// </summary>
    private readonly List<PiggyBankClaim> _claims = [];

    public override string Filename => "piggy_bank";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public int PurchaseCount { get; private set; }

    /// <summary>As it was eaten, before any multiplier.</summary>
    public int CollectedCurrencyValue { get; private set; }

    /// <summary>The player's balance when it was last looked at.</summary>
    public int LastCheckedTotalAmount { get; private set; }

    /// <summary>0: no piggy is here.</summary>
    public int CurEventID { get; private set; }
    public long CurEventUID { get; private set; }

    /// <summary>The first filling, which is free, has not been taken.</summary>
    public bool NeedOnboarding { get; private set; } = true;

    /// <summary>A run that a wrong clock has ended goes on where it was.</summary>
    public void Begin(int eventID, long eventUID)
    {
        // Another run starts from nothing, while the same one keeps its filling and purchases.
        // After the clearing the last balance is 0, so unless Digest sets it first, Eat counts the
        // player's whole balance as eaten.
        if (CurEventUID != eventUID)
            ClearData();
        (CurEventID, CurEventUID) = (eventID, eventUID);
    }

    /// <summary>
    /// The run's unique ID stays, as Begin needs it to recognise a run that goes on.
    /// </summary>
    public void End() => CurEventID = 0;

    /// <summary>What the player earns goes into the piggy, too, and what he spends comes out.</summary>
    public void Eat(int balance)
    {
        // Adds the change in balance since the last look. With 30 collected and 100 last seen, a
        // balance of 120 gives 50; a drop to 60 would then give -10, which becomes 0. That
        // shortfall is not carried on: the next gain counts in full from 60.
        CollectedCurrencyValue = Math.Max(0, balance + CollectedCurrencyValue - LastCheckedTotalAmount);
        LastCheckedTotalAmount = balance;
    }

    /// <summary>The balance has changed, and nothing of it was eaten.</summary>
    public void Digest(int collected, int balance) => (CollectedCurrencyValue, LastCheckedTotalAmount) = (collected, balance);

    /// <summary>
    /// The first emptying ends the free filling and leaves the purchase count alone. Later ones
    /// raise it up to the last paid stage: with 3 stages it goes 0, 1, 2 and stays at 2, and with
    /// none it stays at 0.
    /// </summary>
    public void Empty(int paidStages)
    {
        CollectedCurrencyValue = 0;
        if (NeedOnboarding)
            NeedOnboarding = false;
        else
            PurchaseCount = Math.Clamp(PurchaseCount + 1, 0, Math.Max(paidStages - 1, 0));
    }

    public void ClearData()
    {
        (CurEventID, CurEventUID, PurchaseCount, CollectedCurrencyValue, LastCheckedTotalAmount) = (0, 0, 0, 0, 0);
        NeedOnboarding = true;
    }

    public void Promise(PiggyBankClaim claim)
    {
        // A new promise replaces an older one for the same product, so that TakeClaim finds the
        // latest amounts.
        _claims.RemoveAll(other => other.ProductID == claim.ProductID);
        _claims.Add(claim);
    }

    public PiggyBankClaim? TakeClaim(int productID)
    {
        var claim = _claims.Find(claim => claim.ProductID == productID);
        // If nothing was found, claim is null and no entry is removed. If it was, a second call
        // for the same product gives null, which keeps one promise from being paid twice.
        _claims.RemoveAll(other => other == claim);
        return claim;
    }

    public override void RegistAccountListener() => HearAccount<string>(ACC_EVENT_DATA, FetchDataFromAccount);

    protected override void UpdateDataForAccount(string json) => CloudValues.Update(ACC_EVENT_DATA, json);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_PURCHASE_COUNT] = PurchaseCount;
        node[KEY_CUR_COLLECTED_AMOUNT] = CollectedCurrencyValue;
        node[KEY_PREV_COLLECTED_AMOUNT] = LastCheckedTotalAmount;
        (node[KEY_CUR_EVENT_ID], node[KEY_CUR_EVENT_UID], node[KEY_NEED_ONBOARDING]) = (CurEventID, CurEventUID, NeedOnboarding);
        // Without claims the key is left out.
        if (_claims.Count > 0)
            node[KEY_CLAIMS] = SaveSegment.SaveAll(_claims);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Reset before the null check, so a missing document leaves a fresh state and not the
        // values loaded before. The claims need their own clearing, because ClearData does not
        // touch them.
        ClearData();
        _claims.Clear();
        if (node is null)
            return;
        PurchaseCount = node.Int(KEY_PURCHASE_COUNT);
        CollectedCurrencyValue = node.Int(KEY_CUR_COLLECTED_AMOUNT);
        LastCheckedTotalAmount = node.Int(KEY_PREV_COLLECTED_AMOUNT);
        CurEventID = node.Int(KEY_CUR_EVENT_ID);
        CurEventUID = node.Long(KEY_CUR_EVENT_UID);
        NeedOnboarding = node.Bool(KEY_NEED_ONBOARDING);
        _claims.AddRange(node.Array(KEY_CLAIMS).Select(static element => new PiggyBankClaim(element)));
    }
}
