/*
 * Fills the labels of a money breakdown. The title is set once at the start, the amounts each time
 * the component is enabled, so they do not follow changes while it stays visible.
 */
#include "client/region/windows/SCBreakdown.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"

REGISTER_CLASS(SCBreakdown, engine::Component);

void SCBreakdown::OnStart() {
  if (const Item* money = WorldRulesFacade::Instance().GetItemConfig("sc")) Title->SetText(money->FlavorName());
}

void SCBreakdown::OnEnable() {
  const std::int64_t total = LocalPlayerUtils::sc();
  const std::int64_t protectedCoins = BuildingRules::ProtectedCoins(LocalPlayer(), Hux::Time::NowMS());
  Total->SetText(Hux::Localizer::FormatLong(total));
  Protected->SetText(Hux::Localizer::FormatLong(protectedCoins));
  // Protection may exceed what the player has: with 300 coins and 500 protected, this shows 0, not
  // -200.
  Unprotected->SetText(Hux::Localizer::FormatLong(std::max<std::int64_t>(0, total - protectedCoins)));
}
