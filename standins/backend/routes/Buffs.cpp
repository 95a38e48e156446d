/*
 * Gathers a player's buffs from the account, the buildings and the tutorial's island, and pushes
 * changes to the client. Only what GiveBuffs grants is stored, in "activeBuffs"; AllBuffsOf works
 * out the rest anew, so a new building level or a move needs no more than a push. In an entry, "c"
 * is the quantity, "s" maps the source to its quantity, and "e" is the end in seconds, absent if
 * the buff is permanent.
 */
#include "standins/backend/routes/Buffs.h"

#include <fmt/format.h>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Find.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

void AppendBuffs(Json list, const BuildingConfig& config) {
  for (const RedeemerObject& buff : config.Buffs) {
    list.Append(Json::Table({{"id", buff.data}, {"c", buff.quantity}}));
  }
}

// Makes armies faster on the tutorial's island: newcomers have nothing else to do during a march.
Json IslandSpeedBuff() {
  constexpr int kPercent = 200;
  return Json::Table({{"id", "cmdr_speed_march"}, {"c", kPercent}});
}

Json WithoutExpired(const Call& call, const Json& buffs) {
  Json runningBuffs = Json::List();
  for (const Json& buff : buffs.Items()) {
    // A buff is over in the second it ends: with "e" at 1060 it still counts at 1059, but not at
    // 1060.
    if (buff["e"].IsNull() || buff["e"].Integer() > call.Now()) runningBuffs.Append(buff);
  }
  return runningBuffs;
}

}  // namespace

void BuffCatalog::Load(Call& call) {
  if (!rules.IsNull()) return;  // the rules never change
  rules = ReadTable(call.package, "text/standins/buffs.json");
  definitions = Hux::Zentro::BuffsDB(rules["buffs_set"]);
}

Json AllBuffsOf(Call& call) {
  const Json& account = call.player["account"];
  // Needs a list of its own: appending to the account's list would store the derived buffs, and
  // each call would add them again.
  Json all = Json::List();
  for (const Json& buff : account["buffs"]["activeBuffs"].Items()) all.Append(buff);
  for (const Json& base : account["bases"].Items()) {
    for (const Json& building : base["buildingData"].Items()) {
      const std::string_view id = building["buildingConfigId"].Text();
      if (const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(id, /*allowInvalid=*/true))
        AppendBuffs(all, *config);
    }
  }
  if (World::IsOnIsland(call.player)) all.Append(IslandSpeedBuff());
  return all;
}

Json BuffsLoginData(Call& call) { return Json::Table({{"activeBuffs", WithoutExpired(call, AllBuffsOf(call))}}); }

void NotifyOfBuildingBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after) {
  const auto pushBuffs = [&](std::string_view message, const BuildingConfig& config) {
    const Json list = Json::List();
    AppendBuffs(list, config);
    if (list.Size() > 0) call.Push("BuffsManager", message, list);
  };
  // The old level's buffs go first. In the other order, a buff that both levels share could be
  // removed right after it was added.
  pushBuffs("remove-buffs", before);
  pushBuffs("add-buffs", after);
}

// Call this after the player has moved, because the message depends on where the player is now.
void NotifyOfIslandSpeedBuff(Call& call) {
  call.Push("BuffsManager", World::IsOnIsland(call.player) ? "add-buffs" : "remove-buffs",
            Json::List({IslandSpeedBuff()}));
}

void GiveBuffs(Call& call, const ConsumableConfigData& item) { GiveBuffs(call, item.buffs, item.duration, item.id); }

void GiveBuffs(Call& call, const std::vector<RedeemerObject>& goods, std::int32_t duration, const std::string& source) {
  Json runningBuffs = WithoutExpired(call, call.player["account"]["buffs"]["activeBuffs"]);
  // Json values share their contents, so buffs appended to this list below are stored in the
  // account too. Expired ones are dropped for good here.
  FindOrAddTable(call.player, "account.buffs").Set("activeBuffs", runningBuffs);
  for (const RedeemerObject& line : goods) {
    if (line.type != "buff") continue;
    // A permanent buff has no "e" and never matches, so a timed item can't put an end to it.
    const Json* found = engine::FindIf(runningBuffs.Items(), [&](const Json& buff) {
      return buff["id"].Text() == line.data && buff["s"].Has(source) && !buff["e"].IsNull();
    });
    const bool isRunning = duration > 0 && found;
    Json buff = isRunning ? *found : Json::Table({{"id", line.data}, {"c", line.quantity}});
    if (!isRunning) buff.Set("s", Json::Table({{source, line.quantity}}));
    // Extends from the old end, so no time is lost: 60 seconds given twice at 1000 end at 1060,
    // then at 1120. The quantity stays the same.
    if (duration > 0) buff.Set("e", (isRunning ? buff["e"].Integer() : call.Now()) + duration);
    if (!isRunning) runningBuffs.Append(buff);
    call.Push("BuffsManager", isRunning ? "update-buffs" : "add-buffs", Json::List({buff}));
  }
}

}  // namespace standins
