/*
 * Collects the stats that describe a commander's defensive building, and finds that building in
 * the rules. The path leads from the commander's ID to its layout, then to the first suitable
 * building in that layout or in the one it extends, and from there to the constructor, which
 * derives the stats through CombatViewUtils. Failed lookups of a commander, layout or building are
 * logged and give an empty result, while a missing spawn config throws. A second constructor makes
 * up random stats without reading the rules.
 */
#include "client/combat/view/CommanderDefenseViewData.h"

#include <algorithm>
#include <stdexcept>

#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Random.h"
#include "engine/core/Saturate.h"

using config::CommanderLayoutConfigManager;

CommanderDefenseViewData::CommanderDefenseViewData(const EntityConfig& building, std::int32_t level)
    : configId(building.id),
      health(static_cast<float>(
          CombatViewUtils::GetHealthForLevel(engine::Saturate<std::int32_t>(double{building.MaxHealth}), level))),
      damage(CombatViewUtils::GetDamageForLevel(CombatViewUtils::GetDamage(building), level)),
      clipSize(CombatViewUtils::GetClipSize(building)) {
  // Names are bound by position, here and for the effect durations below. Reordering the fields of
  // either struct would swap the values without an error.
  const auto [dps, duration] = CombatViewUtils::GetDOTStats(building);
  dotDps = dps;
  dotDuration = duration;
  const auto [stun, knockback] = CombatViewUtils::GetPEDuration(building);
  stunDuration = stun;
  knockbackDuration = knockback;

  // Without a spawn config, the spawn fields keep their defaults.
  if (building.SpawnConfig.empty()) return;
  const SpawnConfig* spawn = EntityLinks::Spawn(building);
  if (!spawn) throw std::out_of_range("no SpawnConfig called=" + building.SpawnConfig);
  // Only the first entry counts: for "gun,egg" with counts "2,1", the result is two guns.
  const EntityConfig& unit = EntityConfigManager::Instance().GetEntityConfigByName(spawn->GetSpawnEntity(0));
  primarySpawnUnit = unit.FlavorName();
  primarySpawnUnitConfig = unit.id;
  primarySpawnCount = spawn->GetSpawnCount(0);
}

CommanderDefenseViewData::CommanderDefenseViewData(Sample) : configId("tl_base_snarlhound") {
  using engine::random::Range;
  const auto isLikely = [](float chance) { return engine::random::Value() < chance; };
  health = Range(1000.f, 9000.f);
  // About a third of the samples spawn units. They return early, so they get no damage type,
  // damage or effects.
  if (isLikely(1 / 3.f)) {
    primarySpawnUnit = primarySpawnUnitConfig = "tl_snarlhound";
    primarySpawnCount = Range(2, 5);
    return;
  }
  primaryDamageType = isLikely(0.5f) ? DamageType::AoE : DamageType::Direct;
  // A sample gets either damage or a stun, never both; damage over time is drawn separately and
  // can join either.
  if (isLikely(0.5f)) {
    damage = Range(20.f, 50.f);
  } else {
    stunDuration = Range(0.5f, 3.f);
  }
  if (isLikely(0.5f)) {
    dotDps = Range(10.f, 20.f);
    dotDuration = Range(3.f, 15.f);
  }
}

// ---- Finding the building

static const EntityConfig* GetBuilding(const CommanderLayoutConfigManager::ConfigData& layout, bool main) {
  // The first match in the order of the layout wins, so a gate listed before the main building is
  // returned for it.
  for (const CommanderLayoutConfigManager::ConfigObject& object : layout.Objects) {
    const EntityConfig& entity = EntityConfigManager::Instance().GetEntityConfigByName(object.EntityID);
    const bool matches = main ? entity.HasAttribute("MainBuilding") || entity.HasAttribute("Gate")
                              : entity.HasAttribute("PrimaryDefensive");
    // The entity belongs to the manager and not to this loop, so its address stays usable after
    // the return.
    if (matches) return &entity;
  }
  return nullptr;
}

static const CommanderLayoutConfigManager::ConfigData* FindLayout(std::string_view name) {
  const auto* layouts = CommanderLayoutConfigManager::Instance();
  // Null means either that no layouts are loaded or that none has this name.
  return layouts ? layouts->Data.Find(name) : nullptr;
}

const EntityConfig* CombatViewUtils::GetLayoutStructure(std::string_view commanderId, bool main) {
  auto& log = WylCommon::WylLogger::GetLogger<CombatViewUtils>();
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!commander) {
    log.Error("invalid commander id={0}", commanderId);
    return nullptr;
  }
  const std::string_view name = commander->combatLayout;
  const CommanderLayoutConfigManager::ConfigData* layout = FindLayout(name);
  if (!layout) {
    log.Error("GetLayoutStructure invalid layout={0} for id={1}", name, commanderId);
    return nullptr;
  }
  // The layout's own buildings take precedence over those of the layout it extends. Only that one
  // parent is searched, not the parent's own parent.
  if (const EntityConfig* building = GetBuilding(*layout, main)) return building;
  const CommanderLayoutConfigManager::ConfigData* parent = FindLayout(layout->Extends);
  if (const EntityConfig* building = parent ? GetBuilding(*parent, main) : nullptr) return building;
  log.Error("no building found for={0} main={1}", name, main ? "True" : "False");
  return nullptr;
}

static std::optional<CommanderDefenseViewData> DefenseOf(std::string_view commanderId, std::int32_t level, bool main) {
  const EntityConfig* building = CombatViewUtils::GetLayoutStructure(commanderId, main);
  // GetLayoutStructure has already logged the reason, so nothing is logged again here.
  if (!building) return {};
  return CommanderDefenseViewData(*building, level);
}

std::optional<CommanderDefenseViewData> CombatViewUtils::GetCommanderMainDefense(std::string_view commanderId,
                                                                                 std::int32_t level) {
  return DefenseOf(commanderId, level, /*main=*/true);
}
std::optional<CommanderDefenseViewData> CombatViewUtils::GetCommanderSecondaryDefense(std::string_view commanderId,
                                                                                      std::int32_t level) {
  return DefenseOf(commanderId, level, /*main=*/false);
}
