/*
 * Initializes the client's services in one fixed sequence, from the camera and notifications to
 * quests, chat and the input. Most steps are plain calls whose results aren't checked, so a
 * failure in one doesn't keep the next from being called unless it throws. A few steps depend on
 * the balance data or on the local player's faction and base, so these have to be loaded before.
 */
#include "client/startup/GameContext.h"

#include "client/core/runtime/Telemetry.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/events/AchievementManager.h"
#include "client/progression/levelups/CelebrationManager.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/region/AssetCache.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NetworkNotificationUI.h"
#include "client/session/notifications/NotificationManager.h"
#include "client/session/NoxMOTDManager.h"
#include "client/session/RateMyApp.h"
#include "client/session/ZentroNetworkStatusSurveillance.h"
#include "client/social/chat/ChatUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/hud/tickers/TickerManager.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/world/camera/BackgroundManager.h"
#include "client/world/camera/CameraManager.h"
#include "client/world/input/InputManager.h"
#include "client/world/render/SceneHelper.h"

namespace WylApp {

void PrepareGameContext() {
  CameraManager::Init();
  ZentroNetworkStatusSurveillance::Initialize();
  NetworkNotificationUI::Initialize();
  FloatingTextManager::Initialize();
  DooberManager::Initialize();
  // Follows the initialization at every start, so a restart begins without the chips that were
  // pooled before.
  DooberManager::DestroyChipPool();
  CalloutUI::Initialize();
  WorldCombatRewardsManager::Init();
  ToasterManager::Initialize();
  // The instance may be null. The step is then skipped without a message, and the same goes for
  // the quests below.
  if (auto* goals = Wyl::Shared::Managers::AchievementManager::GetInstance()) goals->Init();
  NotificationManager::Instance().Init();
  CelebrationManager::Init();
  if (QuestManager* quests = QuestManager::Instance()) quests->Init();
  AssetCache::Init();
  TickerManager::Initialize();
  ChatUtils::InitChatReferenceLabel();
  // The read timeout of web requests comes from the balance data. Requests made earlier in this
  // function can't count on it yet.
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  Hux::Net::WebRequest::SetReadTimeout(config.PortalCombatCommsRequestTimeout);
  SceneHelper::ApplyFPS(true);
  TransitionOverlay::Initialize();
  InputManager::ConfigureFromConfig();
  ItemModal::Init();
  BackgroundManager::Initialize();
  // Nothing is called on the result. Fetching the instance is the whole step.
  NoxMOTDManager::Instance();
  RateMyApp::ListenToTriggers();
  // A player who hasn't chosen a faction skips this. It takes effect at a later run of this
  // function, once there is a faction to pass on.
  if (!LocalPlayerUtils::IsFactionless()) CinematicManager::InitializeToFactionSelected(LocalPlayerUtils::Faction());
  // Without a base, no level is reported from here.
  if (LocalPlayerUtils::HasBase()) Telemetry::SetUserLevel(LocalPlayerUtils::GetCommonsLevel());
}

}  // namespace WylApp
