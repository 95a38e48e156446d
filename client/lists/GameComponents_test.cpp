#include "client/session/GameComponents.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <map>

#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/world/ContinentData.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/PlayerProfileManager.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/scene/World.h"
#include "standins/backend/Backend.h"

namespace WylApp {
namespace {

using namespace Hux::Zentro;
using engine::Json;

struct GameComponentsTest : testing::Test {
  GameComponentsTest() {
    config.ApiEndpoint = backend.Url();
    config.ApiKey = Key("key");
    config.GameComponents = GameComponents();
  }
  // Used for the first login and also for a second one after Logout, as PlayerDataFollowsBackend
  // does.
  void Login(Hub& hub) {
    hub.Login();
    // Being connected is not enough, because the saved data may still be loading then, and tests
    // that read preferences need it.
    ASSERT_TRUE(Until(world, [&] { return hub.IsConnected() && !hub.SaveLoadManager->IsLoading(); }));
  }

  standins::Backend backend{{.key = "key"}};
  engine::World world;
  Config config;
};

TEST_F(GameComponentsTest, LoginConnectsAllManagersInOrder) {
  Hub& hub = Hub::Create(config);
  Login(hub);

  EXPECT_TRUE(LocalPlayerUtils::HasBase());
  EXPECT_TRUE(LocalPlayerUtils::GetDeck("cmdr_tl_sahri", "0"));
  EXPECT_EQ(LocalPlayerUtils::Level(), 1);
  EXPECT_EQ(LocalPlayerUtils::cid(), "c1");
  EXPECT_GT(LocalPlayerUtils::hc(), 0);
  EXPECT_GT(LocalPlayerUtils::sc(), 0);

  std::vector<std::string> names;
  // The qualified call takes the base class's Name, even if a manager has one of its own that
  // would otherwise be chosen.
  for (const Manager* manager : hub.Managers()) names.push_back(manager->Manager::Name());
  // The part up to InventoryManager comes from the hub, the rest from GameComponents.
  // SkillTreesManager is absent and the managers for push, inventory and the two game services are
  // present, so the list also pins which switches a default Config has on.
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

  std::map<std::string, std::string> versions;  // API versions reported to the backend
  const engine::Json calls = backend.Calls();
  for (const engine::Json& call : calls.Items()) {
    // The versions are looked for in the calls to this path alone; the other recorded calls are
    // passed over.
    if (call["path"].Text() != "/account/data") continue;
    // With emplace the first version seen for a name stays, and a later call that repeats the name
    // changes nothing.
    for (const auto& [name, version] : call["data"]["apiversions"].Members()) versions.emplace(name, version.Text());
  }
  const std::map<std::string, std::string> expected = {
      {"buffs", "2"},   {"events", "3"}, {"gacha", "8"},  {"gameentitlements", "3"}, {"gamestore", "5"},
      {"message", "2"}, {"motd", "3"},   {"notify", "4"}, {"prizes", "3"},
  };
  // Whole maps are compared, so an additional component that reports a version fails the test just
  // like a missing or changed one.
  EXPECT_EQ(versions, expected);
}

TEST_F(GameComponentsTest, PlayerDataFollowsBackend) {
  Hub& hub = Hub::Create(config);
  Login(hub);
  // The component names the manager that is to receive the message, and the payload sets a
  // quantity rather than adding to it: the wait below expects exactly 7.
  backend.Push(Json::Table({{"component", "InventoryManager"},
                            {"message", "update"},
                            {"payload", Json::Table({{"item", "sc"}, {"quantity", 7}})}}));
  EXPECT_TRUE(Until(world, [] { return LocalPlayerUtils::sc() == 7; }));
  EXPECT_EQ(LocalBuildingUtils::GetNumBuildQueues(), 1);
  // One buff with this id is expected to raise the number of queues from the 1 checked above to 2.
  backend.Push(Json::Table({{"component", "BuffsManager"},
                            {"message", "add-buffs"},
                            {"payload", Json::List({Json::Table({{"id", "max_build_queues"}})})}}));
  EXPECT_TRUE(Until(world, [] { return LocalBuildingUtils::GetNumBuildQueues() == 2; }));

  // These two changes are made in the backend's state without a push, so the client has to ask for
  // them with the Sync calls below.
  backend.SetState(LocalPlayerUtils::uid(), "account.playerData.hcl", 9);
  backend.SetState(LocalPlayerUtils::uid(), "account.nueData.version", 3);
  auto& players = *hub.GetManager<PlayerDataManager>();
  auto& tutorial = *hub.GetManager<NUEDataManager>();
  std::string continent;
  players.Sync({});
  tutorial.Sync({});
  // The callback writes to a local variable by reference, so the test must not end before it has
  // run; the wait below sees to that.
  players.SwitchFaction("Tehlani", "NUE", "nue", [&](const std::string&, const auto* to) { continent = to->cid; });
  // This answer is the only one waited for. The two syncs were requested earlier and are expected
  // to be done by now.
  EXPECT_TRUE(Until(world, [&] { return !continent.empty(); }));
  EXPECT_EQ(players.Data()->hcl, 9);
  EXPECT_EQ(tutorial.Data()->version, 3);

  PlayerProfileManager::SetPreference("SOUND_MUSIC", /*val=*/false);
  PlayerProfileManager::Save();
  // Both halves are needed: before the save has begun, IsSaving alone would already be false, and
  // the test would log out too early.
  EXPECT_TRUE(Until(world, [&] { return hub.SaveLoadManager->SaveApiCallStart && !hub.SaveLoadManager->IsSaving(); }));
  hub.Logout();
  // The local value is now the opposite of the saved one, so that only data loaded by the next
  // login can turn it back to false.
  PlayerProfileManager::SetPreference("SOUND_MUSIC", /*val=*/true);
  Login(hub);
  // The fallback is true, so a preference that is missing altogether does not pass for the saved
  // false.
  EXPECT_TRUE(Until(world, [] { return !PlayerProfileManager::GetPreference("SOUND_MUSIC", true); }));
}

// No push may cause an exception, whichever manager receives it, because that would end the game.
TEST_F(GameComponentsTest, MalformedPushesAreRefused) {
  // Must be set before the hub is created. "Nobody" from the payload below is deliberately not
  // among these names.
  config.LoginConfig.Factions = {"Tehlani", "Kovant"};
  Hub& hub = Hub::Create(config);
  Login(hub);
  engine::LogForTest log;
  // Each field has a wrong type or an unknown value: a number as the result, a faction that is not
  // configured, and a number in the list of quest ids.
  const Json table = Json::Table({{"result", 5}, {"faction", "Nobody"}, {"questIds", Json::List({5})}});
  // A number, a text, a list, a table and a default value. With 30 messages, each manager receives
  // 30 * 5 = 150 pushes.
  const Json payloads[] = {5, "text", Json::List({5}), table, {}};
  for (const char* message : {"add",
                              "add-buffs",
                              "base-harvesters-updated",
                              "baseUpdated",
                              "caravans-updated",
                              "CombatCreated",
                              "dataUpdated",
                              "harvested",
                              "InstanceUpdated",
                              "level-up",
                              "load",
                              "log-add",
                              "log-claimed",
                              "log-multi-claim",
                              "modified",
                              "move",
                              "newUnlock",
                              "questUpdated",
                              "remove-buffs",
                              "save",
                              "start-recovery",
                              "startUpgrade",
                              "sync",
                              "update",
                              "update-buffs",
                              "updateActiveConsumables",
                              "updateECD",
                              "updatePlayerData",
                              "updateSectors",
                              "updateUnits"}) {
    // Messages also go to managers that have no use for them, since a push names its receiver
    // freely.
    for (Manager* manager : hub.Managers()) {
      for (const Json& payload : payloads) {
        const std::string push = manager->Name() + " " + message;
        engine::Guarded(push, [&] { manager->AsyncOnChannel("channel", message, payload); });
        // The log is read after each single push, so that a failure names the manager and the
        // message that caused it.
        EXPECT_EQ(log.TakeText(engine::log::Level::Exception), "") << push;
      }
    }
  }
  // Beyond raising no exception, the table's unknown faction must not have been taken over as the
  // player's.
  EXPECT_NE(LocalPlayerUtils::Faction(), "Nobody");
}

}  // namespace
}  // namespace WylApp
