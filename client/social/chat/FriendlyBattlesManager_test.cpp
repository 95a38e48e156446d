/*
 * Checks when Update joins an accepted duel, using a local backend and battles put directly into
 * CombatManager. One test covers a duel that begins during another battle, and then one that
 * begins during a change of mode.
 */
#include "client/social/chat/FriendlyBattlesManager.h"

#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/session/LocalBackendTest.h"

namespace {

using WylGameplay::GameModeCog;

struct FriendlyBattlesTest : LocalBackendTest {
  static std::shared_ptr<CombatInstanceData> Duel(const std::string& id) {
    auto duel = std::make_shared<CombatInstanceData>();
    duel->BattleKnobId = id;
    return duel;
  }
  void Accept(const std::string& id) {
    using engine::Json;
    // Answers with the id that was asked for, because any other would make the manager drop the
    // awaited battle.
    backend.AddFault({.route = "/ave/startFB",
                      .reply = Json::Table({{"err", Json()}, {"result", Json::Table({{"battleKnobId", id}})}})});
    FBData offer;
    offer.fbId = id;
    bool isAccepted = false;
    hub().GetManager<FriendlyBattlesManager>()->StartFriendlyBattlesCombat(
        offer, [&](const std::string& error) { isAccepted = error.empty(); });
    ASSERT_TRUE(Until([&] { return isAccepted; }));
  }
  static void GoTo(std::string_view mode) {
    GameModeCog::GetInstance()->TransitionTo(mode, {}, WylGameplay::TransitionType::None);
  }
};

TEST_F(FriendlyBattlesTest, PlayerIsTakenToADuelOnlyWhenItBegins) {
  LogIn();
  GoTo(GameModeCog::MODE_MODE_SELECT);
  ASSERT_TRUE(Until([] { return !GameModeCog::IsTransitioning(); }));
  auto& combats = *hub().GetManager<CombatManager>();
  auto init = std::make_shared<WylGameplay::CombatModeInit>();
  init->combatData = Duel("other");
  const auto otherBattle = std::make_shared<WylGameplay::CombatLordContext>(init);
  Accept("missed");
  // With another battle open, Update uses up the awaited id without joining.
  combats.CachedCombatContext = otherBattle;
  combats.AddCombat(Duel("missed"));
  game.RunFrames(2);
  combats.CachedCombatContext = nullptr;
  combats.RemoveAllNonLocalCombats();  // happens when the game returns from the background
  // The duel appears again with no battle open, but its id is no longer awaited, so the player
  // must stay where they are.
  combats.AddCombat(Duel("missed"));
  game.RunFrames(2);
  EXPECT_EQ(combats.ActiveBattleKnobId(), "");

  Accept("next");
  GoTo(GameModeCog::MODE_USER_SELECT);
  // Added right after the change of mode is requested, so joining has to wait until the transition
  // is over.
  combats.AddCombat(Duel("next"));
  EXPECT_TRUE(Until([&] { return combats.ActiveBattleKnobId() == "next"; })) << "the duel must wait for the new mode";
  otherBattle->Dispose();
}

}  // namespace
