/*
 * Exercises the tutorial's routes against a backend that keeps its state in memory or in a folder.
 * NewcomersTest calls handlers directly inside transactions, to follow several players from their
 * own islands to the continent and across a restart of the backend. TutorialTest sends commands as
 * a client would, over a small set of modules and steps of its own, and reads the stored progress
 * and goods back. Its tests build up state line by line, so the order of the requests matters and
 * most balances depend on those before them.
 */
#include <gtest/gtest.h>

#include "engine/core/Class.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Returns map and position of the player's base, such as "nue-1001 8,14"; empty if there is none.
std::string HomePositionOf(Backend& backend, std::int64_t uid) {
  // The transaction only runs a callback, so the result leaves it through this captured variable.
  // OwnBase works on call.player, which therefore has to be set first.
  std::string home;
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    if (const World::Entity base = OwnBase(call))
      home = fmt::format("{} {},{}", base->cid, base->pos.next.q, base->pos.next.r);
  });
  return home;
}

// Returns what the player finds at that position.
std::string CampAt(Backend& backend, std::int64_t uid, HexPos pos) {
  // Stays empty if nothing stands at the position, which is how the test recognizes a camp that
  // has been removed. The world is looked up by the player, since each newcomer has a separate
  // island.
  std::string camp;
  backend.Transact([&](Call& call) {
    const World& world = World::Of(call, call.players.Find(uid));
    if (const auto object = world.Context().continent().GetObjectAt(pos)) camp = object->configId;
  });
  return camp;
}

TEST(NewcomersTest, HaveTheirOwnIslandsUntilTheyLeave) {
  const engine::TemporaryFolder folder;
  constexpr HexPos kFirstCamp{8, 17};
  // These are the ids that the backend gives to new players in order of creation, so the calls of
  // begin() below must keep this order.
  constexpr std::int64_t kFirst = 1001, kSecond = 1002, kOther = 1003;
  {
    // This backend lives only in the inner block. The one created after it reads the same folder,
    // so whatever is checked there must have been stored.
    Backend backend({.state = folder.Path(), .town = "newcomer"});
    const auto begin = [&](const char* device, const char* side) {
      backend.Transact([&](Call& call) {
        call.player = call.players.Create("device", device);
        call.data = Json::Table({{"faction", side}, {"template", "NUE"}});
        Routes::Find("POST /player/switch_faction")->handler(call);
        EXPECT_EQ(call.result["mapId"].Text(), "nue");
      });
    };
    begin("a", "Tehlani");
    begin("b", "Tehlani");
    begin("c", "Kovant");
    EXPECT_EQ(HomePositionOf(backend, kFirst), "nue-1001 8,14");
    EXPECT_EQ(HomePositionOf(backend, kSecond), "nue-1002 8,14");
    // The camps belong to the opposing side: a Kovant player finds a Tehlani camp here, while the
    // Tehlani players find a Kovant one.
    EXPECT_EQ(CampAt(backend, kOther, kFirstCamp), "npc_tehlani_nue_0");
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(kFirst);
      World& world = World::Of(call);
      // Changes the first player's island only. After the restart, the camp must be missing there
      // and still stand at the same position on the second player's island.
      world.Remove(call, world.Context().continent().GetObjectAt(kFirstCamp));
      // Gives the move something to take back; without it, the check for 0 at the end would prove
      // nothing.
      FindOrAddTable(call.player, "account.inventory").Set("nueUnlockItem", 1);
    });
  }
  Backend backend({.state = folder.Path(), .town = "newcomer"});
  EXPECT_EQ(CampAt(backend, kFirst, kFirstCamp), "");
  EXPECT_EQ(CampAt(backend, kSecond, kFirstCamp), "npc_kovant_nue_0");

  for (int i = 0; i < 2; ++i) {  // at the second request, the player is already there
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(kFirst);
      // An amount that the player already has must survive the move, because starter goods are
      // added only for ids that the inventory lacks.
      FindOrAddTable(call.player, "account.inventory").Set("sc", 7);
      Routes::Find("POST /world/migrateOffNUEIsland")->handler(call);
      EXPECT_EQ(call.result["cid"].Text(), "c1");
      EXPECT_EQ(call.result["mapId"].Text(), "m1");
      EXPECT_TRUE(call.result["userEntities"].IsText());
      // Nothing stored under the island's prefix may remain once its owner has left.
      EXPECT_TRUE(call.state.Names("nue-1001-").empty());
    });
  }
  const std::string home = HomePositionOf(backend, kFirst);
  EXPECT_TRUE(home.starts_with("c1 ")) << home;
  const Json account = backend.State(kFirst)["account"];
  EXPECT_EQ(account["inventory"]["sc"].Integer(), 7);
  EXPECT_EQ(account["inventory"]["nueUnlockItem"].Integer(), 0) << "goods that only the island needs must stay there";
  EXPECT_GT(account["inventory"]["build_1h"].Integer(), 0) << "a newcomer must get the goods that others begin with";
  EXPECT_GT(account["playerData"]["unlocks"].Size(), 0u);
  // The first player's move must not touch the islands of others.
  EXPECT_EQ(CampAt(backend, kSecond, kFirstCamp), "npc_kovant_nue_0");
}

