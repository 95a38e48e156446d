/*
 * Tests the path of a deploy from the player's input through the deploy bar and the previews to
 * the simulation. The tests edit the frame of a BattleForTest, partly through Deal, and call Apply
 * to let the managers see it. Deploys that reach the simulation are recorded in battle.calls with
 * slot, player and frame, so the expected strings read as a schedule.
 */
#include <gmock/gmock.h>

#include "client/combat/session/BattleForTest.h"
#include "engine/app/Driver.h"
#include "engine/core/LogForTest.h"
#include "engine/scene/World.h"

namespace WylGameplay {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct DeploysTest : testing::Test {
  bool Drop(std::int32_t slot) {
    // HandleDragDrop is not told the slot, so the card has to be selected first.
    battle.bars().SetCurrentUnitIndex(*battle.knob, 0, slot, nullptr);
    return battle.input().HandleDragDrop({}, *battle.knob, 0, nullptr);
  }

  const engine::LogForTest log;
  engine::World world;
  BattleForTest battle;
  // Refers into the frame of `battle`, so it must be declared after it. Changes made here reach
  // the managers with the next Apply.
  WylCombatSim::LoadoutInfo& hand = battle.frame.simBlob.playerFrameDataInfo.m_loadouts[0];
};

TEST_F(DeploysTest, DeploysWaitUntilTheyAreAffordable) {
  EXPECT_FALSE(battle.bars().validForDeploy(*battle.knob));
  battle.Deal({"spear", "wasp", "giant"}, "spy");
  battle.knob->userData.combatState.phase = SimBridge::kCP_Combat1;  // two units of energy a second
  hand.m_deploySlotInfos[0].m_prepFraction = 0.5f;
  hand.m_deploySlotInfos[2].m_prepFraction = 0.05f;
  battle.Apply(300);

  std::int32_t frames = 0;
  float energy = 0;
  battle.bars().RemainingTime(*battle.knob, 0, 0, frames, energy);
  // Half of the cost is 2 energy, so this card costs 4. At two energy a second the rest takes one
  // second, which is 30 frames.
  EXPECT_EQ(frames, 30);
  EXPECT_EQ(energy, 2);

  EXPECT_FALSE(Drop(0));  // too much energy is missing
  EXPECT_TRUE(Drop(1));
  EXPECT_TRUE(Drop(2));  // the missing 0.4 energy arrives within 6 frames
  battle.isDeployValid = false;
  EXPECT_FALSE(Drop(1));
  EXPECT_FALSE(Drop(-1));
  // A drop at frame 300 is scheduled 15 frames ahead, at 315. The third card waits 6 frames more,
  // until 321. The refused drops leave no call.
  EXPECT_THAT(battle.calls, ElementsAre("deploy slot 1 of 0 at 315", "deploy slot 2 of 0 at 321"));
}

TEST_F(DeploysTest, RemoteDeploysWaitForTheFirstFrameAndAreValidated) {
  auto& input = battle.input();
  EXPECT_TRUE(input.AddTapEvent(*battle.knob, 3, {}, 1, 20, nullptr));
  EXPECT_THAT(battle.calls, IsEmpty());
  battle.Deal({"spear"}, "spy");
  battle.Apply(1);
  // By the end of these two frames the waiting tap has been passed on, still with the frame 20
  // that it asked for.
  battle.Apply(2);
  EXPECT_THAT(battle.calls, ElementsAre("deploy slot 3 of 1 at 20"));

  struct Nonsense {
    std::int32_t slot, player, frame;
    float x;
  };
  // Each row has one bad value: a slot that is too high or negative, an unknown player, a negative
  // frame, or a coordinate that is not a number.
  for (const auto& [slot, player, frame, x] :
       {Nonsense{8, 1, 30, 0}, {-1, 1, 30, 0}, {0, 2, 30, 0}, {0, 1, -1, 0}, {0, 1, 30, std::nanf("")}}) {
    EXPECT_FALSE(input.AddTapEvent(*battle.knob, slot, {x, 0, 0}, player, frame, nullptr));
  }
  EXPECT_EQ(battle.calls.size(), 1u);
}

TEST_F(DeploysTest, PreviewsStayUntilTheSimulationHasTheUnits) {
  battle.Deal({"spear", "wasp"}, "spy");
  battle.Apply(1);
  ASSERT_TRUE(Drop(1));
  WylCombatSim::DeployInfo& underWay = battle.frame.simBlob.entityDeployInfo.deploys[0];
  underWay.numDeploys = 1;
  underWay.deployBarIndices[0] = 1;
  // During these frames the simulation lists the deploy, so the entry stays without using up its
  // countdown.
  for (int frame = 2; frame < 12; ++frame) battle.Apply(frame);
  underWay.numDeploys = 0;
  // Frames 12 to 16 take five steps off the countdown and the entry survives. Frame 17 is the
  // sixth step and removes it, so the countdown starts at 6.
  for (int frame = 12; frame < 17; ++frame) battle.Apply(frame);
  EXPECT_EQ(battle.deploys().Entries().size(), 1u);
  battle.Apply(17);
  EXPECT_THAT(battle.deploys().Entries(), IsEmpty());
}

TEST(NetworkDeploysTest, MissingConfirmationsAreLogged) {
  const engine::Headless game;
  BattleForTest battle(SimBridge::SIMCTXT_Combat_SimClient);
  battle.Deal({"spear", "wasp"}, "spy");
  battle.Apply(100);
  // Three deploys are sent, two of them from slot 1. The confirmation below covers slot 0, so two
  // stay open.
  for (const std::int32_t slot : {0, 1, 1}) {
    battle.bars().SetCurrentUnitIndex(*battle.knob, 0, slot, nullptr);
    EXPECT_TRUE(battle.input().HandleDragDrop({}, *battle.knob, 0, nullptr));
  }
  battle.isDeployValid = false;  // invalid deploys are not sent, so they need no confirmation
  battle.bars().SetCurrentUnitIndex(*battle.knob, 0, 0, nullptr);
  EXPECT_FALSE(battle.input().HandleDragDrop({}, *battle.knob, 0, nullptr));
  battle.input().InputEventReceived(engine::Json::Table({{"frame", 115}, {"playerIdx", 0}, {"deployBarIndex", 0}}));

  engine::LogForTest log;
  auto& members = battle.cogs.CogMgr_GetCog<WylCombatSim::SimulacrumLogic>()->GetMemberManager();
  // At frame 175 the delta is 60, which is not yet over the timeout. The two open deploys are then
  // reported one per frame, at 176 and 177, and nothing is left for 178.
  for (const int frame : {175, 176, 177, 178}) {  // two seconds later
    battle.Apply(frame);
    battle.input().ComSimMember_EngineUpdateTimestep(members, 0);
  }
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("currentFrame=176 eventFrame=115 delta=61 timeout=60"),
                                      HasSubstr("currentFrame=177 eventFrame=115 delta=62 timeout=60")));
}

TEST_F(DeploysTest, CardsThatAreNotInTheHandAreInvalid) {
  EXPECT_EQ(battle.bars().GetPreviewUnitID(*battle.knob, 0), DeployBarManager::INVALID_UNIT_ID);
  battle.Deal({"spear", "wasp", "giant", "spy"}, "wasp");
  battle.Apply(1);
  EXPECT_EQ(battle.bars().GetPreviewUnitID(*battle.knob, 0), WylCommon::HashUtils::sGenHash("wasp"));
  EXPECT_EQ(battle.bars().GetPreviewUnitID(*battle.knob, 2), DeployBarManager::INVALID_UNIT_ID);
  EXPECT_EQ(battle.bars().GetUniqId(*battle.knob, 0, 4), DeployBarManager::INVALID_UNIT_ID);
  std::vector<std::int32_t> slots;
  battle.bars().IterateDeploySlots(*battle.knob, 0, [&](std::int32_t slot, const auto&) {
    slots.push_back(slot);
    // Returning false for slot 2 ends the walk after that slot has been visited, so the fourth
    // card is not reached.
    return slot < 2;
  });
  EXPECT_THAT(slots, ElementsAre(0, 1, 2));
}

}  // namespace
}  // namespace WylGameplay
