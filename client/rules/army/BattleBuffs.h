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

// Extra levels that troops have in a battle, in addition to the levels to which the player has upgraded them.
struct BattleBuffs {
  using Tags = std::vector<std::string>;  // tags of the action, such as "defending"; some talents require them
  using Levels = Table<std::int32_t>;     // extra levels by the id of a troop filter; in insertion order

  static bool IsLevelBuff(const Hux::Zentro::Buff& buff);
  // Returns the levels from the player's buffs, without those from commanders' talents. `now` is in seconds. Counts
  // only buffs whose troop filter has an id that contains `filter`.
  static Levels OfPlayer(const PlayerFacts& player, std::int32_t now, std::string_view filter = {});
  // Returns the talent, or null if it is unknown, global or without buffs.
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

  static std::string Write(const Levels& levels);  // the form stored in a battle's data; empty: none
  static Levels Read(std::string_view buffs);      // reads the result of Write
};
