#include "client/session/NetZentroFusionCog.h"

#include "client/kernel/CogGooeyTree.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/BuildConstants.h"
#include "client/session/ClientLocalizer.h"
#include "client/session/GameComponents.h"
#include "client/session/LoginListener.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/text/Localizer.h"
#include "engine/core/Log.h"

namespace WylApp {

using Hux::Zentro::Hub;

NetZentroFusionCog::~NetZentroFusionCog() {
  LoginListener::Instance()->onSoftMaintenance -= {this, &NetZentroFusionCog::OnSoftMaintenance};
}

void NetZentroFusionCog::ConfigureQueltZentroHubSubsystem() {
  if (std::exchange(flagZentroConfigured, true)) return;
  Hux::Zentro::Config config;
  config.ApiEndpoint = strServerApiEndpointName;
  config.ApiKey = Hux::Zentro::Key(BuildConstants::ZentroApiKey());
  config.Locale = Hux::Localizer::Current();
  const std::shared_ptr<LoginListener>& listener = LoginListener::Instance();
  listener->onSoftMaintenance += {this, &NetZentroFusionCog::OnSoftMaintenance};
  config.LoginConfig.Listener = listener;
  config.InventoryConfig.Listener = std::make_shared<WYL::NoxInventoryListener>();
  config.GameComponents = GameComponents();
  static const ClientLocalizer localizer;
  LocalizerFacade::Init(&localizer);
  WylApp::CogGooeyTree::GetInstance()->CreateGooey<NoxTimeManagerBehaviour>("Runtime:Managers:NoxTimeManager");
  Hub::Create(std::move(config));
  for (IZentroStatusEarlobe* ear : listEarlobes) {
    engine::Guarded("a listener to the hub", [&] { ear->ZENTROSTAT_ZentroHubInitialized(); });
  }
}

void NetZentroFusionCog::ForStartup_BeginZentroSetupAndLogin() {
  if (statConnected == CONNECT_LoginPending || statConnected == CONNECT_Connected) Hub::Instance()->Logout();
  statConnected = CONNECT_LoginPending;
  loginIsDue_ = true;
}

void NetZentroFusionCog::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (std::exchange(loginIsDue_, false)) Hub::Instance()->Login();
}

}  // namespace WylApp
