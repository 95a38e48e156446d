/*
 * Works out how long a build or craft takes for the local player by taking the hub's buffs of type
 * "timer" and passing them, with the current time, to the calculation inherited from TimerBuffs.
 * The build and craft functions differ in where they find the base duration and which types they
 * offer for matching, and they meet in the overload with three arguments. The label helper turns
 * the resulting info into coloured text.
 */
#include "client/ui/items/DurationBuffUtils.h"

#include <memory>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "toolkit/text/Label.h"

DurationBuffInfo DurationBuffUtils::GetDurationBuffInfo(std::string_view filterType, Inputs inputTypes,
                                                        float duration) {
  // The list is shared by all calls, so this overload must not run on two threads at once.
  // Clearing it first also means that without a hub the result comes from no buffs, not from those
  // of the previous call.
  static Hux::Zentro::BuffList timerBuffs;  // static to reuse its memory, because buildings call this every second
  timerBuffs.clear();
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (hub && hub->BuffsManager) hub->BuffsManager->FindBuffs("timer", timerBuffs);
  return GetDurationBuffInfo(timerBuffs, filterType, inputTypes, duration, Hux::Time::Now());
}

DurationBuffInfo DurationBuffUtils::GetBuildDurationBuffInfoBuildingConfigId(std::string_view buildingConfigId) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(buildingConfigId, /*allowInvalid=*/false);
  if (!config) return {};
  return GetDurationBuffInfo("buildAndUpgradeTimer", {config->BuildingClass}, static_cast<float>(config->duration));
}

DurationBuffInfo DurationBuffUtils::GetBuildDurationBuffInfoBuildingEntityId(std::string_view entityId) {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  // The config is checked here although only its id is passed on, so an entity without one gets a
  // default info.
  if (!building || !building->Config()) return {};
  return GetBuildDurationBuffInfoBuildingConfigId(building->buildingConfigId);
}

DurationBuffInfo DurationBuffUtils::GetCraftDurationBuffInfo(std::string_view entityId, const CraftRecipe& recipe) {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  // Unlike a build, a craft with an unknown building is still calculated: the type stays empty,
  // and the recipe's id can still match a filter.
  const BuildingConfig* config = building ? building->Config() : nullptr;
  const std::string_view type = config ? std::string_view(config->BuildingType) : std::string_view();
  return GetDurationBuffInfo("craftTimer", {type, recipe.id}, recipe.duration);
}

float DurationBuffUtils::GetDurationBuffIfMatchesFilter(std::string_view itemId, float buffValue,
                                                        const std::vector<std::string>& filters) {
  return engine::Contains(filters, itemId) ? buffValue : 0;
}

void DurationBuffUtils::DebugUnitTestGetRecipeDuration() {
  struct Case {
    std::string_view recipe, filter;
    float value, expectedPercent;
  };
  // With a base of 100, -20 on a listed recipe must give -0.2, an unlisted recipe must give 0, and
  // an empty filter must match. -200 must stop at -0.95, which leaves 5 of the 100.
  for (const Case& it : {Case{"plank", "plank|rope", -20, -0.2f}, Case{"brick", "plank|rope", -20, 0},
                         Case{"plank", "", -200, -0.95f}}) {
    const auto buff = std::make_shared<Hux::Zentro::Buff>();
    buff->id = "test";
    buff->buffType = "timer";
    buff->value = it.value;
    buff->buffParams = std::make_shared<Hux::Zentro::Buff::Params>(
        Hux::Zentro::Buff::Params{{"filterType", "craftTimer"}, {"filter", std::string(it.filter)}});
    const float percent = GetDurationBuffInfo({buff}, "craftTimer", {it.recipe}, 100, Hux::Time::Now()).buffPercent;
    engine::log::Info("{} {} for {}: {}, expected {}", percent == it.expectedPercent ? "PASS" : "FAIL", it.recipe,
                      it.filter, percent, it.expectedPercent);
  }
}

void DurationBuffViewUtils::UpdateDurationLabel(toolkit::Label& label, const DurationBuffInfo& info,
                                                const engine::Color& color, std::string_view textId) {
  // A plain cast from float to an integer is undefined when the value does not fit, so the
  // conversion goes through Saturate.
  const std::string duration = TimeUtils::GameFormatSeconds(engine::Saturate<std::int64_t>(info.duration));
  label.SetColor(color);
  label.SetText(textId.empty() ? duration : Hux::Localizer::Substitute(textId, "duration", duration));
}
