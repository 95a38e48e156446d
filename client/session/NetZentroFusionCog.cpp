/*
 * Configures the hub once, drives each login attempt from the main tick and tells the attached
 * listeners about the connection. Two states work together: statActivity is the step of the
 * current attempt, and statConnected is the outcome that the Notice methods record. The tick polls
 * that outcome, so listeners hear of a successful login before the actions that follow it run. The
 * hub has to be configured before a login begins, because the tick uses its instance.
 */
#include "client/session/NetZentroFusionCog.h"

#include <algorithm>

#include "client/combat/reports/log/CombatDefendedMessage.h"
#include "client/core/data/Hash.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/core/text/Localizer.h"
#include "client/kernel/CogGooeyTree.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/store/PaymentSplits.h"
#include "client/session/BuildConstants.h"
#include "client/session/ClientLocalizer.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/GameComponents.h"
#include "client/session/LoginListener.h"
#include "client/session/NetworkStateWindow.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/ZentroNetworkStatusSurveillance.h"
#include "client/social/chat/AllianceMessages.h"
#include "client/social/chat/GameChatListener.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"

namespace WylApp {

using Hux::Zentro::Hub;

static void ConfigurePayments(Hux::Zentro::PaymentsConfig& payments) {
  // Static, because screens may outlive the hub when the game exits, and still remove their callbacks.
  static const auto listener = std::make_shared<Hux::Zentro::DefaultPaymentsListener>();
  payments.Listener = listener;
  payments.IAPPublicKey = BuildConstants::GooglePublicKey();
  payments.JumpToStore = &NetZentroFusionCog::JumpToPaymentsStore;
  // Sets and payouts share the metadata key "splits", but each maps it to a type of its own.
  payments.SetMetaDataTypeMapping.Add<Hux::Zentro::PaymentSetSplitMapping>("splits");
  payments.PayoutMetaDataTypeMapping.Add<Hux::Zentro::PaymentPayoutSplitMapping>("splits");
  payments.ErrorHandling = &NetZentroFusionCog::PaymentsErrorHandling;
  payments.GetPurchaseFailedErrorTimeoutSeconds = &NetZentroFusionCog::GetPurchaseFailedErrorTimeoutSeconds;
}

NetZentroFusionCog::~NetZentroFusionCog() {
  // The login listener is shared and may outlive this cog, so the callback into the cog has to be
  // removed.
  LoginListener::Instance()->onSoftMaintenance -= {this, &NetZentroFusionCog::OnSoftMaintenance};
}

// Does its work on the first call only. The configuration is moved into the hub when that is
// created, so all settings have to be filled in before then.
void NetZentroFusionCog::ConfigureQueltZentroHubSubsystem() {
  if (flagZentroConfigured) return;
  Hux::Zentro::Config config;
  config.ChatConfig.ChatListRecent = 100;
  config.ChatConfig.Listener = std::make_shared<GameChatListener>();
  using Hux::Zentro::MessageConfig;
  auto& messages = config.MessageConfig.MessageTypeMapping;
  messages["combat_defended"] = MessageConfig::Make<CombatDefendedMessage>;
  messages["alliance_invite"] = MessageConfig::Make<AllianceInviteMessage>;
  messages["alliance_request"] = MessageConfig::Make<AllianceRequestMessage>;
  // Accepted and rejected invitations use the same message class.
  messages["alliance_invite-accept"] = messages["alliance_invite-reject"] =
      MessageConfig::Make<AllianceInviteResultMessage>;
  messages["sacred_site_event_end"] = MessageConfig::Make<SacredSiteEndMessage>;
  config.ApiEndpoint = strServerApiEndpointName;
  config.ApiKey = Hux::Zentro::Key(BuildConstants::ZentroApiKey());
  config.Locale = Hux::Localizer::Current();
  const std::shared_ptr<LoginListener>& listener = LoginListener::Instance();
  config.LoginConfig.Listener = listener;
  config.LoginConfig.Factions = {PlayerFaction::Tehlani, PlayerFaction::Kovant};
  config.InventoryConfig.Listener = std::make_shared<WYL::NoxInventoryListener>();
  ConfigurePayments(config.PaymentsConfig);
  config.OffersConfig.JumpToOffer = &OffersManager::ShowOffer;
  config.PerformanceConfig.DataLoadedHandler = [](const engine::Json& data) {
    PerformanceManager::Instance().DataLoaded(data);
  };
  config.PerformanceConfig.GetPlatformHandler = PerformanceManager::GetPlatform;
  config.NotificationConfig.SenderID = BuildConstants::NotificationSenderId();
  config.LeaderboardsS3Config.StorageHost = BuildConstants::LeaderboardStorageHost();
  // Evaluated on each call, so the value takes effect once the balance data has loaded. Before
  // that the result is 0; afterwards it is at least 1, so a configured 0 gives 1 and a configured
  // 30 stays 30.
  config.AlliancesConfig.ActiveInterval = [] {
    const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
    if (!balance || !balance->client_config) return 0;  // not loaded yet
    return std::max(balance->client_config->UpdatePlayerActiveIntervalSeconds, 1);
  };
  config.SkillTreesConfig.Enabled = true;
  config.GameComponents = GameComponents();
  // Static because the facade is given its address, which has to stay valid after this method
  // returns.
  static const ClientLocalizer localizer;
  LocalizerFacade::Init(&localizer);
  WylApp::CogGooeyTree::GetInstance()->CreateGooey<NoxTimeManagerBehaviour>("Runtime:Managers:NoxTimeManager");
  Hub::Create(std::move(config)).SubSystemStartup();  // StartupMode calls it again before each later session
  // Set before the listeners are notified, so that one of them calling this method again returns
  // at once and does not create a second hub.
  flagZentroConfigured = true;
  listener->onSoftMaintenance += {this, &NetZentroFusionCog::OnSoftMaintenance};
  ZentroNetworkStatusSurveillance::Initialize();
  // From now on there may be connection problems to show.
  if (Hux::WindowManager::Instance()) NetworkStateWindow::Initialize();
  // Comes last, so that listeners find the hub created and its subsystems started.
  NotifyEarlobes([](IZentroStatusEarlobe& ear) { ear.ZENTROSTAT_ZentroHubInitialized(); });
}

// The configuration copies this name once, so the endpoint has to be set before
// ConfigureQueltZentroHubSubsystem runs.
void NetZentroFusionCog::SetServerEndpoint(const std::string& useServerEndpoint) {
  BugsnagNox::LeaveBreadcrumb("NetZentroFusionCog::SetServerEndpoint - Updated endpoint: " + useServerEndpoint);
  strServerApiEndpointName = useServerEndpoint;
}

// ---- A login

void NetZentroFusionCog::ForStartup_BeginZentroSetupAndLogin() {
  // An attempt in progress or an open session is ended first. The new states are set after that,
  // because a disconnection reported during the logout resets statConnected.
  if (statConnected == CONNECT_LoginPending || statConnected == CONNECT_Connected) Hub::Instance()->Logout();
  statConnected = CONNECT_LoginPending;
  statActivity = ATTEMPT_LoginBegin;
}

// Advances the login by at most one step per tick. If a success is reported while the attempt is
// waiting, the next tick moves to ATTEMPT_LoginEnded and the one after it runs the follow-up
// actions.
void NetZentroFusionCog::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  switch (statActivity) {
    case ATTEMPT_LoginBegin:
      // Changed before the call, so that a new attempt requested from within Login is not
      // overwritten.
      statActivity = ATTEMPT_LoginAwait;
      Hub::Instance()->Login();
      break;
    case ATTEMPT_LoginAwait:
      if (statConnected == CONNECT_Error) statActivity = ATTEMPT_LoginError;
      if (statConnected == CONNECT_Connected) statActivity = ATTEMPT_LoginEnded;
      break;
    case ATTEMPT_LoginEnded:
      // Reset first, so that the follow-up actions run once per login.
      statActivity = ATTEMPT_None;
      ZentroPostLoginActions();
      break;
    // Both are resting states: nothing happens until ForStartup_BeginZentroSetupAndLogin starts
    // another attempt.
    case ATTEMPT_None:
    case ATTEMPT_LoginError: break;
  }
}

