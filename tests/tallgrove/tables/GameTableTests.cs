using Catalogue = Corvane.LaunchOps.IAP_v2.DataBase;

namespace Tallgrove.Tests.Tables;

/// <summary>What only the game itself can tell of its tables.</summary>
public sealed class GameTableTests() : GameFixture(Load)
{
    [Fact]
    public void QuestsWantWhatThereIs()
    {
        var quests = DataBase.GetValues<RenewalQuestData>();
        QuestGroupData.TryCreate(quests, QuestConditionOverrideInitializer.DEFAULT_GROUP_ID, out var group, out var inQuests);
        group.TryValidateConditions(DataBase.GetValues<QuestConditionData>(), out var inConditions);
        Complaints.None([.. inQuests.Concat(inConditions).Select(static fault => $"{fault}"), .. from quest in quests
                         let goal = (EGlobalEventType)quest.completion_cond_type
                         where QuestHelper.IsTargetGone(goal, quest.completion_cond_param)
                         select $"quest {quest.id} wants {goal} {quest.completion_cond_param}, which is not there"]);
    }

    [Fact]
    public void TheStoreSellsEachProductOnce()
    {
        var sold = Catalogue.Items.ToLookup(static item => item.NameEnum);
        Complaints.None(from name in Enum.GetValues<EProductName>()
                        where name != EProductName.Unknown && sold[name].Count() != 1
                        select $"{name} stands {sold[name].Count()} times in StoreCatalogue.Rows.cs");
        Assert.Equal(Catalogue.Items.Count, Catalogue.Items.DistinctBy(static item => item.ProductId).Count());
    }
}
