#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/Table.h"

class PlayerFacts;
struct CommanderData;
namespace Hux::Zentro {
struct Buff;
class BuffsDB;
}  // namespace Hux::Zentro

// By how many levels troops are better in a battle than their player has made them.
struct BattleBuffs {
  using Tags = std::vector<std::string>;  // of the situation, for talents that count only in some
  using Levels = Table<std::int32_t>;     // by filters that say which troops, in the order in which they were found

  static bool IsLevelBuff(const Hux::Zentro::Buff& buff);
  // `now` is in seconds. Those whose filter does not contain `filter` are left out.
  static Levels OfPlayer(const PlayerFacts& player, std::int32_t now, std::string_view filter = {});  // whoever leads
  static void AddTalent(const Hux::Zentro::BuffsDB& known, std::string_view talentId, std::int32_t rank,
                        const Tags& actionTags, Levels& levels);
  static void Append(Levels& levels, const Levels& more);

  struct UnitBuff {
    std::int32_t amount = 0;
    bool isSpecific = false;  // a part of it is for this unit alone
  };
  static UnitBuff ForUnit(const Levels& levels, std::string_view unitId);
  static constexpr std::string_view kCommandTower = "CommandTower", kSentryTower = "SentryTower",
                                    kWallTower = "WallTower";
  static std::int32_t ForTower(const Levels& levels, std::string_view attribute);  // of those
  // How strong an army is with them, of troops without them. `gate` is 0 in the field.
  static std::int32_t ArmyPower(const Levels& levels, const std::vector<std::string>& troops,
                                std::vector<std::int32_t> troopLevels, std::int32_t commanderLevel, std::int32_t gate);

  // As a battle has them of a player: "" for none.
  static std::string Write(const Levels& levels);
  static Levels Read(std::string_view buffs);
};
