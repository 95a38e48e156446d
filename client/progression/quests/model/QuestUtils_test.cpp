/*
 * Checks quest progress, the choice of the next quest, progress reports and checklist goals
 * against a small set of rules and one logged-in player. The fixture supplies the rows and the
 * login data, and a test that needs different data changes it before calling Login(). Some tests
 * build a QuestLog of their own and pass it in, while the one for building credit puts quests into
 * the player's record, because that is where the credit methods look.
 */
#include "client/progression/quests/model/QuestUtils.h"

#include "client/progression/quests/model/ChecklistUtils.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/Factions.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"

namespace {

// The player has a hall of level 3, a grove of level 2, 50 pieces of wood and a scout of level 4.
struct QuestsTest : PlayerTest {
  // The quests sit at the edge of what the player has: 50 pieces of wood meet "goods" but miss
  // "burn" by one, and the grove of level 2 meets "levels" but not "class". Only "later" lacks
  // onNueIsland, so the tests expect it to be missing from the offers of BaseA.
  const DataForTest rows{{"Items.json", R"({"sc": {"id": "sc"}, "wood": {"id": "wood"}})"},
                         {"Commanders.json", R"({"scout": {"id": "scout", "classId": "Warrior"}})"},
                         {"BuildingConfigs.json", R"({
        "wood_02": {"id": "wood_02", "Level": 2, "BuildingType": "Wood", "BuildingClass": "harvester"},
        "commons_03": {"id": "commons_03", "Level": 3, "BuildingType": "Commons", "BuildingClass": "commons"}})"},
                         {"QuestGivers.json", R"({"BaseA": {"id": "BaseA", "faction": "Tehlani"}})"},
                         {"QuestsTehlani.json", R"({
        "kill": {"id": "kill", "type": "Kill", "items": ["a", "b"], "itemCount": [3, 2]},
        "goods": {"id": "goods", "type": "Collect", "items": ["wood"], "itemCount": [50]},
        "burn": {"id": "burn", "type": "CollectAndBurn", "items": ["wood"], "itemCount": [51]},
        "hall": {"id": "hall", "type": "Building", "items": ["Commons"], "itemCount": [3]},
        "class": {"id": "class", "type": "Building", "items": ["harvester"], "itemCount": [3]},
        "mill": {"id": "mill", "type": "Building", "items": ["Mill"], "itemCount": [1]},
        "levels": {"id": "levels", "type": "BuildingTypeUpgrade", "items": ["harvester"], "itemCount": [2]},
        "anybody": {"id": "anybody", "type": "Commander", "items": ["ANY"], "itemCount": [4]},
        "warrior": {"id": "warrior", "type": "CommanderClassLevel", "items": ["Warrior"], "itemCount": [5]},
        "nothing": {"id": "nothing"},
        "both": {"id": "both", "subQuests": ["nothing", "kill"]},
        "A": {"id": "A", "giverId": "BaseA", "prereq": ["-1"], "onNueIsland": true},
        "B": {"id": "B", "giverId": "BaseA", "prereq": ["-1"], "onNueIsland": true},
        "C": {"id": "C", "giverId": "BaseA", "prereq": ["A", "B"], "altPrereq": ["goods"], "onNueIsland": true},
        "later": {"id": "later", "giverId": "BaseA", "prereq": ["-1"]}})"}};

  // Runs before the test's own Login(), so the commander is part of the data the player logs in
  // with.
  QuestsTest() {
    loginData.Set("commanders", Hux::JSON::Parse(R"([{"_id": "c1", "commanderId": "scout", "level": 4}])"));
  }
  using Reports = std::vector<std::string>;
  // The parameters must match those of OnQuestProgress. Each report becomes one line of text, so a
  // test can compare order and content in one go.
  void OnProgress(const std::string& questId, const std::string& item, std::int32_t value, std::int32_t delta) {
    reports.push_back(fmt::format("{} {} {} {}", questId, item, value, delta));
  }
  Reports reports;
};

TEST_F(QuestsTest, FulfilledByCountersOrPossessions) {
  Login();
  using Counters = std::vector<std::pair<const char*, int>>;
  // Each case is a quest id, the counters stored in the quest and the expected result. For "goods"
  // and "hall" the stored 0 must not matter, since the 50 pieces of wood and the hall of level 3
  // decide. "anybody" passes because the scout's level 4 equals the required 4, and "unheard of"
  // fails for lack of a row.
  const struct {
    const char* questId;
    Counters counters;
    bool isDone;
  } cases[] = {{"kill", {{"a", 3}, {"b", 2}}, true},
               {"kill", {{"a", 3}, {"b", 1}}, false},
               {"kill", {{"a", 3}}, true},  // the rules have changed since the quest started
               {"kill", {{"a", 2}}, false},
               {"goods", {{"wood", 0}}, true},
               {"burn", {}, false},
               {"hall", {{"Commons", 0}}, true},
               {"class", {}, false},
               {"mill", {}, false},
               {"levels", {}, true},
               {"anybody", {}, true},
               {"warrior", {}, false},
               {"nothing", {}, true},
               {"unheard of", {}, false}};
  for (const auto& [questId, counters, isDone] : cases) {
    // The quest belongs to no log, so only the overload that ignores sub-quests is tested here.
    QuestData quest{.questId = questId, .giverId = "", .requirements = {}};
    for (const auto& [item, count] : counters) quest.requirements[item] = count;
    EXPECT_EQ(QuestUtils::IsQuestFulfilled(quest), isDone) << questId << " " << counters.size();
  }
  QuestData begun{.questId = "warrior", .giverId = "", .requirements = {}};
  // GetQuestItemProgress finds this counter and returns its 1 before it would ask for the
  // commanders' present class level.
  begun.requirements["Warrior"] = 1;
  const QuestsConfig* warrior = RulesFacade::Instance().GetQuestsConfig("warrior", Factions::Tehlani);
  EXPECT_EQ(QuestUtils::GetQuestItemProgress(warrior, &begun, 0), 1) << "the quest's counter must decide";
  QuestLog log;
  // "both" also needs "kill", which is neither active nor completed here, so the sub-quests hold
  // it back although "nothing" is fulfilled.
  log.active = {{.questId = "both", .giverId = "", .requirements = {}},
                {.questId = "nothing", .giverId = "", .requirements = {}}};
  EXPECT_FALSE(QuestUtils::IsQuestFulfilled(log, "both"));
  // Indexing creates the completion entry, and that is enough: "kill" now counts as done without
  // any counters.
  log.complete["kill"];
  EXPECT_TRUE(QuestUtils::IsQuestFulfilled(log, "both"));
}

