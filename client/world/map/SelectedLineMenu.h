#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/render/Camera.h"

struct SelectedLineProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<ClientContinentContext> context;
  HexPos position;       // where the line was touched
  std::string entityId;  // the army that marches along it
};

// Two arrows on the line of a march, which move the camera to its start or end. If the army is in that direction, the
// first tap leads to the army. The arrows keep their position on the screen while the line moves below them. Requires
// "worldCamera" and "uiCamera" in the view context.
class SelectedLineMenu : public ReactiveViewLayer::View<SelectedLineProperties> {
 public:
  explicit SelectedLineMenu(const Properties& properties);
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using CameraRef = engine::Ref<engine::Camera>;

  void UpdatePosition();
  void MoveCameraTowards(HexPos hex);

  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  HexPos m_prev, m_next;
  // Initial screen position, and the point on the line that is nearest to it.
  engine::Vector3 m_screenPos{0}, m_linePos{0};
  bool m_following = false;
};
