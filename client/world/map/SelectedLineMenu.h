#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/render/Camera.h"

struct SelectedLineProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<ClientContinentContext> context;
  HexPos position;       // where the line was touched
  std::string entityId;  // who marches along it
};

// Two arrows on the line of a march, which lead the camera to its end and back to its beginning; to the army first, if it
// is on that side. They stay at their place of the screen while the line moves below them. The tree needs "worldCamera"
// and "uiCamera".
class SelectedLineMenu : public ReactiveViewLayer::View<SelectedLineProperties> {
 public:
  explicit SelectedLineMenu(const Properties& properties);
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using CameraRef = engine::Ref<engine::Camera>;

  void Follow();
  void LookTowards(HexPos hex);

  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  HexPos m_prev, m_next;
  engine::Vector3 m_screenPos{0}, m_linePos{0};  // on the screen, and the point of the line that is there
  bool m_following = false;
};
