/*
 * Checks when a roost shows its mount, which animation state the mount is in and which rider it
 * carries. The fixture logs a player in with fixed buffs and a home base; the tests then move an
 * army, push buffs or name a gate commander. Army and gate changes are followed by a call to
 * updateState, whereas pushed buffs reach the roost without one. Time passes only as the tests run
 * world frames.
 */
#include "client/region/perches/SkyreaverRoostBehaviour.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "engine/assets/ContentTest.h"
#include "engine/render/MeshFilter.h"

namespace {

using engine::SceneObject;
using WorldShared::EntityType;

// The player has three army slots and can rent another. A frame takes 1/10 of a second.
struct SkyreaverRoostsTest : PlayerTest, engine::OwnContentForTest {
  // The assets must be written before Reload and the login data set before Login, because the
  // roosts created later rely on both.
  void SetUp() override {
    Write("text/preferences_key.txt", "key");
    Write("data/Mount.json", R"({"AnimatorController": {"start": "Idle", "states": {
        "Idle": {}, "Land": {"transitions": [{"to": "Idle", "atEnd": true}]}, "TakeOffVertical": {"transitions": [{"to": "Idle", "atEnd": true}]}}}})");
    Write("templates/chr_tl_questSkyreaver_02_pre.json",
          R"({"Animator": "Mount", "BoxCollider": {}, "CommanderRider": {}})");
    for (const char* path : {"meshes/Riders/scout.json", "meshes/Riders/guide.json"})
      Write(path, R"([{"shape": "Cube"}])");
    engine::resources::Reload();
    // Both buffs are defined, but only max_marches is active after the login, so roost 3 stays
    // empty until max_marches_C1 is pushed.
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "max_marches": {"valueType": "abs", "value": 1}, "max_marches_C1": {"valueType": "abs", "value": 1}}})"));
    loginData.Set("buffs", Hux::JSON::Parse(R"({"activeBuffs": [{"id": "max_marches", "c": 2}]})"));
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    context->caches().AddOrUpdate(EntityForTest(EntityType::Base, "home", {2, 2}, 7));
  }
  // Reuses the id "ada" with a higher change number on each call, so a second call reports newer
  // data about the same army. The army is home at {2, 2}, the hex of the base.
  void PutArmy(HexPos pos) { context->caches().AddOrUpdate(EntityForTest(EntityType::Army, "ada", pos, 7, ++changes)); }
  SkyreaverRoostBehaviour* AddRoost(int index) {
    auto* roost = SceneObject::Create("Roost")->Add<SkyreaverRoostBehaviour>();
    roost->init(context, index);
    return roost;
  }
  // HasMount is asked first, so the child is only looked up on a roost that has a mount. A mount
  // can exist and still be hidden.
  static bool IsSeen(const SkyreaverRoostBehaviour* roost) {
    return roost->HasMount() && roost->Owner().Child(0)->IsActive();
  }
  static std::string StateOf(const SkyreaverRoostBehaviour* roost) {
    return roost->Owner().Child(0)->Get<engine::Animator>()->State();
  }
  static void Push(const char* message, const char* buffs) {
    Hub::Instance()->BuffsManager->Async(message, Hux::JSON::Parse(buffs));
  }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  std::int64_t changes = 0;
};

TEST_F(SkyreaverRoostsTest, MountIsShownWhileArmyIsHome) {
  PutArmy({2, 2});
  SkyreaverRoostBehaviour* first = AddRoost(0);
  SkyreaverRoostBehaviour* second = AddRoost(1);
  EXPECT_TRUE(IsSeen(first) && IsSeen(second)) << "the mount of an army that was never sent must be there, too";
  EXPECT_EQ(StateOf(first), "Idle") << "a mount that was already home must not land again";
  EXPECT_EQ(first->GetArmy()->eid, "ada");
  PutArmy({5, 5});
  first->updateState(false);
  EXPECT_FALSE(IsSeen(first) || first->IsHome());
  // While delivery is blocked, the army's return alone must not bring the mount back; it takes the
  // unblocking and another updateState.
  first->BlockAutoDelivery(true);
  PutArmy({2, 2});
  first->updateState(false);
  EXPECT_FALSE(IsSeen(first));
  first->BlockAutoDelivery(false);
  first->updateState(false);
  EXPECT_TRUE(IsSeen(first));
  // The mount was away before this update, so it has to land, unlike at the start of the test.
  EXPECT_EQ(StateOf(first), "Land");
}

