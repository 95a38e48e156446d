/*
 * Declares the view that draws one march line, restyled from its properties after mounting and
 * after each update. The entity supplies the path, intent and owner, while the continent context
 * is consulted for who stands at the destination.
 */
#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/objects/WorldMapConfig.h"
#include "client/world/map/vfx_world_commanderLine.h"

struct PathPreviewProperties : ReactiveViewLayer::GameObjectProperties {
  // Must be set: the path, intent and owner are read from it without a null check.
  std::shared_ptr<WorldShared::EntityData> entity;
};

// The line of a march. Its color and texture show whose army it is, and what it intends.
class DynamicPathPreview : public ReactiveViewLayer::View<PathPreviewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();
  WorldMapConfig::LineType GetLineType() const;
  WorldMapConfig::LineOwner GetLineOwner() const;
  bool IsIncomingOnLocalPlayer() const;
  bool IsIncomingOnAlliedPlayer() const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  // The name has to match the one Render gives the prefab, since the line is looked up by it.
  ReactiveViewLayer::Child<vfx_world_commanderLine> marchLine{this, "PathPreview"};
};
