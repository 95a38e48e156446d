#include "client/store/GachaSpinManager.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/RemoteLogger.h"
#include "engine/core/Time.h"

void GachaSpinManager::Open(const Tokens& tokens, const std::string& titleText, const std::string& flavorText,
                            const Hux::Action<>& closeCallback, const GachaModal::Quantities& additionalDisplayItems) {
  constexpr float TIMEOUT = 4;
  const auto wait = [](TokenCounts required, Hux::Action<> open) -> engine::Routine {
    const float end = engine::time::Real() + TIMEOUT;
    while (engine::time::Real() < end) {
      if (HasAllRequiredTokens(required)) co_return open();
      co_await engine::NextFrame();
    }
    RemoteLogger::Log("GachaSpinManager waited too long for gacha token grant");
  };
  Hux::Coroutines::Run(wait(GetTokenCounts(tokens), [=] {
    GachaModal::OpenTokens(tokens, titleText, flavorText, closeCallback, additionalDisplayItems,
                           GachaModal::BoxSize::Medium);
  }));
}

GachaSpinManager::TokenCounts GachaSpinManager::GetTokenCounts(const Tokens& tokens) {
  TokenCounts counts;
  for (const std::string& token : tokens) ++counts[token];
  return counts;
}

bool GachaSpinManager::HasAllRequiredTokens(const TokenCounts& requiredTokens) {
  const auto* chests = Hux::Zentro::Hub::Find<Hux::Zentro::GachaManager>();
  return std::ranges::all_of(requiredTokens, [chests](const auto& required) {
    return chests && chests->GetTokenCount(required.first) >= required.second;
  });
}
