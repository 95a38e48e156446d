/*
 * Builds the elements that mark entities and the camera's hex on the overview picture. Both kinds
 * take their place from OverviewTerrainView::ViewPosition, so they must be given the same width as
 * the picture they are added to.
 */
#include "client/world/map/strategy/OverviewPipOverlay.h"

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/ViewContext.h"
#include "client/world/map/strategy/OverviewTerrainView.h"
#include "client/world/map/strategy/StrategyPipOverlay.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

ElementPtr OverviewPipOverlay::Element(const Context& context, const WorldShared::EntityData& entity, float width) {
  const auto& infos = BalanceDataFacade::Instance().global_values().EntityOverviewPipInfos;
  // A row without a subtype fits any faction. Otherwise the subtype is compared with the local
  // player's faction, not with that of the entity's owner, so two players can see different marks
  // for the same entity.
  const auto* info = engine::FindIf(infos, [&](const GlobalValues::StrategyPipInfo& each) {
    return each.type == static_cast<int>(entity.type) &&
           (each.subtype.empty() || engine::EqualsIgnoringCase(each.subtype, LocalPlayerUtils::Faction()));
  });
  auto props = ViewContext::GOP().SetLocalPosition(OverviewTerrainView::ViewPosition(context, entity.pos.next, width));
  // Without a row, scale, sprite and tint stay unset, while the position above still applies.
  if (info) {
    props.SetLocalScale(engine::Vector3(info->scale))
        .SetSpriteName(info->sprite)
        .SetSpriteTint(StrategyPipOverlay::ColorOf(*info, &entity));
  }
  return ViewContext::Prefab(entity.eid, StrategyPipOverlay::kDefaultPip, std::move(props),
                             ViewContext::Flags::PooledUI);
}

ElementPtr OverviewPipOverlay::CameraElement(const Context& context, HexPos hex, float width) {
  return ViewContext::Prefab(
      "campos", "UI/SharedComponents/Widgets/ui_viewPosition_01_pre",
      ViewContext::GOP().SetLocalPosition(OverviewTerrainView::ViewPosition(context, hex, width)));
}
