/*
 * Walks through the entities of one sector and adds at most one overlay for each, chosen by the
 * entity's type. Bases, sacred sites and control points lose theirs while selected, whereas
 * alliance homes keep their name.
 */
#include "client/world/map/SectorOverlay.h"

#include <algorithm>

#include "client/region/on-map/BaseOverlay.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/world/map/NameOverlay.h"
#include "client/world/sacred-sites/SiteOverlays.h"

ReactiveViewLayer::ElementPtr SectorOverlay::Render() {
  auto root = GetComponentRoot();
  const auto& context = *continentContext;
  for (const auto& [eid, entity] : props->sectorData->entities) {
    // A base also goes without a name while one of the player's entities is at its hex, as
    // HasLocalEntityAt finds.
    if (WorldShared::CombatUtils::IsPlayerBase(*entity) && !context->IsLocalEntity(*entity) && eid != props->selected &&
        !HasLocalEntityAt(entity->pos.next)) {
      root->Add(BaseOverlay::CreateElement(context, entity));
    } else if (entity->type == WorldShared::EntityType::SacredSite && eid != props->selected) {
      root->Add(Element<SacredSiteOverlay>(eid, {.entity = entity}));
    } else if (entity->type == WorldShared::EntityType::ControlPoint && eid != props->selected) {
      root->Add(Element<ControlPointOverlay>(eid, {.data = entity}));
    } else if (entity->type == WorldShared::EntityType::AllianceHome && entity->aid != 0) {
      // A home whose `aid` is 0 gets no name.
      root->Add(NameOverlay::CreateElement(*entity));
    }
  }
  return root;
}

bool SectorOverlay::HasLocalEntityAt(HexPos hex) const {
  return std::ranges::any_of((*continentContext)->LocalEntities(),
                             [hex](const auto& entity) { return WorldShared::MovementUtils::IsAtPos(*entity, hex); });
}
