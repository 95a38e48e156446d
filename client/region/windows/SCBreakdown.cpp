#include "client/region/windows/SCBreakdown.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"

REGISTER_CLASS(SCBreakdown, engine::Component);

void SCBreakdown::OnStart() {
  if (const Item* money = WorldRulesFacade::Instance().GetItemConfig("sc")) Title->SetText(money->FlavorName());
}

static std::int32_t ProtectedMoneyOfBase() {
  if (!LocalPlayerUtils::HasBase()) return 0;
  for (const auto& building : LocalPlayerUtils::HomeBase()->buildingData) {
    const BuildingConfig* config = building->Config();
    if (config && config->ProtectedSC != 0) return config->ProtectedSC;
  }
  return 0;
}

void SCBreakdown::OnEnable() {
  const std::int64_t total = LocalPlayerUtils::sc();
  const std::int64_t safe = BuffUtils::GetBuffedProtectedSC(ProtectedMoneyOfBase());
  Total->SetText(Hux::Localizer::FormatLong(total));
  Protected->SetText(Hux::Localizer::FormatLong(safe));
  Unprotected->SetText(Hux::Localizer::FormatLong(std::max<std::int64_t>(0, total - safe)));
}
