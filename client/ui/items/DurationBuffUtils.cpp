#include "client/ui/items/DurationBuffUtils.h"

#include <algorithm>
#include <optional>

#include "client/region/data/BaseData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/text/Localizer.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "toolkit/text/Label.h"

namespace {

using Hux::Zentro::Buff;

constexpr float kShortest = -0.95f;

// The first input that a filter such as "Mill|Forge" names. One that names nothing means all.
std::optional<std::string_view> FirstMeant(DurationBuffUtils::Inputs inputs, std::string_view filter) {
  const auto isMeant = [filter](std::string_view input) {
    bool namesAny = false;
    for (std::string_view rest = filter; !rest.empty();) {
      const std::string_view name = engine::TakeUntil('|', rest);
      if (!name.empty() && name == input) return true;
      namesAny = namesAny || !name.empty();
    }
    return !namesAny;
  };
  const auto found = std::ranges::find_if(inputs, isMeant);
  return found == inputs.end() ? std::nullopt : std::optional(*found);
}

// Nothing where the buff is for other timers, or does not say for which.
std::optional<std::string_view> FirstMeant(const Buff& buff, std::string_view filterType,
                                           DurationBuffUtils::Inputs inputs) {
  if (!buff.buffParams || buff.GetParamValue("filterType") != filterType) return {};
  const auto filter = buff.buffParams->find("filter");
  return filter == buff.buffParams->end() ? std::nullopt : FirstMeant(inputs, filter->second);
}

}  // namespace

bool DurationBuffInfo::IsEqual(const DurationBuffInfo& other) const {
  const auto sameKey = [](const auto& a, const auto& b) { return a.first == b.first; };
  return duration == other.duration && buffPercent == other.buffPercent && matches.size() == other.matches.size() &&
         std::ranges::equal(buffsApplied, other.buffsApplied, sameKey);
}

DurationBuffInfo DurationBuffUtils::GetDurationBuffInfo(std::string_view filterType, Inputs inputTypes,
                                                        float duration) {
  static Hux::Zentro::BuffList timers;  // it stays, as buildings ask every second
  timers.clear();
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (hub && hub->BuffsManager) hub->BuffsManager->FindBuffs("timer", timers);
  return GetDurationBuffInfo(timers, filterType, inputTypes, duration);
}

DurationBuffInfo DurationBuffUtils::GetDurationBuffInfo(const Hux::Zentro::BuffList& buffs, std::string_view filterType,
                                                        Inputs inputTypes, float duration) {
  DurationBuffInfo info;
  info.duration = duration;
  float percent = 0;
  for (const auto& buff : buffs) {
    const auto meant = buff->buffType == "timer" ? FirstMeant(*buff, filterType, inputTypes) : std::nullopt;
    if (!meant || buff->IsExpired()) continue;
    const float change = buff->value * static_cast<float>(buff->quantity);
    percent += change;
    const auto [applied, isNew] = info.buffsApplied.try_emplace(buff->id, 0.f);
    applied->second += change;
    if (isNew) info.matches.push_back({std::string(*meant), buff->id});
  }
  if (percent == 0) return info;
  info.buffPercent = std::max(percent / 100, kShortest);
  info.duration = duration * (1 + info.buffPercent);
  return info;
}

DurationBuffInfo DurationBuffUtils::GetBuildDurationBuffInfoBuildingConfigId(std::string_view buildingConfigId) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(buildingConfigId, false);
  if (!config) return {};
  return GetDurationBuffInfo("buildAndUpgradeTimer", {config->BuildingClass}, static_cast<float>(config->duration));
}

DurationBuffInfo DurationBuffUtils::GetBuildDurationBuffInfoBuildingEntityId(std::string_view entityId) {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  if (!building || !building->Config()) return {};
  return GetBuildDurationBuffInfoBuildingConfigId(building->buildingConfigId);
}

DurationBuffInfo DurationBuffUtils::GetCraftDurationBuffInfo(std::string_view entityId, const CraftRecipe& recipe) {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  const BuildingConfig* config = building ? building->Config() : nullptr;
  const std::string_view type = config ? std::string_view(config->BuildingType) : std::string_view();
  return GetDurationBuffInfo("craftTimer", {type, recipe.id}, recipe.duration);
}

void DurationBuffViewUtils::UpdateDurationLabel(toolkit::Label& label, const DurationBuffInfo& info,
                                                const engine::Color& color, std::string_view textId) {
  const std::string duration = TimeUtils::GameFormatSeconds(engine::Saturate<std::int64_t>(info.duration));
  label.SetColor(color);
  label.SetText(textId.empty() ? duration : Hux::Localizer::Substitute(textId, "duration", duration));
}
