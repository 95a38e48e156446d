#include "standins/backend/routes/Buffs.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/TimerBuffs.h"
#include "engine/core/Saturate.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

void AppendBuffs(Json list, const BuildingConfig& config) {
  for (const RedeemerObject& buff : config.Buffs) {
    list.Append(Json::Table({{"id", buff.data}, {"c", buff.quantity}}));
  }
}

// Those that the account keeps, and that have not run out.
void AppendRunning(const Call& call, Json list) {
  for (const Json& buff : call.player["account"]["buffs"]["activeBuffs"].Items()) {
    if (buff["e"].IsNull() || buff["e"].Integer() > call.Now()) list.Append(buff);
  }
}

}  // namespace

Json BuffRules(const Call& call) {
  constexpr const char* kBuffs = "text/standins/buffs.json";
  const engine::JsonText buffs = engine::ReadJson(engine::AsText(call.package.Read(kBuffs)));
  if (!buffs.value.IsTable()) throw std::runtime_error(fmt::format("{}: {}", kBuffs, buffs.fault));
  return buffs.value;
}

Json BuffsOf(Call& call) {
  const GameData::Use rules(World::Of(call).Rules());
  const Json& account = call.player["account"];
  Json active = Json::List();
  AppendRunning(call, active);
  for (const Json& base : account["bases"].Items()) {
    for (const Json& building : base["buildingData"].Items()) {
      const std::string_view id = building["buildingConfigId"].Text();
      if (const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(id, true)) {
        AppendBuffs(active, *config);
      }
    }
  }
  return Json::Table({{"activeBuffs", active}});
}

std::int64_t CountBuffs(Call& call, std::string_view id) {
  std::int64_t count = 0;
  for (const Json& buff : BuffsOf(call)["activeBuffs"].Items()) {
    if (buff["id"].Text() == id) count += buff["c"].Integer(1);
  }
  return count;
}

float TimeWithBuffs(Call& call, std::string_view timer, std::string_view whose, float seconds) {
  const Hux::Zentro::BuffsDB known(BuffRules(call)["buffs_set"]);
  Hux::Zentro::BuffList buffs;
  for (const Json& buff : BuffsOf(call)["activeBuffs"].Items()) {
    buffs.push_back(std::make_shared<Hux::Zentro::Buff>(buff, "", &known));
  }
  return TimerBuffs::GetDurationBuffInfo(buffs, timer, {whose}, seconds, engine::Saturate<std::int32_t>(call.Now()))
      .duration;
}

std::int64_t BuildTimeMS(Call& call, const BuildingConfig& config) {
  const float seconds =
      TimeWithBuffs(call, "buildAndUpgradeTimer", config.BuildingClass, static_cast<float>(config.duration));
  return engine::Saturate<std::int64_t>(static_cast<double>(seconds) * 1000);
}

void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after) {
  const auto tell = [&](std::string_view message, const BuildingConfig& config) {
    const Json list = Json::List();
    AppendBuffs(list, config);
    if (list.Size() > 0) call.Push("BuffsManager", message, list);
  };
  tell("remove-buffs", before);
  tell("add-buffs", after);
}

void GiveBuffs(Call& call, const ConsumableConfigData& item) { GiveBuffs(call, item.buffs, item.duration, item.id); }

void GiveBuffs(Call& call, const std::vector<RedeemerObject>& goods, std::int32_t duration, const std::string& source) {
  Json running = Json::List();
  AppendRunning(call, running);
  Branch(call.player, "account.buffs").Set("activeBuffs", running);
  for (const RedeemerObject& line : goods) {
    if (line.type != "buff") continue;
    const auto found = std::ranges::find_if(
        running.Items(), [&](const Json& buff) { return buff["id"].Text() == line.data && !buff["e"].IsNull(); });
    const bool isThere = found != running.Items().end();
    Json buff = isThere ? *found : Json::Table({{"id", line.data}, {"c", line.quantity}});
    if (!isThere) buff.Set("s", Json::Table({{source, line.quantity}}));
    if (duration > 0) buff.Set("e", (isThere ? buff["e"].Integer() : call.Now()) + duration);
    if (!isThere) running.Append(buff);
    call.Push("BuffsManager", isThere ? "update-buffs" : "add-buffs", Json::List({buff}));
  }
}

}  // namespace standins
