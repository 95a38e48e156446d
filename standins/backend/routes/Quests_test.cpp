/*
 * Drives the quest routes against a test backend. Quests start and end through client commands,
 * SetState writes what a test needs straight into the saved account, and Transact runs the
 * counting functions as the server's own code would. The quest log has two parts that the tests
 * reach by path: `active`, a list in the order of starting, so the first quest is `active.0`, and
 * `complete`, a table with quest IDs as keys. Most quests wait for an earlier one, which is why
 * tests mark predecessors as complete before they start the quest in question.
 */
#include "standins/backend/routes/Quests.h"

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// The inherited constructors let derived fixtures choose another starting world by name. Start and
// Complete return whether the backend accepted the command, so a refusal is a result that a test
// can check.
struct QuestRoutesTest : RoutesTest {
  using RoutesTest::RoutesTest;
  bool Start(const std::string& quest, const std::string& giver = "BaseNetmenderTavi") {
    return SendCommand("Quest/StartQuest", fmt::format(R"("questId": "{}", "giverId": "{}")", quest, giver));
  }
  bool Complete(const std::string& quest) {
    return SendCommand("Quest/CompleteQuest", fmt::format(R"("questId": "{}")", quest));
  }
  // Satisfies the quests that wait for this one. It bypasses Quest/CompleteQuest, so no
  // requirement is checked and the inventory does not change.
  void MarkComplete(const char* quest) {
    backend.SetState(uid, fmt::format("account.playerData.qLog.complete.{}", quest),
                     engine::Json::Table({{"times", 1}}));
  }
  // Completes the quest for a second harvester, then the quest for the food that it harvests.
  void CookSoup(const std::string& giver, std::string_view harvester, std::string_view food) {
    // Opens q_racks but not yet q_soup, which waits for q_racks. The refusal in the next line
    // therefore depends on q_racks being still open.
    MarkComplete("q_gather_wood");
    EXPECT_FALSE(Start("q_soup", giver)) << "the soup must wait until its ingredients grow";
    ASSERT_TRUE(Start("q_racks", giver));
    EXPECT_FALSE(Complete("q_racks"));
    // The building itself fulfils q_racks, without any further command. The doubled braces are how
    // fmt writes single ones, so that `pos` arrives as a JSON object.
    ASSERT_TRUE(SendCommand(
        "Region/AddNewBuilding",
        fmt::format(R"("baseId": "b{}", "entityId": "e9", "buildingConfigId": "{}", "pos": {{"px": 30, "py": 30}})",
                    uid, harvester)));
    ASSERT_TRUE(Complete("q_racks"));
    ASSERT_TRUE(Start("q_soup", giver));
    // Checks both sides of the limit: 59 is one too few, 60 is enough.
    backend.SetState(uid, fmt::format("account.inventory.{}", food), 59);
    EXPECT_FALSE(Complete("q_soup"));
    backend.SetState(uid, fmt::format("account.inventory.{}", food), 60);
    ASSERT_TRUE(Complete("q_soup"));
    EXPECT_EQ(AccountValue(fmt::format("inventory.{}", food)), 60) << "the player must keep what they have found";
  }
};

TEST_F(QuestRoutesTest, QuestsAreRewardedOnceAndOnlyWhenFulfilled) {
  EXPECT_FALSE(Start("q_gather_wood", "BaseElderOma")) << "a quest must not start with another giver";
  EXPECT_FALSE(Start("q_soup")) << "a quest must wait for the one before it";
  EXPECT_FALSE(Start("q_first_craft")) << "an island quest must not start on the mainland";
  EXPECT_FALSE(Complete("q_gather_wood")) << "a quest that has not begun must not be completed";
  ASSERT_TRUE(Start("q_gather_wood"));
  EXPECT_FALSE(Start("q_gather_wood"));
  backend.SetState(uid, "account.inventory.base_wood", 99);
  EXPECT_FALSE(Complete("q_gather_wood"));
  backend.SetState(uid, "account.inventory.base_wood", 100);
  // Read just before completion, so that the check of the 100 coins does not depend on what the
  // account starts with.
  const double coins = AccountValue("inventory.sc");
  ASSERT_TRUE(Complete("q_gather_wood"));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 100);
  // Once rewarded, the quest can be neither completed nor started again; otherwise the coins could
  // be collected repeatedly.
  EXPECT_FALSE(Complete("q_gather_wood"));
  EXPECT_FALSE(Start("q_gather_wood"));
}

TEST_F(QuestRoutesTest, SoupFollowsTheFieldForItsTubers) {
  CookSoup("BaseNetmenderTavi", "tl_harvesterFood_00", "tl_tubers");
}

struct KovantQuestsTest : QuestRoutesTest {
  KovantQuestsTest() : QuestRoutesTest("kovant_town") {}
};

TEST_F(KovantQuestsTest, SoupFollowsTheStillForItsTins) {
  CookSoup("BaseCookBrill", "kovant_harvesterFood_00", "kovant_rations");
}

