/*
 * Declares the label over a base, whose properties add the shared entity data to what a pinned
 * view needs for its position.
 */
#pragma once

#include <memory>

#include "client/rules/world/EntityData.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/PinnedView.h"

struct BaseOverlayProperties : PinnedProperties {
  std::shared_ptr<WorldShared::EntityData> data;
};

// The name of a base's owner, over the base.
class BaseOverlay : public PinnedView<BaseOverlayProperties> {
 public:
  // The same name that Render gives to its prefab element.
  BaseOverlay() : PinnedView("NameOverlay") {}

  static ReactiveViewLayer::ElementPtr CreateElement(const std::shared_ptr<ClientContinentContext>& context,
                                                     const std::shared_ptr<WorldShared::EntityData>& base);
  ReactiveViewLayer::ElementPtr Render() override;
};
