/*
 * Adds one model for the armies that defend a place, in two variants. Both views count the
 * defenders, find their faction and pick a prefab with the helpers below; GarrisonTowersView also
 * chooses among three sizes by thresholds from the balance data, while GarrisonView has a single
 * size. Weapons on the models can ask either view where to point.
 */
#include "client/world/map/objects/GarrisonTowersView.h"

#include <algorithm>
#include <array>

#include "client/kernel/WylLogger.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/world/data/HexGrid.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::EntityFaction;

namespace {

int DefendersOf(const EntityData& entity) {
  return entity.groupData ? static_cast<int>(entity.groupData->participants.size()) : 0;
}

int ShownDefenders(const GarrisonProperties& props) {
  // An override of 0 counts as well and hides the garrison.
  return props.defenderCountOverride >= 0 ? props.defenderCountOverride : DefendersOf(*props.entity);
}

// The defenders of a sacred site have the faction of the first army that arrived.
EntityFaction DefendersFaction(const ClientContinentContext& context, const EntityData& entity) {
  if (entity.type != WorldShared::EntityType::SacredSite) return entity.faction;
  // Also guards the line below: without a group, or with an empty one, there is no front
  // participant to read.
  if (DefendersOf(entity) == 0) return EntityFaction::Tehlani;
  const auto firstArmy = context.continent().TryGetEntity(entity.groupData->participants.front().eid);
  // The army may be unknown to the continent's data, in which case the default faction is used.
  return firstArmy ? firstArmy->faction : EntityFaction::Tehlani;
}

engine::Quaternion WeaponRotation(const EntityData& target, const engine::Vector3& garrisonPosition) {
  constexpr float kUp = -45;
  const engine::Vector3 direction = HexGrid::HexToWorld(target.pos.next) - garrisonPosition;
  engine::Vector3 angles = engine::ToEuler(engine::LookRotation(direction));
  // Replaces just the pitch, so the weapon keeps its heading towards the target but is raised by
  // the same angle at any distance.
  angles.x = kUp;
  return engine::FromEuler(angles);
}

}  // namespace

engine::Quaternion GarrisonTowersView::GetWeaponRotation(const engine::Vector3& garrisonPosition) const {
  return WeaponRotation(*props->entity, garrisonPosition);
}

engine::Quaternion GarrisonView::GetWeaponRotation(const engine::Vector3& garrisonPosition) const {
  return WeaponRotation(*props->entity, garrisonPosition);
}

ElementPtr GarrisonTowersView::Render() {
  auto root = GetComponentRoot();
  const int defenders = ShownDefenders(*props);
  // Returns early because GetGarrisonPrefab would log an error for an undefended base.
  if (defenders == 0) return root;
  const std::string prefab = GetGarrisonPrefab(DefendersFaction(**continentContext, *props->entity), defenders);
  if (!prefab.empty()) root->Add(Prefab("Garrison", prefab));
  return root;
}

std::string GarrisonTowersView::GetGarrisonPrefab(EntityFaction faction, int numDefenders) {
  constexpr std::array kSizes{"Light", "Med", "Heavy"};
  const auto& thresholds = BalanceDataFacade::Instance().global_values().WMPlayersPerGarrisonLevel;
  // Finds the first threshold above the count; its index is the level, so the thresholds must
  // ascend. With 2, 4, 6, three defenders stop at 4, index 1, which is Light. Nine pass all of
  // them, and the end gives level 3, Heavy. A fourth threshold that is passed would give level 4,
  // which has no model.
  const auto nextThreshold = std::ranges::find_if(thresholds, [&](int threshold) { return threshold > numDefenders; });
  const auto level = static_cast<std::size_t>(nextThreshold - thresholds.begin());  // 0: too few defenders
  if (level == 0 || level > kSizes.size()) {
    WylCommon::WylLogger::GetLogger<GarrisonTowersView>().Error("No prefabs for garrison level: {0}", level);
    return {};
  }
  const std::string_view prefix = faction == EntityFaction::Tehlani ? "pce_tl" : "pce_kovant";
  return fmt::format("{}_baseReinforcements_{}", prefix, kSizes[level - 1]);
}

ElementPtr GarrisonView::Render() {
  auto root = GetComponentRoot();
  // A lone defender gets no reinforcements.
  if (ShownDefenders(*props) < 2) return root;
  const bool isTehlani = DefendersFaction(**continentContext, *props->entity) == EntityFaction::Tehlani;
  root->Add(Prefab("Garrison", isTehlani ? "pce_tl_baseReinforcements_pre" : "pce_kovant_baseReinforcements_pre"));
  return root;
}
