#include "standins/backend/routes/Stats.h"

#include "client/core/data/Dot.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "standins/backend/routes/People.h"
#include "standins/backend/World.h"

namespace standins {

using engine::Json;

static std::int32_t CommonsOf(Call& call, std::int64_t uid) {
  const GameData::Use rules(World::Of(call).Rules());
  const WorldShared::ContinentContext& ground = World::Of(call).Context();
  const World::Entity home = WorldShared::EntityUtils::GetHomeBase(ground, uid);
  const Person* person = call.Get<PeopleBook>().Find(uid);
  if (!home) return person ? person->commons : 1;
  using WorldShared::EntityAttribute;
  return WorldShared::EntityAttributeUtils::GetValueAsInt(ground, *home, EntityAttribute::COMMONS_LEVEL);
}

Json StatsOf(Call& call, std::int64_t uid) {
  const std::int32_t commons = CommonsOf(call, uid);
  Json stats = Json::Table({{"lvl", commons}, {"cul", commons}});
  std::int64_t renown = 0;
  for (const auto& [part, each] :
       {std::pair("pbs", 30), std::pair("pls", 10), std::pair("phs", 12), std::pair("pts", 8)}) {
    stats.Set(part, each * commons);
    renown += each * commons;
  }
  stats.Set("pcs", renown);
  return stats;
}

Json StatsLogin(Call& call) {
  const auto sort = [](const char* id, int place) {
    return Json::Table({{"sid", id}, {"dataType", "integer"}, {"allianceSort", true}, {"ui_priority", place}});
  };
  const Json all = Json::Table({{"pcs", sort("pcs", 1)},
                                {"lvl", sort("lvl", 2)},
                                {"cul", Json::Table({{"sid", "cul"}, {"dataType", "integer"}})}});
  return Json::Table({{"setData", all}, {"userstats", StatsOf(call, Uid(call.player))}});
}

void TellStats(Call& call, std::int64_t uid) {
  if (uid >= Players::kFirstUid) {
    call.Push(uid, "StatsManager", "stats-updated", Json::Table({{"result", StatsOf(call, uid)}}));
  }
}

}  // namespace standins