TEST_F(QuestRoutesTest, QuestsCountWhatThePlayerDoes) {
  MarkComplete("q_soup");
  ASSERT_TRUE(Start("q_forage"));
  EXPECT_FALSE(SendCommand("Quest/CompleteQuestRequirement", R"("questId": "q_forage", "reqName": "HarvestAny")"))
      << "the client must not count harvests itself";
  EXPECT_FALSE(Complete("q_forage"));
  // Only the second call may count. The first has a matching name but the wrong type, so a counter
  // of 2 would mean that the type is ignored.
  backend.Transact([this](Call& call) {
    CountForQuests(call, uid, "Kill", {"HarvestAny"});
    CountForQuests(call, uid, "WMHarvest", {"wmh_reeds", "HarvestAny"});
  });
  EXPECT_EQ(AccountValue("playerData.qLog.active.0.requirements.HarvestAny"), 1);
  EXPECT_TRUE(Complete("q_forage"));
}

TEST_F(QuestRoutesTest, CountersFollowTheLevelsOfCommanders) {
  MarkComplete("q_racks_better");
  ASSERT_TRUE(Start("q_class"));
  backend.SetState(uid, "account.commanders.0.level", 3);
  backend.Transact([this](Call& call) {
    // UpdateClassLevelQuests takes no player ID and works on call.player, so this must be set
    // first.
    call.player = call.players.Find(uid);
    UpdateClassLevelQuests(call, "Warrior");
  });
  EXPECT_EQ(AccountValue("playerData.qLog.active.0.requirements.Warrior"), 3);
}

// Covers both moments at which the class can turn out to be finished: while q_teach is already
// running, and before it starts.
TEST_F(QuestRoutesTest, RaisingAClassCountsAsDoneIfNobodyInItCanBeRaised) {
  MarkComplete("q_glass");
  engine::Json commanders = engine::Json::List();
  for (const char* id : {"cmdr_tl_sahri", "cmdr_tl_veshka", "hunter_05"}) {
    // Each entry needs a table of its own, because the next lines change it.
    engine::Json commander = Commander().DeepCopy();
    commander.Set("commanderId", id);
    commander.Set("rank", 3);
    commander.Set("trainingLevel", 3);
    commanders.Append(commander);
  }
  backend.SetState(uid, "account.commanders", commanders);
  // Index 2 is the commander appended last. Lowering this one value leaves exactly one who can
  // still be raised, so the quest starts with an open requirement.
  const std::string lastTraining = "account.commanders.2.trainingLevel";
  backend.SetState(uid, lastTraining, 2);
  ASSERT_TRUE(Start("q_teach"));
  EXPECT_FALSE(Complete("q_teach"));
  backend.SetState(uid, lastTraining, 3);
  ASSERT_TRUE(SendRequest("GET /account/data", {}));  // the client sends this at each start
  EXPECT_EQ(AccountValue("playerData.qLog.active.0.requirements.Warrior"), 1);

  // Forgets the running quest so that it can start anew. Now nobody can be raised from the outset,
  // and Start alone must fill the counter, as no account request follows.
  backend.SetState(uid, "account.playerData.qLog.active", engine::Json::List());
  ASSERT_TRUE(Start("q_teach"));
  EXPECT_TRUE(Complete("q_teach"));
}

TEST_F(QuestRoutesTest, RunningQuestsOfOlderVersionsAreNotCompleteAtOnce) {
  MarkComplete("q_unit_2");
  MarkComplete("q_racks");
  ASSERT_TRUE(Start("q_patrol", "BaseElderOma"));
  ASSERT_TRUE(Start("q_soup"));
  // Empties the counters of both running quests, as in old saves. With nothing left to check, they
  // would count as fulfilled until the account request restores the counters.
  for (const char* quest : {"0", "1"}) {
    backend.SetState(uid, fmt::format("account.playerData.qLog.active.{}.requirements", quest), engine::Json::Table());
  }
  ASSERT_TRUE(SendRequest("GET /account/data", {}));  // the client sends this at each start
  EXPECT_FALSE(Complete("q_patrol"));
  EXPECT_FALSE(Complete("q_soup"));
  backend.Transact([this](Call& call) { CountForQuests(call, uid, "Kill", {"combat_any"}, 100); });
  EXPECT_TRUE(Complete("q_patrol"));
}

struct IslandQuestsTest : QuestRoutesTest {
  IslandQuestsTest() : QuestRoutesTest("island") {}
};

TEST_F(IslandQuestsTest, LeavingTheIslandEndsQuestsThatAreNotFulfilled) {
  MarkComplete("Vil010");
  MarkComplete("q_first_craft");
  ASSERT_TRUE(Start("Vil015", "BaseElderOma"));
  ASSERT_TRUE(Start("q_island_gather"));
  // Fulfils q_island_gather but not Vil015, so that the move has one quest to keep and one to
  // remove.
  backend.Transact([this](Call& call) { CountForQuests(call, uid, "WMHarvest", {"wmh_nue_well"}); });
  ASSERT_TRUE(SendRequest("POST /world/migrateOffNUEIsland", engine::Json::Table()));
  const engine::Json active = Hux::Dot::Find("account.playerData.qLog.active", backend.State(uid));
  ASSERT_EQ(active.Size(), 1u);
  EXPECT_EQ(active[0]["questId"].Text(), "q_island_gather");
  EXPECT_TRUE(active[0]["bViewed"].Bool()) << "nobody must ask for what is already done";
  EXPECT_TRUE(Complete("q_island_gather"));
}

}  // namespace
}  // namespace standins
