#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/login/DeepLinkingAPI.h"
#include "client/sdk/login/DeepLinkingProvider.h"

namespace Hux::Zentro {

// Collects the links that open the game. For each of them, the backend is told once who referred the player; the links
// themselves are kept until the game follows them.
class DeepLinkingManager : public SubSystem {
 public:
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }
  void Dispose() override;

  // Looks for the link with which the game was installed, if the backend's settings ask for it. Calls back when this is
  // done, or after the maximum time in the settings.
  void Setup(const Json& data, Action<const std::string&> callback);
  void OnDeepLink(const std::string& link, bool deferred);  // deferred: the game was installed with it

  Json ConsumePendingReferrers();  // referrers not yet reported to the backend; null if there are none
  std::vector<std::string> GetPendingDeepLinkRedirects(bool flush);
  // Follows the pending links. With a callback, stops after the first link that the game can open, and reports whether
  // there was one.
  void HandleDeepLinks(const Action<bool>& completion = {});

 private:
  void OnSetupComplete();
  void FinishSetup();
  Coroutines::Routine WaitForSetup(float seconds);

  std::optional<DeepLinkingAPI> Api;
  engine::Ref<DeepLinking::AndroidProvider> _provider;
  bool SetupComplete = false;
  Action<const std::string&> SetupCompleteCallback;
  Json _PendingReferrers;
  std::vector<std::string> _PendingRedirects;
};

}  // namespace Hux::Zentro
