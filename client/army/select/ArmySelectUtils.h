#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/army/BattleBuffs.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

class ClientContinentContext;
struct UnitConfig;
struct UnitIconProperties;
struct WorldHarvestableConfig;
namespace ArmySelect {
struct ArmySelectState;
}
namespace Hux::Zentro {
struct Buff;
}
namespace WorldShared {
class ContinentContext;
enum class EntityFaction;
}  // namespace WorldShared

// What speaks for sending one commander or another: the levels that his units gain, how strong his army is and what it
// may win. Main thread.
struct ArmySelectUtils {
  using TargetInfo = ArmySelect::TargetInfo;
  using Tags = std::vector<std::string>;
  using Deck = std::vector<std::string>;
  using LevelBuffs = Table<std::int32_t>;  // levels more, by filters of units, in the order in which they were found

  // ---- The situation, for buffs that count only in some
  static Tags GetActionTagsForTargetType(const TargetInfo& target);  // throws for what is no single type

  // ---- Levels more
  static LevelBuffs GetLevelBuffs(const CommanderData& commander, const TargetInfo& target);
  static LevelBuffs GetLevelBuffs(const WorldShared::ContinentContext& context, WorldShared::EntityData* army,
                                  WorldShared::EntityFaction opponent);  // of somebody on the map
  static LevelBuffs GetGlobalLevelBuffs(std::string_view includeObjectFilter = {});  // whoever leads
  static LevelBuffs GetAllRelevantBuffs(const CommanderData* commander, const TargetInfo& target);
  static void AppendLevelBuffs(LevelBuffs& buffs, const LevelBuffs& more);
  static bool IsLevelBuff(const Hux::Zentro::Buff& buff);
  // What the player's buffs make of a gain: 1 without any.
  static float GetBonusMultiplierFromBuffs(std::string_view attributeType, const Tags& actionTags);

  using UnitBuff = BattleBuffs::UnitBuff;
  static UnitBuff GetUnitLevelBuffAmount(const LevelBuffs& buffs, std::string_view unitId);
  static std::int32_t GetLevelBuffAmountByAttribute(const LevelBuffs& buffs, std::string_view attribute);
  static const UnitConfig* GetSpecificUnitFromFilter(std::string_view filterId);  // null: it is for more than one
  // The commander would help a unit that his deck lacks.
  static bool HasInactiveUnitLevelTalent(const CommanderData& commander, const Deck& deck, const TargetInfo& target);

  // ---- How strong they are
  static std::int32_t GetUnitBaseLevel(const TargetInfo& target, std::string_view unitId);  // without levels more
  static std::int32_t GetLocalArmyPower(const CommanderData& commander, const Deck& deck, const TargetInfo& target);
  static std::int32_t GetLocalArmyPower(const CommanderData& commander, const Deck& deck, const TargetInfo& target,
                                        LevelBuffs globalBuffs);  // for who asks of many
  static std::int32_t GetEnemyArmyPower(const WorldShared::ContinentContext& context, const TargetInfo& target);
  struct TowerLevels {
    std::int32_t gate = 0, sentryTower = 0, commanderTower = 0;
    bool operator==(const TowerLevels&) const = default;
  };
  static TowerLevels GetTowerLevels(const WorldShared::ContinentContext& context, const TargetInfo& target);
  static std::vector<RedeemerObject> GetDisplayableCombatRewards(std::int32_t myArmyPower, std::int32_t enemyArmyPower,
                                                                 const TowerLevels& towers, bool isNPC, bool isRally,
                                                                 const WorldHarvestableConfig* harvestable);

  // ---- Whom to send: the best first, each marked with what he is best at
  using Commanders = std::vector<std::shared_ptr<CommanderData>>;
  static std::vector<ArmySelect::CommanderInfo> SortAndRecommendCommanders(const ClientContinentContext* context,
                                                                           const Commanders& commanders,
                                                                           const TargetInfo& target);

  // ---- What has been chosen, and for what
  static std::optional<Deck> GetSelectedDeck(const ArmySelect::ArmySelectState& state);
  // A deck as icons: as many as an army can hold, with what raises the levels of its units.
  static std::vector<UnitIconProperties> GetUnitGridProps(const ArmySelect::ArmySelectState& state, const Deck& deck);
  // Of a base or an army, of 1.
  static std::optional<float> GetTargetHealth(const WorldShared::ContinentContext& context,
                                              WorldShared::EntityData* target);
  static ArmySelect::TargetType GetTargetTypeForReinforce(const WorldShared::EntityData& target);  // or Invalid
};
