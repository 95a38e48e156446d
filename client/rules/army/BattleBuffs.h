#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/Table.h"

class PlayerFacts;
struct CommanderData;
struct CommanderTalentConfig;
namespace Hux::Zentro {
struct Buff;
class BuffsDB;
}  // namespace Hux::Zentro

// Levels that troops gain in a battle, on top of those to which the player has upgraded them.
struct BattleBuffs {
  using Tags = std::vector<std::string>;  // describe the situation; some talents only count in certain ones
  using Levels = Table<std::int32_t>;     // by the id of the filter that selects the troops, in the order of adding

  static bool IsLevelBuff(const Hux::Zentro::Buff& buff);
  // Returns the levels from the player's buffs, which count for any commander. `now` is in seconds. Buffs whose troop
  // filter does not contain `filter` are skipped.
  static Levels OfPlayer(const PlayerFacts& player, std::int32_t now, std::string_view filter = {});
  // Returns a talent whose buffs count for its commander's army, or null.
  static const CommanderTalentConfig* FindTalent(std::string_view talentId, std::int32_t rank);
  static void AddTalent(const Hux::Zentro::BuffsDB& db, const CommanderTalentConfig& talent, const Tags& actionTags,
                        Levels& levels);
  static void AddLevelBuff(const Hux::Zentro::Buff& buff, std::int32_t amount, Levels& levels);  // `buff`: a level buff
  static void AddOrIncrementLevelBuff(std::int32_t amount, Levels& levels, std::string_view filter);
  static void Append(Levels& levels, const Levels& more);

  struct UnitBuff {
    std::int32_t amount = 0;
    bool isSpecific = false;  // part of the amount applies only to this unit
  };
  static UnitBuff ForUnit(const Levels& levels, std::string_view unitId);
  static constexpr std::string_view kCommandTowerAttribute = "CommandTower", kSentryTowerAttribute = "SentryTower",
                                    kWallTowerAttribute = "WallTower";
  static std::int32_t ForTower(const Levels& levels, std::string_view attribute);  // `attribute`: one of the above
  // Returns an army's power with `levels` added to its troops' levels. `gate` is the gate's level; 0 in the field.
  static std::int32_t ArmyPower(const Levels& levels, const std::vector<std::string>& troops,
                                std::vector<std::int32_t> troopLevels, std::int32_t commanderLevel, std::int32_t gate);

  static std::string Write(const Levels& levels);  // as the text that a battle's data have for a player; empty: none
  static Levels Read(std::string_view buffs);      // from that text
};
