/*
 * Tests that an army's health comes from its battle while a recent score is known, and from the
 * continent otherwise. Poll prepares a reply, asks for battles twice and waits until the answer
 * has been handled. The army's uid 12 and its combatId link it to the fighters in the reply.
 */
#include "client/world/data/ParticipantStateManager.h"

#include "client/combat/session/CombatManager.h"
#include "client/core/data/Dot.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"

namespace {

using engine::Json;

struct ParticipantStateTest : PlayerTest {
  ParticipantStateTest() {
    for (const auto make : {Hux::Zentro::CreateManager<WorldManager>, Hux::Zentro::CreateManager<CombatManager>,
                            Hux::Zentro::CreateManager<ParticipantStateManager>}) {
      config.GameComponents.push_back(make);
    }
    Login();
    // The manager sends no query until there is a primary continent.
    Of<WorldManager>().SetPrimaryContinentContext(context);
    Of<ParticipantStateManager>().onParticipantStateChanged += [this] { ++changes; };
    army->combatId = "b1";
  }
  // Requests the state of battle b1. `fighters` is the JSON list of its fighters in the response.
  void Poll(const char* fighters) {
    const std::string score = fmt::format(
        R"({{"identityInfo": {{"uuidBattleKnobId": "b1"}}, "headerInfo": {{"verScorecard": 2}}, "combatantStatus": {}}})",
        fighters);
    // The null and the broken text come first, so the valid score counts only if they are skipped
    // without giving up the whole reply.
    const Json reply = Json::Table({{"listLiveScoreJson", Json::List({nullptr, "{", score})}});
    Reply("/combat/fetchLiveScore", Json::Table({{"payload", reply.ToText()}}));
    const std::size_t before = Asked().size();
    Of<ParticipantStateManager>().UpdateStates({"b1", "b2"});
    // Asks for b1 again before the next frame, so that the query has to merge the duplicates.
    Of<ParticipantStateManager>().UpdateStates({"b1"});
    ASSERT_TRUE(Until(world, [&] { return Asked().size() > before; }));
    world.RunFrames(20);
    ASSERT_TRUE(Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); }));
    world.RunFrames(2);
  }
  // Adds new calls to those seen before and returns them all, so Poll can recognize its request by
  // the growing size.
  std::vector<std::string> Asked() {
    for (const Call& call : TakeCalls()) {
      if (call.path == "/combat/fetchLiveScore") inquiries_.emplace_back(call.body["inquiry"].Text());
    }
    return inquiries_;
  }
  float Health() { return ParticipantStateManager::GetEntityHealth(*context, *army); }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  const std::shared_ptr<WorldShared::EntityData> army =
      EntityForTest(WorldShared::EntityType::Army, "army", {1, 1}, 12);
  int changes = 0;

 private:
  std::vector<std::string> inquiries_;
};

TEST_F(ParticipantStateTest, HealthFollowsTheBattle) {
  // Nothing is known of b1 yet, so this is the health on the continent.
  const float rested = Health();
  Poll(R"([{"uidPlayer": "?", "commanderHealth": 9}, {"uidPlayer": "12", "commanderHealth": 0.25}])");
  EXPECT_EQ(Asked().back(), R"({"verLiveScoreApi":1,"cidContinent":"c1","listUuidBattleKnobIds":["b1","b2"]})");
  EXPECT_EQ(Health(), 0.25f);
  EXPECT_EQ(changes, 1);
  Poll(R"([{"uidPlayer": "12", "commanderHealth": 0.25}])");
  EXPECT_EQ(changes, 1) << "a state that has not changed must not be reported";
  // b2 was asked for too, but the replies describe only b1.
  army->combatId = "b2";
  EXPECT_EQ(Health(), rested);

  army->combatId = "b1";
  // 660 seconds are 660,000 ms, beyond the limit of 600,000.
  Hux::Time::SetNow(Hux::Time::Now() + 660);
  // The reply first sets the old state to 0.5 and then drops it for its age, so only the following
  // Poll creates a state that lasts.
  Poll(R"([{"uidPlayer": "12", "commanderHealth": 0.5}])");
  EXPECT_EQ(Health(), rested) << "a state that was kept for too long must be dropped";
  Poll(R"([{"uidPlayer": "12", "commanderHealth": 0.5}])");
  EXPECT_EQ(Health(), 0.5f);
}

}  // namespace
