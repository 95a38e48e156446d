#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct NUEHighlightProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nueStepId;
  std::string gameObjectName;
};

// A glowing frame around a part of a screen, at its current position.
class NUEHighlight : public ReactiveViewLayer::View<NUEHighlightProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { FrameTarget(); }
  void ComponentDidUpdate() override { FrameTarget(); }

 private:
  void FrameTarget();

  ReactiveViewLayer::Child<engine::SceneObject> highlight{this, "Highlight"};
};
