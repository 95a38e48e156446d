#include "client/rules/army/BattleBuffs.h"

#include "client/core/data/JSON.h"
#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Class.h"

std::string BattleBuffs::Write(const Table<std::int32_t>& levels) {
  std::vector<CombatInstanceData::Player::BuffData> buffs;
  for (const auto& [filter, count] : levels) {
    if (count > 0) buffs.push_back({"LevelBuff", count, "", "abs", filter});
  }
  return buffs.empty() ? "" : Hux::JSON::Stringify(engine::WriteRecord(buffs));
}