void NetZentroFusionCog::ZentroPostLoginActions() {
  const Hux::Zentro::LoginManager& logins = *Hub::Instance()->LoginManager;
  if (const Hux::Zentro::User* user = logins.LocalUser()) {
    if (!user->HasName()) NameUser();
    // Crash reports identify the player by the Puid alone; the other two fields are left blank.
    BugsnagNox::SetUser(user->Puid, "", "");
  } else {
    log.Error("ZentroPostLoginActions LocalUser == null");
  }
  // An empty environment name leaves the release stage as it is.
  if (!logins.ServerMetaEnvName().empty()) BugsnagNox::ReleaseStage(logins.ServerMetaEnvName());
}

// Players with neither a desired name nor a faction stay nameless, because they will choose both later. If the backend
// refuses the name, the next login tries again.
void NetZentroFusionCog::NameUser() {
  // The caller has already checked that there is a local user, which is dereferenced here without
  // a test.
  Hux::Zentro::LoginManager& logins = *Hub::Instance()->LoginManager;
  const Hux::Zentro::User& user = *logins.LocalUser();
  // Taking the name out of the member means that it is tried for one login and not for a later
  // player.
  std::string name = std::exchange(desiredUserName, "");
  if (name.empty() && !user.Faction.empty()) {
    // The number depends only on the first five characters of the Puid, so the same player gets
    // the same default name at each attempt. A shorter Puid is used whole.
    const std::int32_t id = Hux::Hash::StringHash(user.Puid.substr(0, 5));
    name = Hux::Localizer::Substitute("ID_NEW_PLAYER", "id", std::to_string(id));
  }
  if (!name.empty()) logins.SetName(name, /*assignUnique=*/false, [](const std::string&) {});
}

