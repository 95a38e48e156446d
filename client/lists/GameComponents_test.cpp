#include "client/session/GameComponents.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <chrono>
#include <map>
#include <thread>

#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Manager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/scene/World.h"
#include "standins/backend/Backend.h"

namespace WylApp {
namespace {

using namespace Hux::Zentro;

TEST(GameComponents, ALoginConnectsAllManagersInTheirOrder) {
  const standins::Backend backend({.key = "key"});
  engine::World world;
  Config config;
  config.ApiEndpoint = backend.Url();
  config.ApiKey = Key("key");
  config.GameComponents = GameComponents();
  Hub& hub = Hub::Create(config);
  hub.Login();
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!hub.IsConnected() && std::chrono::steady_clock::now() < deadline) {
    world.RunFrame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(hub.IsConnected());

  EXPECT_TRUE(LocalPlayerUtils::HasBase());
  EXPECT_TRUE(LocalPlayerUtils::GetDeck("cmdr_tl_sahri", "0"));
  EXPECT_EQ(LocalPlayerUtils::Level(), 1);
  EXPECT_EQ(LocalPlayerUtils::cid(), "c1");
  EXPECT_GT(LocalPlayerUtils::hc(), 0);
  EXPECT_GT(LocalPlayerUtils::sc(), 0);

  std::vector<std::string> names;
  for (const Manager* manager : hub.Managers()) names.push_back(manager->Manager::Name());
  EXPECT_EQ(fmt::format("{}", fmt::join(names, " ")),
            "LocalizationManager URLManager AutoRefreshingController ODRManager BenchmarkManager TelemetryManager "
            "UserManager UserProfileManager UserTitleManager LoginManager TosManager DataManager SaveLoadManager "
            "PaymentsManager LeaderboardManager LeaderboardS3Manager FacebookManager GachaManager "
            "GameEntitlementsManager GameStoreManager PerformanceManager MOTDManager LoginRewardsManager "
            "LoginRewards2Manager RedeemerManager LevelRewardsManager ResourcesManager EventsManager PrizesManager "
            "ChatManager MessageManager StatsManager NotificationsManager OffersManager RateMyAppManager "
            "AlliancesManager DeepLinkingManager CurvesManager BookmarkManager InvitesManager BuffsManager "
            "ProdderManager GooglePlayGamesManager GameCenterManager PushManager InventoryManager "
            "PortalManager BalanceDataManager NoxSkillTreeManager WorldManager BaseManager RulesManager "
            "PlayerDataManager PlayerProfileManager CommanderManager CombatManager RedeemersNoxManager KeyArtManager "
            "StoreManager LogManager ZindleManager NUEDataManager AccountSelectDataManager DailyBonusManager "
            "PyxLocalizationManager WorldRulesManager FeatureKillManager CampaignManager AvEManager "
            "ParticipantStateManager NetworkStateManager FriendlyBattlesManager");

  std::map<std::string, std::string> versions;  // as the backend hears of them
  const engine::Json calls = backend.Calls();
  for (const engine::Json& call : calls.Items()) {
    if (call["path"].Text() != "/account/data") continue;
    for (const auto& [name, version] : call["data"]["apiversions"].Members()) versions.emplace(name, version.Text());
  }
  const std::map<std::string, std::string> expected = {
      {"buffs", "2"},   {"events", "3"}, {"gacha", "8"},  {"gameentitlements", "3"}, {"gamestore", "5"},
      {"message", "2"}, {"motd", "3"},   {"notify", "4"}, {"prizes", "3"},
  };
  EXPECT_EQ(versions, expected);
}

}  // namespace
}  // namespace WylApp
