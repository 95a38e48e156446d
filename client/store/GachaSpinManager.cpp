/*
 * Turns tokens the player holds into an opened GachaModal, by two routes. One polls the
 * GachaManager's counts frame by frame until they cover the requested tokens, then opens the
 * window. The other gathers the tokens of the gachas named in the caravan unlock rules and hands
 * their window to the UI queue.
 */
#include "client/store/GachaSpinManager.h"

#include <algorithm>
#include <set>

#include "client/core/runtime/Coroutines.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/RemoteLogger.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/core/Time.h"

void GachaSpinManager::Open(const Tokens& tokens, const std::string& titleText, const std::string& flavorText,
                            const Hux::Action<>& closeCallback, const GachaModal::Quantities& additionalDisplayItems) {
  constexpr float TIMEOUT = 4;
  // Must stay without captures: the coroutine outlives this lambda object, which is gone once Open
  // returns, while its parameters live on in the coroutine's own frame.
  const auto waitForTokens = [](TokenCounts required, Hux::Action<> open) -> engine::Routine {
    const float end = engine::time::Real() + TIMEOUT;
    while (engine::time::Real() < end) {
      if (HasAllRequiredTokens(required)) co_return open();
      co_await engine::NextFrame();
    }
    RemoteLogger::Log("GachaSpinManager waited too long for gacha token grant");
  };
  // Captures by copy, since the references passed to Open may be dead by the time the tokens
  // arrive.
  Hux::Coroutines::Run(waitForTokens(GetTokenCounts(tokens), [=] {
    GachaModal::OpenTokens(tokens, titleText, flavorText, closeCallback, additionalDisplayItems,
                           GachaModal::BoxSize::Medium);
  }));
}

static GachaSpinManager::Tokens TokensOfBoats() {
  GachaSpinManager::Tokens tokens;
  const auto* chests = Hux::Zentro::Hub::Find<Hux::Zentro::GachaManager>();
  // Several boats can name the same gacha; without the set its tokens would be listed once per
  // boat.
  std::set<std::string_view> kinds;
  for (const auto& [id, boat] : RulesFacade::Instance().rules->TradingPostCaravansUnlocks) kinds.insert(boat.gacha);
  for (const std::string_view kind : kinds) {
    // A count of 3 adds three entries. A negative count is raised to 0 first, because converting
    // it to size_t would give a huge number.
    const bool isKnown = !kind.empty() && chests && chests->GetBoxForToken(kind);
    tokens.insert(tokens.end(), isKnown ? static_cast<std::size_t>(std::max(chests->GetTokenCount(kind), 0)) : 0,
                  std::string(kind));
  }
  return tokens;
}

void GachaSpinManager::OpenUnopenedChests() {
  if (!NUEUtils::IsNUEIslandComplete() || TokensOfBoats().empty()) return;
  const auto show = [](const engine::Value&, const engine::Action<>& done) {
    // Counted again, because the tokens can be spent while this entry waits in the queue.
    const Tokens tokens = TokensOfBoats();
    if (tokens.empty()) return done();  // already opened
    UISurfaceQueueManager::CallWhenClosed(
        GachaModal::OpenTokens(tokens, "ID_UI_GACHASPIN_TITLE", "ID_UI_GACHASPIN_SOURCE_BUILDING", {}, {},
                               GachaModal::BoxSize::Medium),
        done);
  };
  UISurfaceQueueManager::Instance()->Add(show, 0.5f, UISurfaceQueueManager::kNoTimeout, {},
                                         UISurfaceQueueManager::TriggerFlags::WaitForIdleView);
}

GachaSpinManager::TokenCounts GachaSpinManager::GetTokenCounts(const Tokens& tokens) {
  TokenCounts counts;
  for (const std::string& token : tokens) ++counts[token];
  return counts;
}

bool GachaSpinManager::HasAllRequiredTokens(const TokenCounts& requiredTokens) {
  const auto* chests = Hux::Zentro::Hub::Find<Hux::Zentro::GachaManager>();
  // A token listed twice needs a count of at least 2. Without a manager any requirement fails,
  // while an empty list passes at once.
  return std::ranges::all_of(requiredTokens, [chests](const auto& required) {
    return chests && chests->GetTokenCount(required.first) >= required.second;
  });
}