// ---- Connection status

template <class Notice>
void NetZentroFusionCog::NotifyEarlobes(Notice notice) {
  // The guard is placed around each listener and not around the whole round, so that a failure in
  // one need not keep the others from being told.
  listEarlobes.Shout(
      [&](IZentroStatusEarlobe& ear) { engine::Guarded("an IZentroStatusEarlobe", [&] { notice(ear); }); });
}

void NetZentroFusionCog::Notice_LoginSuccessful() {
  // A repeated success changes nothing and is not announced again, so listeners get one call per
  // connection.
  if (!engine::SetIfChanged(statConnected, CONNECT_Connected)) return;
  NotifyEarlobes([](IZentroStatusEarlobe& ear) { ear.ZENTROSTAT_ConnectSuccess(); });
}

void NetZentroFusionCog::Notice_LoginFailure(const std::string& error) {
  // Stores the new state and fetches the old one in one step. Listeners that look at the state
  // during the notification already see the error.
  const bool wasConnected = std::exchange(statConnected, CONNECT_Error) == CONNECT_Connected;
  NotifyEarlobes([&](IZentroStatusEarlobe& ear) {
    // Listeners that were told of a connection now hear that it ended; the others hear that the
    // attempt failed. Two failures in a row during a session therefore give one termination and
    // then one failure.
    if (wasConnected) {
      ear.ZENTROSTAT_ConnectTerminate();
    } else {
      ear.ZENTROSTAT_ConnectFailure(error);
    }
  });
}

void NetZentroFusionCog::Notice_LoginDisconnect() {
  const bool wasConnected = std::exchange(statConnected, CONNECT_NotStarted) == CONNECT_Connected;
  // The state is reset in any case, but the end is announced only if there was a connection. After
  // a failure has already reported the termination, the disconnection that follows stays silent.
  if (!wasConnected) return;
  NotifyEarlobes([](IZentroStatusEarlobe& ear) { ear.ZENTROSTAT_ConnectTerminate(); });
}

// ---- Payments

void NetZentroFusionCog::JumpToPaymentsStore(const Hux::Zentro::PaymentsTab*) {
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
  WylCommon::WylLogger::GetLogger<NetZentroFusionCog>().Error("Android IAB storefront UI unimplemented");
}

Hux::Zentro::PaymentsConfig::ErrorHandlingResponse NetZentroFusionCog::PaymentsErrorHandling(
    std::int32_t code, const std::string& domain) {
  using Response = Hux::Zentro::PaymentsConfig::ErrorHandlingResponse;
  const auto& ignoredErrors = BalanceDataFacade::Instance().Section(&BalanceData::client_config).PurchaseFailedIgnore;
  // Code and domain both have to match. An entry with code 7 and domain "a" covers error 7 of "a",
  // but not error 7 of "b".
  const bool isIgnored = std::ranges::any_of(ignoredErrors, [&](const ClientConfig::PurchaseError& error) {
    return error.Code == code && error.Domain == domain;
  });
  return isIgnored ? Response::IgnoreError : Response::None;
}

// Read from the balance data on each call and not stored, so the result follows the data that is
// loaded at that moment.
float NetZentroFusionCog::GetPurchaseFailedErrorTimeoutSeconds() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config).PurchaseFailedErrorTimeout;
}

}  // namespace WylApp
