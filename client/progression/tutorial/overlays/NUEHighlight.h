#pragma once

#include "client/ui/view/ViewComponent.h"

struct NUEHighlightProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nueStepId;
  std::string gameObjectName;
};

// A frame that shines around a part of a screen, where that is now.
class NUEHighlight : public ReactiveViewLayer::View<NUEHighlightProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { Frame(); }
  void ComponentDidUpdate() override { Frame(); }

 private:
  void Frame();

  ReactiveViewLayer::Child<engine::SceneObject> highlight{this, "Highlight"};
};