// Replaces the modules and steps with a short chain, m1, m2, m3 and hint, each requiring the one
// before. Reference id 54 marks the last module on the island, so completing m3 means moving to
// the continent. k1 shares its reference id with m1 but is for the other side, and s1_again is off
// the usual path but leads to s2.
struct TutorialTest : RoutesTest {
  TutorialTest() : RoutesTest("island") {
    backend.SetFile("rules", "NUEModules.json", R"({
      "m1": {"id": "m1", "refId": "1", "firstStepId": "s1", "faction": "Tehlani",
             "minResources": [{"type": "inv", "data": "sc", "quantity": 600}]},
      "m2": {"id": "m2", "refId": "2", "firstStepId": "s3", "preReqIds": ["m1"]},
      "m3": {"id": "m3", "refId": "54", "firstStepId": "s4", "preReqIds": ["m2"],
             "requiredStatus": ["ItemInInventory|nueUnlockItem"]},
      "hint": {"id": "hint", "refId": "86", "firstStepId": "s4", "preReqIds": ["m3"],
               "minResources": [{"type": "inv", "data": "sc", "quantity": 1000}]},
      "k1": {"id": "k1", "refId": "1", "firstStepId": "s3", "faction": "Kovant"}})");
    backend.SetFile("rules", "NUESteps.json", R"({
      "s1": {"id": "s1", "nextStepId": "s2", "saveRedeemers": [{"type": "inv", "data": "sc", "quantity": 5}]},
      "s1_again": {"id": "s1_again", "nextStepId": "s2"},
      "s2": {"id": "s2", "continueType": "BuildingFinalized", "continueValue": "YardTehlani"},
      "s3": {"id": "s3", "enterActionType": "UnlockUnits", "enterActionValue": "tl_unit_netcaster",
             "exitActionType": "SetCommanderHealth", "exitActionValue": "cmdr_tl_sahri|1"},
      "s4": {"id": "s4"}})");
  }
  bool Start(const char* module) {
    return SendCommand("NUE/StartNUEModule", fmt::format(R"("nueModuleId": "{}")", module));
  }
  bool Complete(const char* module, const char* step) {
    return SendCommand("NUE/SetNUEStepComplete",
                       fmt::format(R"("nueModuleId": "{}", "completedStep": "{}")", module, step));
  }
  // Joins module, step and completed modules, such as "m1 s1 []". Between modules the first two
  // are empty, which leaves two spaces before the list. The list holds reference ids, so m1
  // appears as "1".
  std::string CurrentStep() {
    const Json progress = backend.State(uid)["account"]["nueData"];
    return fmt::format("{} {} {}", progress["currentModule"].Text(), progress["currentStep"].Text(),
                       progress["completed"].ToText());
  }
};

TEST_F(TutorialTest, ProgressIsStoredAndGoodsAreGivenOnce) {
  EXPECT_FALSE(Start("k1")) << "the other faction's module must not start";
  ASSERT_TRUE(Start("m1"));
  EXPECT_EQ(CurrentStep(), "m1 s1 []");
  ASSERT_TRUE(SendCommand("NUE/NUEVerifyMinResources", R"("nueModuleId": "m1")"));
  EXPECT_EQ(AccountValue("inventory.sc"), 600);
  // The module's minimum is 600, so all of it is missing again, but the gift is already recorded
  // under "m1 sc". The command still succeeds and gives 0.
  backend.SetState(uid, "account.inventory.sc", 0);
  ASSERT_TRUE(SendCommand("NUE/NUEVerifyMinResources", R"("nueModuleId": "m1")"));
  EXPECT_EQ(AccountValue("inventory.sc"), 0) << "resources that were spent must not be given again";
  backend.SetState(uid, "account.inventory.sc", 600);
  // The first round adds the step's 5 to 600. The second finds the step recorded and gives 0, so
  // both rounds end at 605 and at the same next step.
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(Complete("m1", "s1"));
    EXPECT_EQ(AccountValue("inventory.sc"), 605);
    EXPECT_EQ(CurrentStep(), "m1 s2 []");
  }
  EXPECT_TRUE(Complete("m1", "s1_again")) << "an interrupted module must resume by its other step";
  EXPECT_FALSE(Complete("m1", "s3")) << "a step of another module must be refused";
  // s2 has no next step, so completing it completes the module too.
  ASSERT_TRUE(Complete("m1", "s2"));
  EXPECT_EQ(CurrentStep(), R"(  ["1"])");
  EXPECT_FALSE(SendCommand("NUE/NUEVerifyMinResources", R"("nueModuleId": "m1")"))
      << "a finished module must give nothing";

  backend.SetState(uid, "account.nueData.enabled", /*value=*/false);
  // m2 would be accepted here if the tutorial were on, so the refusal comes from the switch alone.
  EXPECT_FALSE(Complete("m2", "s3"));
}

