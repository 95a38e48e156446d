#include "client/army/rallies/RallySummaryStore.h"

#include <gmock/gmock.h>

#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/session/CombatManager.h"
#include "client/rules/data/TestData.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/SessionTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/world/data/TestClientContinent.h"
#include "engine/core/Class.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::GroupState;
using WorldShared::ParticipantState;

struct RallySummaryTest : SessionTest {
  RallySummaryTest() {
    LogIn();
    hub().GetManager<FeatureKillManager>()->OnData(
        engine::Json::Table({{"features", engine::Json::Table({{"CombatRallySummaryMode", engine::Json::Table()}})}}),
        [](bool) {});
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::Dispatch(WorldInitialized());
  }
  ~RallySummaryTest() override {
    Dispatcher::Dispatch(WorldInitialized());
    Dispatcher::Dispatch(ContinentContextChanged{});
  }

  std::shared_ptr<EntityData> Group(const char* eid, const char* opponent, int size) {
    const auto entity = TestEntity(EntityType::Army, eid, {3, 3}, 7, ++time_);
    entity->groupData.emplace(GroupState::Fighting, 0, size);
    entity->groupData->opponentId = opponent;
    entity->groupData->participants = {{"one", 7, 0, ParticipantState::Fighting},
                                       {"two", 8, 0, ParticipantState::Defeated}};
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  static void Join(const char* matchmaker, std::int64_t fighter) {
    const auto battle = std::make_shared<CombatInstanceData>();
    battle->WorldData.emplace().matchmakerEntity = matchmaker;
    battle->Players.emplace_back().Uid = fighter;
    hub().GetManager<CombatManager>()->OnJoinedCombat(battle);
  }
  void EndRally(const EntityData& attacker, const EntityData& defender, const char* winner) {
    WorldShared::RallyEndedMessage message;
    message.winnerEid = winner;
    message.attackerEntityBlob = engine::WriteRecord(attacker).ToText();
    message.defenderEntityBlob = engine::WriteRecord(defender).ToText();
    const std::string text = engine::WriteRecord(message).ToText();
    hub().GetManager<PortalManager>()->HandleMessage(std::make_shared<Hux::Zentro::ProdderMessage>(
        Hux::Zentro::ProdderMessage::Properties{{"messageType", "rallyEnded"}},
        std::vector<engine::Bytes>{{text.begin(), text.end()}}));
  }
  static std::shared_ptr<const RallySummaryState> State() { return RallySummaryStore::Instance().GetState(); }

  const std::shared_ptr<ClientContinentContext> context = TestClientContinent();
  const TestData rules{{"commanderHealing.json",
                        R"({"CombatHealthBack": [{"Id": "NONE"}, {"Id": "VICTORY", "HealthRefund": 0.25}]})"}};

 private:
  std::int64_t time_ = 0;
};

TEST_F(RallySummaryTest, FollowsBothSidesToTheEnd) {
  Group("camp", "mates", 5);
  Join("camp", LocalPlayerUtils::uid());
  ASSERT_TRUE(State()->Entity);
  EXPECT_FALSE(State()->OpponentGroup);
  const auto mates = Group("mates", "camp", 5);
  EXPECT_EQ(State()->OpponentGroup, mates) << "it was seen later";

  Join("camp", 99);
  EXPECT_TRUE(State()->Entity);
  EXPECT_FALSE(State()->ShouldShowSummaryOnJoin) << "a battle of others";

  const auto give = [](EntityData& side, const char* reason) {
    auto& participant = side.groupData->participants.back();
    participant.healthBackId = reason;
    participant.preHealthBackHealth = 0.25f;
  };
  give(*State()->Entity, "NONE");
  give(*mates, "VICTORY");
  EndRally(*State()->Entity, *mates, "mates");
  ASSERT_TRUE(Until([] { return State()->HasOutcome(); }));
  EXPECT_EQ(State()->Entity->eid, "camp") << "whoever has attacked";
  EXPECT_EQ(State()->OpponentGroup->eid, "mates");
  EXPECT_EQ(State()->HealthBackData.at("two").healthFrom, 0.25f);
  EXPECT_EQ(State()->HealthBackIdAttacker, "") << "that reason gives nothing";
  EXPECT_EQ(State()->HealthBackIdDefender, "VICTORY");
}

TEST_F(RallySummaryTest, ABaseWhoseDefendersAreDoneIsNextItself) {
  const auto base = Group("camp", "mates", 5);
  base->type = EntityType::Base;
  for (const auto& [first, mode] : {std::pair(ParticipantState::Ready, RallySummaryMode::Participants),
                                    {ParticipantState::Exhausted, RallySummaryMode::Base}}) {
    base->groupData->participants[0].state = first;
    Join("camp", LocalPlayerUtils::uid());
    EXPECT_EQ(State()->Mode, mode);
  }
}

TEST_F(RallySummaryTest, OneAgainstOneIsNone) {
  Group("camp", "mates", 1);
  Join("camp", LocalPlayerUtils::uid());
  EXPECT_TRUE(State()->MatchmakerEID.empty());
}

TEST_F(RallySummaryTest, ThePopupStaysUntilThePlayerClosesIt) {
  Group("camp", "mates", 5);
  Group("mates", "camp", 5);
  Join("camp", LocalPlayerUtils::uid());
  CombatRallySummaryPopup::Open();
  Settle();
  EXPECT_TRUE(CombatRallySummaryPopup::IsShowing());
  NoxPopup::CloseAllPopups();
  Settle();
  EXPECT_TRUE(CombatRallySummaryPopup::IsShowing());
  EXPECT_TRUE(windows->Peek(QueltWindowLayer::Popup()));
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_FALSE(CombatRallySummaryPopup::IsShowing());
  EXPECT_FALSE(windows->Peek(QueltWindowLayer::Popup()));
}

}  // namespace
