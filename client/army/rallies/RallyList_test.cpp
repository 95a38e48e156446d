/*
 * Checks which action button a rally offers, when a base accepts reinforcements, and how the list
 * of pending rallies is sorted. The fixture's helpers put entities into a test continent and
 * change them in place, so a rally made earlier sees later changes through its shared pointers.
 * Times are set relative to the continent's clock.
 */
#include <gmock/gmock.h>

#include "client/army/rallies/ActiveRallyUtils.h"
#include "client/army/rallies/PendingRallyListControllerView.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/ClientContinentForTest.h"

namespace {

using Button = ActiveRallyUtils::ActionButtonState;
using ActiveState = ActiveRallyUtils::ActiveRallyState;
using WorldShared::ActiveRallyData;
using WorldShared::EntityType;
using WorldShared::GroupState;

constexpr std::int64_t kMember = 8, kRaider = 9;

struct RallyListTest : LocalBackendTest {
  using Entity = ActiveRallyUtils::Entity;

  // Runs after context and rules below are built, since members are initialized before the
  // constructor body.
  RallyListTest() { LogIn(); }

  Entity Add(EntityType type, const char* eid, HexPos pos, std::int64_t owner) {
    const Entity entity = EntityForTest(type, eid, pos, owner);
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  // emplace() replaces earlier group data, so a test can call this again to move the same leader
  // to another state. The end time is in milliseconds: 300 seconds become 300000 ms from now.
  Entity Group(const Entity& leader, GroupState state, int secondsLeft = 300) {
    leader->groupData.emplace(state, context->clock().GetTime() + secondsLeft * 1000, 4);
    return leader;
  }
  void March(const Entity& army, HexPos to, int seconds) {
    // Sets the next hex and the time of arrival there; 60 seconds put nextTS 60000 ms ahead.
    army->pos.next = to;
    army->pos.nextTS = context->clock().GetTime() + seconds * 1000;
  }
  ActiveState StateOf(const ActiveRallyData& rally) {
    Entity attacker;
    return ActiveRallyUtils::GetActiveRallyState(*context, rally, attacker);
  }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  const DataForTest rules{kRequiredRules, {"global_values.json", "{}"}};
};

TEST_F(RallyListTest, ButtonOffersWhatThePlayerCanDoNow) {
  const Entity leader = Group(Add(EntityType::Army, "leader", {3, 3}, kMember), GroupState::Waiting);
  const Entity ownArmy = Add(EntityType::Army, "own", {3, 3}, LocalPlayerUtils::uid());
  ActiveRallyData rally(leader, nullptr, nullptr);
  EXPECT_EQ(ActiveRallyUtils::GetActionButtonState(rally, nullptr), Button::Join);
  EXPECT_EQ(ActiveRallyUtils::GetActionButtonState(rally, leader), Button::Launch);
  EXPECT_EQ(ActiveRallyUtils::GetActionButtonState(rally, ownArmy), Button::Leave);
  // The same army offered Leave while it stood at the leader's hex; on the way it must offer
  // SpeedUp.
  March(ownArmy, {5, 5}, 60);
  EXPECT_EQ(ActiveRallyUtils::GetActionButtonState(rally, ownArmy), Button::SpeedUp);

  const auto activeButton = [&](GroupState state, const Entity& local) {
    // StateOf() below must see the new group state, so this runs first.
    Group(leader, state);
    return ActiveRallyUtils::GetActiveActionButtonState(rally, local, StateOf(rally));
  };
  EXPECT_EQ(activeButton(GroupState::Fighting, ownArmy), Button::Watch);
  EXPECT_EQ(activeButton(GroupState::Traveling, ownArmy), Button::Members)
      << "no speed-up must be offered for a leader who has arrived";
  // Once the leader is on the move, speeding up becomes possible, but only for a player who has an
  // army in the rally.
  March(leader, {9, 9}, 60);
  EXPECT_EQ(activeButton(GroupState::Traveling, ownArmy), Button::SpeedUp);
  EXPECT_EQ(activeButton(GroupState::Traveling, nullptr), Button::Members);
}

TEST_F(RallyListTest, BaseCanBeReinforcedWhileItHasRoom) {
  const Entity base = Add(EntityType::Base, "base", {3, 3}, kMember);
  ActiveRallyData defense(base, nullptr, nullptr);
  EXPECT_TRUE(ActiveRallyUtils::CanReinforce(defense)) << "a base without reinforcements must have room for one";
  // One place and no participants yet, so there is still room; the participant added below fills
  // it.
  Group(base, GroupState::Waiting)->groupData->maxParticipants = 1;
  EXPECT_TRUE(ActiveRallyUtils::CanReinforce(defense));
  base->groupData->participants.emplace_back("other", kMember, 0, WorldShared::ParticipantState::Ready);
  EXPECT_FALSE(ActiveRallyUtils::CanReinforce(defense)) << "a full base must refuse reinforcements";
  EXPECT_EQ(ActiveRallyUtils::GetActionButtonState(defense, nullptr), Button::Reinforce) << "the button must stay";
}

TEST_F(RallyListTest, MostUrgentRalliesComeFirst) {
  const auto rally = [&](const char* eid, HexPos pos) {
    return std::make_shared<ActiveRallyData>(Group(Add(EntityType::Army, eid, pos, kMember), GroupState::Waiting),
                                             nullptr, nullptr);
  };
  const auto quietRally = rally("quiet", {3, 3});
  const auto farRally = rally("far", {4, 4});
  const auto nearRally = rally("near", {5, 5});
  // All three rallies wait equally long, so the marches set them apart: 60 seconds must come
  // before 600, and the rally without a march last.
  March(farRally->leaderEntity, {9, 9}, 600);
  March(nearRally->leaderEntity, {9, 9}, 60);
  const auto attacked =
      std::make_shared<ActiveRallyData>(Add(EntityType::Base, "home", {7, 7}, kMember), nullptr, nullptr);
  const Entity enemy = Add(EntityType::Army, "enemy", {1, 1}, kRaider);
  // The enemy heads for the base's own hex. Its 900 seconds are longer than either march, which
  // shows that an attack outranks an earlier arrival.
  March(enemy, {7, 7}, 900);
  attacked->enrouteEntities = {enemy};
  EXPECT_EQ(StateOf(*attacked), ActiveState::IncomingAttack);

  RallyState::Rallies rallies{quietRally, farRally, nearRally, attacked};
  PendingRallyListControllerView::Sort(*context, rallies);
  EXPECT_THAT(rallies, testing::ElementsAre(attacked, nearRally, farRally, quietRally));
}

}  // namespace