TEST_F(QuestsTest, AvailableQuestsAreOfferedInTurn) {
  Login();
  QuestLog log;
  // Captures the log by reference, so each call sees the changes made in between.
  const auto next = [&log] { return QuestUtils::GetNextAvailableQuest(log, "BaseA"); };
  // A and B are both open in an empty log. The giver has no last quest yet, so the first in the
  // table is offered.
  EXPECT_EQ(next(), "A");
  ASSERT_TRUE(QuestUtils::AddQuest(log, "A", "BaseA", 5));
  EXPECT_FALSE(QuestUtils::AddQuest(log, "A", "BaseA", 6)) << "a running quest must not be added again";
  // A is active now and drops out of the list, which leaves B in front.
  EXPECT_EQ(next(), "B");
  QuestUtils::CompleteQuest(log, "A");
  // B is the only quest available, so it is offered whatever the giver's last quest was: even
  // after B itself the choice would wrap around to it.
  EXPECT_EQ(next(), "B") << "quest C must wait for both A and B";
  // Completing "goods" opens C through altPrereq, although B from its regular list is still
  // missing.
  log.complete["goods"];
  EXPECT_EQ(QuestUtils::GetAvailableQuests(log, "BaseA"), (std::vector<std::string>{"B", "C"})) << "C must be offered";
  log.perGiver["BaseA"] = "B";
  EXPECT_EQ(next(), "C");
  // C is the last of the available quests, so the choice starts over with B.
  log.perGiver["BaseA"] = "C";
  EXPECT_EQ(next(), "B");
}

TEST_F(QuestsTest, BuildingCountsOnlyForFirstMatchingQuest) {
  Json player = loginData["playerData"].DeepCopy();
  // The log has to be in the login data, because AllRequirements reads the player's record and not
  // a log passed in. "hall" appears twice so that a second report would show up.
  player.Set("qLog",
             Hux::JSON::Parse(R"({"active": [{"questId": "goods"}, {"questId": "hall"}, {"questId": "hall"}]})"));
  loginData.Set("playerData", player);
  Login();
  // The cast is needed because TEST_F derives a class from the fixture, so "this" has a different
  // type from the one the member function belongs to.
  const Hux::Action<const std::string&, const std::string&, std::int32_t, std::int32_t> listener(
      static_cast<QuestsTest*>(this), &QuestsTest::OnProgress);
  QuestUtils::OnQuestProgress += listener;
  // "goods" is passed over for its type. The first "hall" requires 3, which is at least 2, so it
  // is reported, and the search ends before the second one.
  QuestUtils::GiveBuildingQuestCredit("Commons", "commons", 2);
  QuestUtils::GiveBuildingQuestCredit("Commons", "commons", 4);  // above every required level
  // The event is static and outlives the fixture, so a listener left behind would point to a
  // destroyed object in later tests.
  QuestUtils::OnQuestProgress -= listener;
  EXPECT_EQ(reports, Reports{"hall Commons 2 1"});
}

TEST_F(QuestsTest, ChecklistReflectsWhatPlayerHas) {
  Login();
  using enum ChecklistUtils::CheckType;
  // With the hall at level 3, the goal "2" is met and "3" is not, so an upgrade goal expects a
  // level above the one it names. The text "high" is no number and must count as not met.
  const std::pair<ChecklistUtils::ChecklistData, bool> cases[] = {{{BuildBuilding, "Commons", ""}, true},
                                                                  {{BuildBuilding, "Mill", ""}, false},
                                                                  {{UpgradeBuilding, "Commons", "2"}, true},
                                                                  {{UpgradeBuilding, "Commons", "3"}, false},
                                                                  {{UpgradeCommander, "4", ""}, true},
                                                                  {{UnlockCommander, "2", ""}, false},
                                                                  {{ReachLevel, "4", ""}, true},
                                                                  {{ReachLevel, "high", ""}, false},
                                                                  {{CompleteQuest, "", ""}, false}};
  for (const auto& [goal, isMet] : cases) {
    // The enumerator is converted to int so that a failure can print which check and value were
    // involved.
    EXPECT_EQ(ChecklistUtils::CheckIfFullfilled(goal), isMet) << static_cast<int>(goal.CheckType) << goal.CheckValue;
  }
}

}  // namespace
