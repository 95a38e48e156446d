/*
 * Builds the models of one sector in three groups: entities, objects and landmarks. The camera
 * mode decides how much appears: outside the Local mode bases are dropped and objects have to pass
 * IsVisibleFromAfar, while landmarks depend on the terrain manager instead. ShouldComponentUpdate
 * keeps the costly walk over all hexes from running without a relevant change; the debug flag in
 * SectorStore overrides it until ComponentDidUpdate resets it.
 */
#include "client/world/map/SectorView.h"

#include <algorithm>

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/HexType.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceHomeComponent.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/SectorStore.h"
#include "client/world/map/objects/BaseViewComponent.h"
#include "client/world/map/objects/ObjectViewComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/render/TerrainChunkManager.h"
#include "client/world/sacred-sites/ControlPointEntityView.h"
#include "client/world/sacred-sites/SacredSiteEntityView.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using WorldShared::EntityType;

ElementPtr SectorView::Render() {
  auto root = GetComponentRoot();
  AddEntities(*root->Add(Group("Entities")));
  const ElementPtr objects = root->Add(Group("Objects"));
  const ElementPtr toppers = root->Add(Group("Toppers"));
  AddObjects(*objects);
  const auto* terrain = TerrainChunkManager::GetInstance();
  // The group stays empty while the terrain manager is absent or disabled.
  if (terrain && terrain->IsEnabled()) AddToppers(*toppers);
  return root;
}

void SectorView::AddEntities(ViewElement& group) const {
  for (const auto& [eid, entity] : props->sectorData->entities) {
    if (!WorldViewUtils::IsVisible(**continentContext, *entity)) continue;
    if (entity->type == EntityType::AllianceHome) group.Add(Element<AllianceHomeComponent>(eid, {.entity = entity}));
    if (entity->type == EntityType::SacredSite) group.Add(Element<SacredSiteEntityView>(eid, {.entity = entity}));
    if (entity->type == EntityType::ControlPoint) group.Add(Element<ControlPointEntityView>(eid, {.entity = entity}));
    // The three types above are drawn in each camera mode. Only bases in the Local mode get past
    // this line.
    if (entity->type != EntityType::Base || props->cameraMode != WorldCameraMode::Local) continue;
    if (!WorldViewUtils::IsEntityTypeVisible(EntityType::Base)) continue;
    if (props->isHomeHidden && entity->uid == LocalPlayerUtils::uid()) continue;
    group.Add(Element<BaseViewComponent>(eid, {.data = entity}));
  }
}

// Matches parts of `configId`, and only until the tutorial island is complete. From then on the
// result is false for each object, so the other camera modes show none.
bool SectorView::IsVisibleFromAfar(const ClientContinentContext* context, const WorldShared::ObjectData& object) {
  return !NUEUtils::IsNUEIslandComplete(context) &&
         (engine::ContainsText(object.configId, "sacredSite") || engine::ContainsText(object.configId, "controlPoint"));
}

void SectorView::AddObjects(ViewElement& group) const {
  const bool isNear = props->cameraMode == WorldCameraMode::Local;
  const auto& hiddenCommanders = props->hiddenCommanders;
  for (const auto& [oid, object] : props->sectorData->objects) {
    // The list of hidden commanders counts only in the Local mode.
    const bool isShown = isNear ? !engine::Contains(hiddenCommanders, object->configId)
                                : IsVisibleFromAfar(continentContext->get(), *object);
    if (!isShown) continue;
    group.Add(Element<ObjectViewComponent>(oid, {.data = object, .tier = object->tier}));
  }
}

// Adds landmarks that are not part of the terrain.
void SectorView::AddToppers(ViewElement& group) const {
  const auto& continent = (*continentContext)->continent();
  const auto& toppers = WorldRulesFacade::Instance().worldRulesIndexer->topperLookup;
  const HexPos firstHex = WorldShared::ContinentUtils::SectorToHex(**continentContext, props->sectorData->pos);
  // Sectors at the edge may reach past the continent, so the end is cut off there. With a first q
  // of 20, a sector width of 10 and a continent width of 25, q runs from 20 to 24.
  const HexPos end{std::min(firstHex.q + continent.SectorWidth(), continent.Width()),
                   std::min(firstHex.r + continent.SectorHeight(), continent.Height())};
  for (HexPos hex = firstHex; hex.q < end.q; ++hex.q) {
    // `hex` holds both counters, so r has to start again for each column.
    for (hex.r = firstHex.r; hex.r < end.r; ++hex.r) {
      const std::int32_t type = continent.GetHexTypeMap().GetAt(hex.q, hex.r);
      const bool isPointOfInterest = type >= static_cast<std::int32_t>(WorldShared::eHexType::POI_Min) &&
                                     type <= static_cast<std::int32_t>(WorldShared::eHexType::POI_Max);
      // A negative type would become a huge index here, which the size test on the next line turns
      // down, as it does for types without an entry.
      const auto index = static_cast<std::size_t>(type);
      const WorldTopperConfig* topper = isPointOfInterest && index < toppers.size() ? toppers[index] : nullptr;
      // The test for an empty list has to come before `front()` below.
      if (!topper || topper->isStatic || topper->prefabs.empty()) continue;
      group.Add(Prefab(hex.ToString(), topper->prefabs.front(), GOP().SetGlobalPosition(HexGrid::HexToWorld(hex))));
    }
  }
}

bool SectorView::ShouldComponentUpdate(const SectorViewProperties& newProps, const State&) {
  // `sectorData` is compared as a pointer, so changes inside the same record go unnoticed, while
  // `hiddenCommanders` is compared by content.
  return newProps.sectorData != props->sectorData || newProps.cameraMode != props->cameraMode ||
         newProps.isHomeHidden != props->isHomeHidden || newProps.hiddenCommanders != props->hiddenCommanders ||
         newProps.allianceId != props->allianceId || SectorStore::Instance().ForceDebugRefresh;
}

void SectorView::ComponentDidUpdate() { SectorStore::Instance().ForceDebugRefresh = false; }