TEST_F(TutorialTest, StepsCannotBeSetWithoutCheats) {
  ASSERT_TRUE(Start("m1"));
  EXPECT_FALSE(SendCommand("NUE/Debug_SetNUEStep", R"("nueStepId": "s2")"));
  EXPECT_EQ(CurrentStep(), "m1 s1 []");
}

TEST_F(TutorialTest, CommanderIsHealedOnceWhileTheModuleCanRun) {
  const auto heal = [&] {
    return SendCommand("Commander/SetNUECommanderHealth", R"("nueModuleId": "m2", "stepId": "s3")");
  };
  EXPECT_FALSE(heal()) << "a module that cannot run yet must not heal";
  // Completing the last step is enough to complete m1, even though it was never started. That
  // meets the requirement of m2.
  ASSERT_TRUE(Complete("m1", "s2"));
  EXPECT_TRUE(heal()) << "healing must work before the step is reported";
  EXPECT_EQ(AccountValue("commanders.0.health"), 1);
  // Differs from the health that the step sets, so a second healing would show. The repeated
  // command is accepted and sends the stored health.
  backend.SetState(uid, "account.commanders.0.health", 0.5);
  EXPECT_TRUE(heal());
  EXPECT_EQ(AccountValue("commanders.0.health"), 0.5) << "the commander must be healed only once";
  ASSERT_TRUE(Complete("m2", "s3"));
  // Refused because m2 is now completed, not because the healing is recorded.
  EXPECT_FALSE(heal());
}

TEST_F(TutorialTest, CanBeSkipped) {
  const auto skip = [&](const char* to) {
    return SendRequest("SCRIPT tutorial", Json::Table({{"uid", uid}, {"to", to}}));
  };
  EXPECT_FALSE(skip("k1"));
  ASSERT_TRUE(skip("m3"));
  EXPECT_EQ(CurrentStep(), R"(m3 s4 ["1","2"])");
  // The player had 500 and gets 5 from step s1. The minimum of 600 in m1 is not applied, because
  // skipped modules give only what their steps give.
  EXPECT_EQ(AccountValue("inventory.sc"), 505);
  EXPECT_EQ(AccountValue("inventory.nueUnlockItem"), 1);
  EXPECT_TRUE(Dot::Find("account.playerData.ud.tl_unit_netcaster", backend.State(uid)).IsTable());
  const Json buildings = Dot::Find("account.bases.0.buildingData", backend.State(uid));
  // A missing building is appended, so the yard from step s2 is the last one in the list.
  EXPECT_EQ(buildings[buildings.Size() - 1]["buildingConfigId"].Text(), "tl_yard_01");

  // Only m3 is left to complete, since the search backwards stops at m2. Completing it moves the
  // player, and hint becomes possible but is not started.
  ASSERT_TRUE(skip("hint"));  // starts by itself later, when it is needed
  EXPECT_EQ(CurrentStep(), R"(  ["1","2","54"])");
  EXPECT_TRUE(backend.State(uid)["account"]["nueData"]["enabled"].Bool());
  EXPECT_TRUE(HomePositionOf(backend, uid).starts_with("c1 "));
  EXPECT_TRUE(SendCommand("NUE/NUEVerifyMinResources", R"("nueModuleId": "hint")"))
      << "a late hint must also give its goods";
  // The skip has already filled the balance from 505 to 1000, so the command above is accepted
  // without adding more.
  EXPECT_EQ(AccountValue("inventory.sc"), 1000);

  // Applies m3 a second time, which must not list "54" twice. The player is already on the
  // continent, so the move only sends data.
  ASSERT_TRUE(skip("end"));
  EXPECT_EQ(CurrentStep(), R"(  ["1","2","54"])");
  EXPECT_FALSE(backend.State(uid)["account"]["nueData"]["enabled"].Bool());
}

}  // namespace
}  // namespace standins
