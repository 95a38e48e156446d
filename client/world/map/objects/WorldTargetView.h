#pragma once

#include <memory>
#include <string>

#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/ObjectStore.h"

namespace toolkit {
class Area;
}

struct WorldTargetProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;  // null: uses targetType and targetId
  WorldShared::MoveTargetType targetType{};
  std::string targetId;
  float scale = 1;
  bool isRendering = true;  // false: loads the model, but hides it
};

// Shows the model of something on the map as a small picture among widgets. For a marching army, it shows the target.
//
//   root->Add(WorldTargetView::Element("Target", army, 2, true));
class WorldTargetView : public ReactiveViewLayer::View<WorldTargetProperties> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using EntityPtr = std::shared_ptr<WorldShared::EntityData>;

  static ElementPtr Element(std::string id, WorldShared::MoveTargetType targetType, std::string targetId, float scale,
                            bool isRendering);
  static ElementPtr Element(std::string id, EntityPtr entity, float scale, bool isRendering);

  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  using ModelConfig = SidebarConfig::ModelConfig;

  // ---- Models, or null while there is nothing to show
  ElementPtr RenderTarget(WorldShared::MoveTargetType type, const std::string& id) const;
  ElementPtr RenderEntity(WorldShared::EntityData& entity) const;
  ElementPtr RenderSite(WorldShared::EntityData& entity) const;
  ElementPtr RenderTargetHarvestable(const std::string& id) const;
  ElementPtr RenderTargetNPC(const std::string& id) const;
  ElementPtr RenderEncampment(WorldShared::EntityFaction faction) const;
  ElementPtr RenderModel(const std::string& path, ModelConfig SidebarConfig::*defaultPose) const;

  void UpdateFromProps();
  void ShowRider();
  void ColorByOwner();
  void ShowAmongWidgets();
  void FadeWithWidgets();
  void OnGenericMessage(const std::string& message);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  // Unknown entities and objects are fetched, and shown once they arrive.
  ReactiveViewLayer::FromStore<EntityStore> entities{this};
  ReactiveViewLayer::FromStore<ObjectStore> objects{this};
  ReactiveViewLayer::Child<engine::SceneObject> stencilQuad{this, "StencilQuad"};
  engine::Ref<toolkit::Area> surroundingArea;  // the widget that contains the model; may be null
};
