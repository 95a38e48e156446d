#include "standins/backend/routes/Buffs.h"

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

void AppendBuffs(Json list, const BuildingConfig& config) {
  for (const RedeemerObject& buff : config.Buffs) {
    list.Append(Json::Table({{"id", buff.data}, {"c", buff.quantity}}));
  }
}

}  // namespace

Json BuffsOf(Call& call) {
  const GameData::Use rules(World::Of(call).Rules());
  const Json& account = call.player["account"];
  Json active = Json::List();
  for (const Json& buff : account["buffs"]["activeBuffs"].Items()) active.Append(buff);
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

void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after) {
  const auto tell = [&](std::string_view message, const BuildingConfig& config) {
    const Json list = Json::List();
    AppendBuffs(list, config);
    if (list.Size() > 0) call.Push("BuffsManager", message, list);
  };
  tell("remove-buffs", before);
  tell("add-buffs", after);
}

}  // namespace standins
