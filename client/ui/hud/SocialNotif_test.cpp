/*
 * Checks when the card announces a battle: the event is dispatched to a mounted card while the
 * player is busy, and the card is looked at again once the player is free. The fixture doubles as
 * the apparatus that answers lookups of cogs, so clearing isBusy makes the GameModeCog vanish. One
 * table drives the cases, each with its own rules, HUD and waiting time.
 */
#include "client/ui/hud/SocialNotif.h"

#include "client/army/rallies/LumoraTVEvent.h"
#include "client/core/data/JSON.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/region/BaseManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewContext.h"

namespace {

using config::CombatConfigManager;
using ReactiveViewLayer::ViewContext;
using WylGameplay::GameModeCog;
using WylGameplay::VisualTransitionCog;

constexpr float kMaxAge = 1;  // seconds for which a battle is worth announcing

// A player with a small village.
struct SocialNotifTest : PlayerGoodsTest, WylCommon::ApparatusForTest {
  SocialNotifTest() {
    Hux::Zentro::Hub::Instance()->AddManager<BaseManager>()->Async("baseUpdated",
                                                                   Hux::JSON::Parse(R"({"baseId": "home"})"));
    CombatConfigManager::Init();
    auto& settings = const_cast<CombatConfigManager&>(*CombatConfigManager::Instance());
    settings.Data.emplace().SocialFeaturedBattleMinStartTime = kMaxAge;  // as if it had been downloaded
    SetLive(this);
  }
  // The body runs before cover and modes are destroyed, so the apparatus is withdrawn while both
  // still exist.
  ~SocialNotifTest() override { SetLive(nullptr); }

  // The transition cog is found at any time, the mode cog only while isBusy is set. Other ids
  // yield null.
  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override {
    if (id == VisualTransitionCog::MOD_TAG()) return &cover;
    return isBusy && id == GameModeCog::MOD_TAG() ? &modes : nullptr;
  }

  VisualTransitionCog cover;
  bool isBusy = true;        // false: there is no GameModeCog, so all battles may be announced
  GameModeCog modes{*this};  // in no mode
};

TEST_F(SocialNotifTest, BattlesAreAnnouncedHeldBackOrDropped) {
  const std::int64_t me = LocalPlayerUtils::uid();
  const std::int64_t other = me + 1;
  struct Case {
    const char* name;
    std::int64_t fighter;
    float wait;  // seconds until the player is no longer busy
    const char *values, *outcome;
  };
  constexpr const char *kForAll = R"({"FeaturedBattle": {"MinCommonsLevel": 1}})",
                       *kForTowns = R"({"FeaturedBattle": {"MinCommonsLevel": 2}})";
  // With kMaxAge at 1, the second case waits 0.5 s and the event is still fresh; the third waits 2
  // s and it is too old. The player's own battle needs no wait, because it appears even while
  // isBusy is true.
  for (const Case& it : {Case{"the player's own", me, 0, kForAll, "announced"},
                         {"another's", other, kMaxAge / 2, kForAll, "held back"},
                         {"another's, which began long ago", other, kMaxAge * 2, kForAll, "dropped"},
                         {"one in which a small village has no interest", me, 0, kForTowns, "dropped"}}) {
    const DataForTest rules{{"global_values.json", it.values}, {"client_config.json", "{}"}};
    isBusy = true;
    engine::SceneObject* hud = Create(it.name);
    ASSERT_TRUE(Render(ViewContext::Element<SocialNotif>("Card", "UI/SharedComponents/HUD/SocialNotif"), hud));
    const engine::SceneObject& card = *hud->Find("Card/Anchor");

    ReactiveViewLayer::Dispatcher::Dispatch(LumoraTVEvent{"battle", {"Ada", "", it.fighter}, {"Bo", "", me + 2}});
    // At this point a held-back event looks the same as a dropped one, so "dropped" is provisional
    // until the player is free and an update has run.
    std::string outcome = card.IsActive() ? "announced" : "dropped";
    game.RunSeconds(it.wait);
    isBusy = false;
    NoxTimeManager::Instance().OnUpdate();
    if (outcome == "dropped" && card.IsActive()) outcome = "held back";
    EXPECT_EQ(outcome, it.outcome) << it.name;
    engine::DestroyNow(hud);
  }
}

}  // namespace
