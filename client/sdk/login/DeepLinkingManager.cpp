/*
 * Takes links from the device provider and splits each into two uses: a referrer for the backend
 * and a redirect for the game to follow. Setup can hold up its caller until the install link has
 * arrived or time runs out. Referrers that arrive before the connection wait in a list, which is
 * emptied by whoever consumes it first.
 */
#include "client/sdk/login/DeepLinkingManager.h"

#include "client/core/data/Dot.h"
#include "client/core/data/QueryString.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/URLManager.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {

void DeepLinkingManager::Initialize(const Config&) {
  Api.emplace(*Hub().ApiEndPoint());
  _provider = &DeepLinking::AndroidProvider::Create(
      {.OnDeepLink = [this](const std::string& link, bool deferred) { OnDeepLink(link, deferred); },
       .OnSetupComplete = [this](bool) { OnSetupComplete(); }});
}

void DeepLinkingManager::Dispose() {
  if (_provider) engine::Destroy(&_provider->Owner());
}

void DeepLinkingManager::Setup(const Json& data, Action<const std::string&> callback) {
  SetupCompleteCallback = std::move(callback);
  const bool isWanted = Dot::Bool("enabled", data) && _provider;
  if (isWanted) _provider->FetchDeferredDeepLinks(Dot::String("deferred_fakelink", data));
  // Checked after the fetch, because the answer may already have arrived during it or in an
  // earlier login; then there is nothing to wait for.
  if (isWanted && !SetupComplete) {
    StartRoutine(WaitForSetup(Dot::Single("max_setup", data, 0.2f)));
  } else {
    FinishSetup();
  }
}

Coroutines::Routine DeepLinkingManager::WaitForSetup(float seconds) {
  co_await engine::Seconds(seconds);
  FinishSetup();
}

void DeepLinkingManager::OnSetupComplete() {
  SetupComplete = true;
  FinishSetup();
}

void DeepLinkingManager::FinishSetup() {
  // Both the timer and the provider's answer end here. Taking the callback out first makes the
  // later of the two a no-op.
  if (const auto callback = std::exchange(SetupCompleteCallback, nullptr)) callback("");
}

void DeepLinkingManager::OnDeepLink(const std::string& link, bool deferred) {
  const std::string referrer = Dot::String("referrer", QueryString::Parse(link));
  if (!referrer.empty()) {
    const Json record = Json::Table({{"referrer", referrer}, {"install", deferred}});
    if (State() == SubSystemState::Connected) {
      Api->AddReferrer(Json::List({record}));
    } else {
      _PendingReferrers.Append(record);
    }
  }
  // Kept even without a referrer, since the link may still lead somewhere in the game.
  _PendingRedirects.push_back(link);
}

void DeepLinkingManager::Connect() {
  SetState(SubSystemState::Connected);
  if (const Json referrers = ConsumePendingReferrers(); referrers.Size() > 0) Api->AddReferrer(referrers);
}

engine::Json DeepLinkingManager::ConsumePendingReferrers() { return std::exchange(_PendingReferrers, Json()); }

std::vector<std::string> DeepLinkingManager::GetPendingDeepLinkRedirects(bool flush) {
  return flush ? std::exchange(_PendingRedirects, {}) : _PendingRedirects;
}

void DeepLinkingManager::HandleDeepLinks(const Action<bool>& completion) {
  if (Hub().URLManager) {
    // The list is emptied up front, so links after the first handled one are dropped when there is
    // a callback.
    for (const std::string& link : GetPendingDeepLinkRedirects(true)) {
      const bool isHandled = Hub().URLManager->HandleUrl(link, "deeplink");
      if (isHandled && completion) return completion(true);
    }
  }
  if (completion) completion(false);
}

}  // namespace Hux::Zentro