TEST_F(SkyreaverRoostsTest, RentedMountLeavesWhenRentalEnds) {
  SkyreaverRoostBehaviour* rented = AddRoost(3);
  EXPECT_FALSE(rented->HasMount());
  Push("add-buffs", R"([{"id": "max_marches_C1"}])");
  EXPECT_TRUE(IsSeen(rented) && rented->IsHome());
  Push("remove-buffs", R"([{"id": "max_marches_C1"}])");
  EXPECT_EQ(StateOf(rented), "TakeOffVertical");
  // The mount must still be visible after 15 frames (1.5 seconds) of taking off and be gone after
  // 23 (2.3 seconds).
  world.RunFrames(15);
  EXPECT_TRUE(IsSeen(rented));
  world.RunFrames(8);
  EXPECT_FALSE(IsSeen(rented));
}

TEST_F(SkyreaverRoostsTest, GateHasMountIfItWasDefendedWhenTownOpened) {
  const auto base = LocalPlayerUtils::HomeBase();
  auto* gate = SceneObject::Create("Gate")->Add<SkyreaverRoostBehaviour>();
  // Sets the army before InitDefender, which decides from it whether the gate has a mount at all.
  const auto open = [&](const char* army) {
    base->gateArmyId = army;
    gate->InitDefender(context);
  };
  const auto defend = [&](const char* commander) {
    base->gateCommanderId = commander;
    gate->updateState(false);
    // Plays 4 seconds and reports the end of the landing by hand in the eleventh pass, 1.1 seconds
    // in.
    for (int i = 0; i < 40; ++i) {
      world.RunFrames(1);
      engine::Animated::AdvanceAll();
      if (i == 10) gate->LandVerticalComplete();
    }
  };
  open("");
  defend("ada");
  EXPECT_FALSE(gate->HasMount());
  // "0" is not an empty id, so it counts as a defending army. The commander is still "ada" from
  // the call before.
  open("0");
  EXPECT_TRUE(IsSeen(gate));
  defend("scout");
  EXPECT_TRUE(IsSeen(gate));
  defend("");
  EXPECT_FALSE(gate->HasMount());
}

TEST_F(SkyreaverRoostsTest, NextCommanderWaitsAtRoostUnlessDefendingGate) {
  Of<CommanderManager>().Async("update",
                               Hux::JSON::Parse(R"({"_id": "c2", "commanderId": "guide", "decks": [["bow"]]})"));
  SkyreaverRoostBehaviour* roost = AddRoost(0);
  // Looks the child up on every call, so the answer stays right if the mount object is replaced.
  const auto rider = [&] { return roost->Owner().Child(0)->Get<engine::MeshFilter>()->mesh->Name(); };
  EXPECT_EQ(rider(), "scout");
  LocalPlayerUtils::HomeBase()->gateCommanderId = "scout";
  roost->updateState(false);
  EXPECT_EQ(rider(), "guide");
}

TEST_F(SkyreaverRoostsTest, NewMountArrivesAfterDelay) {
  SkyreaverRoostBehaviour* roost = AddRoost(1);
  roost->PlayIntroAnimation(1);
  world.RunFrames(5);
  // By the next check 13 frames have passed since the first call but only 8 since this one, so a
  // delay of 1 second that had not restarted would already be over.
  roost->PlayIntroAnimation(1);  // restarts the delay
  world.RunFrames(8);
  EXPECT_FALSE(IsSeen(roost));
  world.RunFrames(5);
  EXPECT_TRUE(IsSeen(roost));
}

}  // namespace
