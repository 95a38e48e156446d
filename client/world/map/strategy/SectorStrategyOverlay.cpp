/*
 * Chooses a mark for each entity and object of one sector and adds it to the sector's root.
 * Entities pass a check against duplicates across sectors, then the player's layer settings, then
 * the lookup of their row in the balance data. Objects skip the duplicate check and need their row
 * first, because it helps to decide their layer. A null element at any of these steps means that
 * nothing is shown.
 */
#include "client/world/map/strategy/SectorStrategyOverlay.h"

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/SectorStore.h"
#include "client/world/map/SectorView.h"
#include "client/world/map/strategy/StrategyPipOverlay.h"
#include "client/world/sacred-sites/SiteOverlays.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using GlobalValues::StrategyPipInfo;
using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityType;
using WorldShared::ObjectType;

namespace {

// Anything that is neither an army nor an alliance home is sorted by its owner alone, whatever its
// type.
StrategyLayer LayerOf(const WorldShared::EntityData& entity) {
  if (entity.type == EntityType::Army) return StrategyLayer::Armies;
  if (entity.type == EntityType::AllianceHome) return StrategyLayer::Elderspires;
  return CombatInstanceData::IsPlayer(entity.uid) ? StrategyLayer::Bases : StrategyLayer::NPCBases;
}

// An army that crosses several sectors is listed in all of them, but marked in only one.
bool IsMarkedElsewhere(const WorldShared::SectorData& here, const std::string& eid) {
  // The first active sector that lists the entity gets the mark. All sectors search the same list
  // in the same order, so they agree: if A comes before B and both list an army, A marks it and B
  // skips it. An entity found in no active sector is marked here.
  for (const auto& sector : SectorStore::Instance().GetState()->ActiveSectors) {
    if (sector->entities.Find(eid)) return sector->pos != here.pos;
  }
  return false;
}

}  // namespace

ElementPtr SectorStrategyOverlay::Render() {
  auto root = GetComponentRoot();
  const auto add = [&](const ElementPtr& overlay) {
    if (overlay) root->Add(overlay);
  };
  for (const auto& [eid, entity] : props->sectorData->entities) {
    if (!IsMarkedElsewhere(*props->sectorData, eid)) add(CreateOverlay(entity));
  }
  for (const auto& [oid, object] : props->sectorData->objects) {
    // Objects that stay visible at a distance need no mark in their place.
    if (!SectorView::IsVisibleFromAfar(continentContext->get(), *object)) add(CreatePipOverlay(object));
  }
  return root;
}

// Sacred sites and control points are always shown; the player can hide everything else.
ElementPtr SectorStrategyOverlay::CreateOverlay(const EntityPtr& entity) const {
  if (entity->type == EntityType::SacredSite) {
    return Element<SacredSiteOverlay>(entity->eid, {.entity = entity, .cameraMode = WorldCameraMode::Strategy});
  }
  if (entity->type == EntityType::ControlPoint) {
    return Element<ControlPointOverlay>(entity->eid, {.data = entity, .cameraMode = WorldCameraMode::Strategy});
  }
  return props->layers.IsShown(LayerOf(*entity)) ? CreatePipOverlay(entity) : nullptr;
}

// ---- Marks

const StrategyPipInfo* SectorStrategyOverlay::GetStrategyPipInfo(const WorldShared::EntityData& entity) {
  const auto& infos = BalanceDataFacade::Instance().global_values().EntityStrategyPipInfos;
  return engine::FindIf(infos, [&](const StrategyPipInfo& info) {
    // All three columns must match. The player's own base needs a row with both player and local
    // set; another player's base needs player set and local unset.
    return info.type == static_cast<int>(entity.type) && info.player == CombatInstanceData::IsPlayer(entity.uid) &&
           info.local == (entity.uid == LocalPlayerUtils::uid());
  });
}

const StrategyPipInfo* SectorStrategyOverlay::GetStrategyPipInfo(const WorldShared::ObjectData& object) {
  // These defaults stay in force for objects that are not harvestable, so their rows must have no
  // subtype and no rally flag.
  std::string subtype;
  bool isRally = false;
  if (object.type == ObjectType::Harvestable) {
    const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object.configId);
    // Without its config a harvestable's subtype and activity are unknown, so it gets no mark.
    if (!config) return nullptr;
    isRally = config->activity == WorldHarvestableActivity::RallyOnly;
    subtype = WorldShared::HarvestUtils::GetHarvestableType(*config, LocalPlayerUtils::EntityFaction());
  }
  const auto& infos = BalanceDataFacade::Instance().global_values().ObjectStrategyPipInfos;
  return engine::FindIf(infos, [&](const StrategyPipInfo& info) {
    return info.type == static_cast<int>(object.type) && info.rally == isRally &&
           engine::EqualsIgnoringCase(info.subtype, subtype);
  });
}

// The first occupant that is neither an army nor an alliance home decides. Another player's base
// moves the mark by 10; the army owner's own base, or any other kind of entity, suppresses it. If
// there is no such occupant, an object on the hex moves the mark by 10, and an empty hex leaves it
// at 0.
std::optional<float> SectorStrategyOverlay::GetArmyOffset(const WorldShared::ContinentContext& context,
                                                          const WorldShared::EntityData& army) {
  constexpr float kSideOffset = 10;
  const HexPos hex = army.pos.next;
  for (const auto& other : context.continent().GetEntitiesAt(hex)) {
    if (other->type == EntityType::Army || other->type == EntityType::AllianceHome) continue;
    // The empty braces give std::nullopt, which means no mark, unlike an offset of 0, which means
    // an unmoved one.
    if (other->type != EntityType::Base || other->uid == army.uid) return {};
    return kSideOffset;
  }
  return context.continent().GetObjectAt(hex) ? kSideOffset : 0;
}

ElementPtr SectorStrategyOverlay::CreatePipOverlay(const EntityPtr& entity) const {
  const StrategyPipInfo* info = GetStrategyPipInfo(*entity);
  const bool isArmy = entity->type == EntityType::Army;
  // Other entities get 0 rather than std::nullopt, so the check below drops them only for lack of
  // a row.
  const std::optional<float> offset = isArmy ? GetArmyOffset(**continentContext, *entity) : 0;
  if (!info || !offset) return nullptr;
  return StrategyPipOverlay::CreateElement(entity->eid, {.entityData = entity, .pipInfo = *info, .offset = *offset});
}

ElementPtr SectorStrategyOverlay::CreatePipOverlay(const std::shared_ptr<WorldShared::ObjectData>& object) const {
  const StrategyPipInfo* info = GetStrategyPipInfo(*object);
  if (!info) return nullptr;
  // Attackable objects are sorted before the rally flag is looked at, so the flag has no effect on
  // their layer. The other branches read info, which is why it is checked for null first.
  const StrategyLayer layer = object->type == ObjectType::Attackable ? StrategyLayer::NPCs
                              : info->rally                          ? StrategyLayer::HarvestableRally
                                                                     : StrategyLayer::Harvestables;
  if (!props->layers.IsShown(layer)) return nullptr;
  return StrategyPipOverlay::CreateElement(object->oid, {.objectData = object, .pipInfo = *info});
}
