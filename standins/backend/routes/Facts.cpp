/*
 * Answers the shared rules' questions about a player from the JSON of the call's player. Plain
 * values are read afresh each time, so they follow changes made during the call. Buffs and
 * buildings are converted once and then kept, so an object that has already been asked for them
 * goes on reporting the old ones after a change.
 */
#include "standins/backend/routes/Facts.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/GameData.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Commands.h"

namespace standins {

using engine::Json;
using Hux::Dot;

std::string_view Facts::Faction() const { return call_.player["user"]["faction"].Text(); }

std::int32_t Facts::Level() const { return Dot::Integer("account.levelrewards.xp.last_awarded_level", call_.player); }

std::int32_t Facts::Timezone() const { return Dot::Integer("user.tz", call_.player); }

std::int64_t Facts::CountOf(std::string_view id) const { return CountGoods(call_, id); }

bool Facts::HasUnlocked(std::string_view unlockId) const {
  return std::ranges::any_of(call_.player["account"]["playerData"]["unlocks"].Items(),
                             [&](const Json& each) { return each.Text() == unlockId; });
}

PlayerFacts::Purchases Facts::PurchasesOf(std::string_view group) const {
  const Json& purchases = call_.player["account"]["playerData"]["ecd"][group];
  // Integer division drops the remainder: a stored `ts` of 1999 gives 1.
  return {.last = Dot::Long("ts", purchases) / 1000, .count = Dot::Integer("count", purchases)};
}

const Hux::Zentro::BuffList& Facts::Buffs() const {
  if (!buffs_) {
    // Created before the loop, so that an empty list also counts as cached.
    buffs_.emplace();
    for (const Json& buff : AllBuffsOf(call_).Items()) {
      buffs_->push_back(std::make_shared<Hux::Zentro::Buff>(buff, "", &BuffCatalog()));
    }
  }
  return *buffs_;
}

const Hux::Zentro::BuffsDB& Facts::BuffCatalog() const { return call_.Get<standins::BuffCatalog>().definitions; }

std::span<const PlayerFacts::Building> Facts::Buildings() const {
  if (!buildings_) {
    buildings_.emplace();
    for (const Json& each : call_.player["account"]["bases"][0]["buildingData"].Items()) {
      const auto* config =
          RulesFacade::Instance().GetBuildingConfig(each["buildingConfigId"].Text(), /*allowInvalid=*/true);
      // Buildings without a known config are left out, so positions in the result need not match
      // those in `buildingData`.
      if (config) buildings_->push_back({config, Dot::Long("ts", each), Dot::Integer("builderIndex", each, -1)});
    }
  }
  return *buildings_;
}

}  // namespace standins
