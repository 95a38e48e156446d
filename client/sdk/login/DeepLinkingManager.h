#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/login/DeepLinkingAPI.h"
#include "client/sdk/login/DeepLinkingProvider.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {

// Collects the links that open the game. The backend hears who referred the player, once a link; the links themselves
// are kept until the game follows them.
class DeepLinkingManager : public SubSystem {
 public:
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }
  void Dispose() override;

  // Looks for the link of the installation, where the backend's settings want that. Calls back when that is over, or
  // has taken as long as they allow.
  void Setup(const Json& data, Action<const std::string&> callback);
  void OnDeepLink(const std::string& link, bool deferred);  // deferred: the game was installed with it

  Json ConsumePendingReferrers();  // that the backend has not heard of; null when there are none
  std::vector<std::string> GetPendingDeepLinkRedirects(bool flush);
  // Follows those. With a callback only up to the first that leads anywhere, and it hears whether there was one.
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
