/*
 * Builds the name label that floats over a base and follows it. CreateElement fixes the height
 * offset once, but the position is a callback that is worked out anew on each call.
 */
#include "client/region/on-map/BaseOverlay.h"

#include "client/world/map/objects/WorldMapConfig.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/PathUtils.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr BaseOverlay::CreateElement(const std::shared_ptr<ClientContinentContext>& context,
                                      const std::shared_ptr<WorldShared::EntityData>& base) {
  const WorldMapConfig* config = WorldMapConfig::Instance();
  // Without a config the label sits directly at the base's position.
  const engine::Vector3 offset(0, config ? config->GetBaseOverlayOffset(*context, *base) : 0, 0);
  BaseOverlayProperties props;
  // The weak pointer keeps a label from prolonging the life of the continent; once that is gone,
  // only the offset is returned.
  props.getWorldPos = [weak = std::weak_ptr(context), base, offset] {
    const auto continent = weak.lock();
    return continent ? PathUtils::CalcCurrentWorldPosition(*continent, *base) + offset : offset;
  };
  props.data = base;
  return Element<BaseOverlay>(base->eid, std::move(props));
}

ElementPtr BaseOverlay::Render() {
  auto root = GetComponentRoot();
  const auto panel =
      root->Add(Group("VisibilityRoot"))
          ->Add(Prefab("NameOverlay", "UI/SharedComponents/Widgets/ui_baseNameOverlay_01_pre", {}, Flags::PooledUI));
  WorldViewUtils::SetupNameAndIcon(*panel, *props->data);
  panel->Add(Bind("Pick", GOP().SetWidgetColor(WorldViewUtils::GetColorForEntity(*props->data))));
  return root;
}
