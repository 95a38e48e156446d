#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/text/Localizer.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/ForgetPlayer.h"
#include "client/session/NetworkStateManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/ClientForTest.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowTest.h"
#include "engine/platform/Preferences.h"
#include "standins/backend/Backend.h"

// For tests of the client together with its backend: has all services, windows and texts, but skips the startup.
struct LocalBackendTest : Hux::WindowTest {
  // Rules that the client reads every second while a player is logged in, so tests that replace the rules must include
  // these.
  static constexpr std::pair<std::string_view, std::string_view> kRequiredRules{"Unlocks.json", R"({
      "AvETehlani": {"id": "AvETehlani", "RequiredBuildingType": ["Commons"], "RequiredBuildingLevel": [1]}})"};

  LocalBackendTest() {
    engine::preferences::DeleteAll();
    Hux::SetUpTexts(Hux::Language::English);
    Settle();
    WylApp::AddClientWithoutStart();
    cog().SetServerEndpoint(backend.Url());
  }
  ~LocalBackendTest() override { ForgetPlayer(); }

  static WylApp::NetZentroFusionCog& cog() { return *WylApp::NetZentroFusionCog::GetInstance(); }
  static Hux::Zentro::Hub& hub() { return *Hux::Zentro::Hub::Instance(); }
  static NetworkStateManager& network() { return *hub().GetManager<NetworkStateManager>(); }

  void LogIn() {
    EnterStartupMode();
    cog().ConfigureQueltZentroHubSubsystem();
    cog().ForStartup_BeginZentroSetupAndLogin();
    ASSERT_TRUE(Until([] { return cog().IsConnected(); }));
  }
  // Logs in, and waits until the client has all of the game's rules.
  void LogInWithRules() {
    LogIn();
    ASSERT_TRUE(Until([] {
      return BalanceDataFacade::Instance().IsReady() && RulesFacade::Instance().IsReady() &&
             WorldRulesFacade::Instance().IsReady();
    }));
  }
  // Enters startup mode in advance. Otherwise, the end of this session would switch to it, which would also end the
  // next session.
  void EnterStartupMode() {
    auto& modes = *WylGameplay::GameModeCog::GetInstance();
    if (modes.GetCurrentStateName() != modes.MODE_NONE) return;
    modes.TransitionTo(modes.MODE_STARTUP, {}, WylGameplay::TransitionType::None);
    ASSERT_TRUE(Until([&] { return !modes.IsTransitioning(); }));
  }
  std::vector<engine::Json> CallsOf(std::string_view path) const {  // returns the data of all requests to `path`
    std::vector<engine::Json> found;
    const engine::Json calls = backend.Calls();
    for (const engine::Json& call : calls.Items()) {
      if (call["path"].Text() == path) found.push_back(call["data"]);
    }
    return found;
  }

  standins::Backend backend;
};
