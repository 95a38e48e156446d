/*
 * Fills the hub with its managers in one fixed sequence. First come the managers of the SDK, a few
 * of which depend on switches in the config, and last those that the game supplies through
 * Config::GameComponents. SDK managers are also stored in pointer members of the hub, which is how
 * code reaches them directly, as in hub.SaveLoadManager. The game's managers get no such member
 * here and are looked up by type, with GetManager or Hub::Find.
 */
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/chat/UserTitleManager.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/events/LeaderboardManager.h"
#include "client/sdk/events/LeaderboardS3Manager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/PrizesManager.h"
#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/hub/PushManager.h"
#include "client/sdk/login/DeepLinkingManager.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/GameCenterManager.h"
#include "client/sdk/login/GooglePlayGamesManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/UserManager.h"
#include "client/sdk/odr/ODRManager.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/rewards/CurvesManager.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "client/sdk/rewards/LoginRewards2Manager.h"
#include "client/sdk/rewards/LoginRewardsManager.h"
#include "client/sdk/rewards/SkillTreesManager.h"
#include "client/sdk/services/BenchmarkManager.h"
#include "client/sdk/services/DataManager.h"
#include "client/sdk/services/LocalizationManager.h"
#include "client/sdk/services/MOTDManager.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/sdk/services/PerformanceManager.h"
#include "client/sdk/services/RateMyAppManager.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/sdk/services/TelemetryManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "client/sdk/store/GameStoreManager.h"
#include "client/sdk/store/OffersManager.h"
#include "client/sdk/store/PaymentsManager.h"

namespace Hux::Zentro {

// The order matters: managers may use those created before them, and after a login they connect in this order.
void Hub::InitializeComponents() {
  // T is deduced from the type of the pointer passed in, so one name is enough to choose the class
  // and the place to store it. The parameter is a reference to the pointer; without that, only a
  // copy would be set and the hub's member would stay as it was.
  const auto add = [this]<class T>(T*& manager) { manager = AddManager<T>(); };
  // As the first one created, it can rely on no other manager while it is being set up.
  add(LocalizationManager);
  add(URLManager);
  add(AutoRefreshingController);
  add(ODRManager);
  add(BenchmarkManager);
  add(TelemetryManager);
  add(UserManager);
  add(UserProfileManager);
  add(UserTitleManager);
  add(LoginManager);
  add(TosManager);
  add(DataManager);
  add(SaveLoadManager);
  add(PaymentsManager);
  add(LeaderboardManager);
  add(LeaderboardS3Manager);
  add(FacebookManager);
  add(GachaManager);
  add(GameEntitlementsManager);
  add(GameStoreManager);
  add(PerformanceManager);
  add(MOTDManager);
  add(LoginRewardsManager);
  add(LoginRewards2Manager);
  add(RedeemerManager);
  add(LevelRewardsManager);
  add(ResourcesManager);
  add(EventsManager);
  add(PrizesManager);
  add(ChatManager);
  add(MessageManager);
  add(StatsManager);
  add(NotificationsManager);
  add(OffersManager);
  add(RateMyAppManager);
  add(AlliancesManager);
  add(DeepLinkingManager);
  add(CurvesManager);
  add(BookmarkManager);
  // When this is off, nothing is assigned to the member here, so code that uses it has to allow
  // for that. When it is on, the manager takes its place in the middle of the sequence, before
  // InvitesManager, and the managers after it keep their relative order.
  if (_config->SkillTreesConfig.Enabled) add(SkillTreesManager);
  add(InvitesManager);
  add(BuffsManager);
  add(ProdderManager);
  // This switch and the next three are independent of each other, so any combination is possible,
  // including none. The expected names in LoginConnectsAllManagersInOrder contain all four of
  // these managers.
  if (_config->UseGooglePlayGames) add(GooglePlayGamesManager);
  if (_config->UseGameCenter) add(GameCenterManager);
  if (_config->UsePush) add(PushManager);
  if (_config->InventoryConfig.Enabled) add(InventoryManager);
  // Each entry is called to create its manager, and the other form of AddManager takes the result.
  // Running last lets the game's managers use whatever was added above. With inventory on,
  // PortalManager directly follows InventoryManager; with an empty list, the hub has the SDK's
  // managers alone.
  for (const ManagerType make : _config->GameComponents) AddManager(make());
}

}  // namespace Hux::Zentro
