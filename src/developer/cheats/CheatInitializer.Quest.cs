/*
 * Fills the Quest cheat group with controls that force quest progress. The check boxes for quests
 * and generators set static flags on the managers, while the buttons, number fields and dropdown
 * call a manager or QuestInst directly when used. Nothing is kept in this class, so the effect of
 * each control lives in the code it calls. The three Spino buttons go through RegistSpino, which
 * ties an enemy type to each handler.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    /// <summary>
    /// Shared by the two number fields that take a quest ID. Their last argument returns this fixed
    /// text, not a value read from the game.
    /// </summary>
    private const string QUEST_ID = "Quest ID(int)";

    private void RegistCheat_Quest(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Quest);
        // Ticking the box completes nothing by itself: it only stores a flag, which matters when a
        // quest is double-clicked.
        menu.CheckBox(
            "Enable Quest Cheat",
            "해당 기능이 활성화된 상태에서 퀘스트를 더블 클릭하면 퀘스트가 강제 클리어됩니다.",
            static isOn => QuestManager.DEV_EnableQuestCheat = isOn
        );
        menu.CheckBox(
            "Enable Generateor Quest Cheat",
            "해당 기능이 활성화된 상태에서 발전기 상호작용 시 마다 항상 수집 완료 상태가 됩니다.",
            static isOn => GeneratorQuestManager.DEV_EnableCollectCheat = isOn
        );
        menu.CheckBox(
            "Enable Easter Event Mission Cheat",
            "해당 기능이 활성화될 경우 이벤트 미션이 항상 완료 가능 상태가 됩니다.",
            static _ => SayAbsent("egg feast")
        );
        menu.Button(
            "Complete First",
            "현재 수행 중인 첫 번째 퀘스트를 강제 클리어합니다.",
            static () => QuestManager.DEV_ForcedCompleteQuest(isFromFirst: true)
        );
        menu.Button(
            "Complete Last",
            "현재 수행 중인 마지막 퀘스트를 강제 클리어합니다.",
            static () => QuestManager.DEV_ForcedCompleteQuest(isFromFirst: false)
        );
        menu.Button("Activate All Main Quest", "모든 메인 퀘스트를 강제 클리어합니다.", QuestInst.DEV_ActivateAllMainQuests);
        menu.Number(
            "Activate TargetQuest",
            "해당 ID를 사용하는 퀘스트를 강제 활성화합니다.",
            QuestManager.ForcedActive,
            static () => QUEST_ID
        );
        menu.Number(
            "Complete TargetQuest",
            "해당 ID를 사용하는 퀘스트를 강제 클리어합니다.",
            QuestManager.ForcedComplete,
            static () => QUEST_ID
        );
        // The options are the enum's own names, so Enum.Parse gets back the very value a name came
        // from, and a new EGlobalEventType member appears here without an edit. Choosing an option
        // acts on the running quests at once.
        menu.Dropdown(
            "Complete By Type",
            "해당 완료 조건을 가진 진행 중인 퀘스트를 모두 강제 클리어합니다.",
            Enum.GetNames<EGlobalEventType>(),
            static type => QuestManager.ForcedCompleteByType(Enum.Parse<EGlobalEventType>(type)),
            isRestored: false
        );
        menu.Button(
            "Complete Current Generator Collection All",
            "현재 진행중인 발전기의 모든 수집 퀘스트를 강제 클리어합니다.",
            GeneratorQuestManager.DEV_ForcedCompleteBuildingCollections
        );
        menu.Button(
            "현재 발전기 퀘스트의 오퍼 띄우기 (잠자리)",
            "현재 진행중인 발전기 퀘스트의 공중(잠자리) 오퍼를 강제로 활성화합니다.",
            static () => GeneratorQuestManager.DEV_ShowOffer(EGeneratorQuestUnit.Air)
        );
        menu.Button(
            "현재 발전기 퀘스트의 오퍼 띄우기 (스피노)",
            "현재 진행중인 발전기 퀘스트의 지상(스피노) 오퍼를 강제로 활성화합니다.",
            static () => GeneratorQuestManager.DEV_ShowOffer(EGeneratorQuestUnit.Ground)
        );
        RegistSpino(
            menu,
            1,
            "활성 발전기·수집 퀘스트 기준으로 GQ 스피노(1단)를 강제 스폰합니다. (잠자리 퀘스트일 때도 스탯/모델만 스피노로 바꿉니다.)",
            EGeneratorEnemyType.Spino_1
        );
        RegistSpino(menu, 2, "1단과 동일하며 스탯/모델은 2단(Spino_2)을 사용합니다.", EGeneratorEnemyType.Spino_2);
        RegistSpino(menu, 3, "1단과 동일하며 스탯/모델은 3단(Spino_3)을 사용합니다.", EGeneratorEnemyType.Spino_3);
    }

    /// <summary>
    /// The lambda captures type, so it can't be static as the others are; each call makes its own
    /// closure and its button keeps its own enemy. step goes into the label only, so the caller
    /// must pair it with the matching type, as 2 with Spino_2.
    /// </summary>
    private static void RegistSpino(CheatGroup menu, int step, string description, EGeneratorEnemyType type) =>
        menu.Button($"발전기: 스피노 강제 소환 ({step}단)", description, () => GeneratorQuestManager.DEV_ForceSpawnGeneratorSpino(type));
}
