#pragma once

#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/window/focus/ControllerInputHandler.h"
#include "client/ui/window/focus/UIGraph.h"

namespace toolkit {
class CenterOnChild;
}

namespace Hux {

// Moves the focus between the controls below its object when the player presses a direction on a controller. A nested
// graph counts as a single control. Windows have a graph on their root, which finds its controls when the window opens.
// Call AutoGenerateLinks after adding, removing or moving controls.
class UIControlGraph : public UIGraph, public ControllerInputHandler {
 public:
  bool allowOffscreenControls = false;
  bool allowInactiveControls = false;
  engine::Ref<ControllerInputHandler> defaultInputHandler;  // control to focus first; null: the first enabled one
  Action<bool> OnFocus;                                     // called when the graph gets or loses the focus

  void SetActiveControl(ControllerInputHandler* handler);  // gives it the focus, if it is one of the graph's controls
  ControllerInputHandler* GetActiveControl() const { return activeChild_.Get(); }
  GraphItem* GetActiveGraphItem() const;
  void AssignDefaultItem();
  engine::Vector2 GetBoundsCenterPoint() const;  // center of all controls, from (0, 0) to (1, 1) on the screen

  void SetFocus(bool isFocused) override;
  bool HandleInput(FocusManager::UIInput input) override;  // false at the edge of the graph
  bool IsEnabled() const override { return Component::IsEnabled(); }
  void SetEnabled(bool isEnabled) override { Component::SetEnabled(isEnabled); }  // the controls stay as they are
  engine::SceneObject* sceneObject() const override { return &Owner(); }

  engine::Json Serialize() const override;
  void Deserialize(const engine::Json& data) override;

  static void describe(auto& type) {
    Fields<&UIControlGraph::allowOffscreenControls, &UIControlGraph::allowInactiveControls,
           &UIControlGraph::defaultInputHandler>(type);
  }

 protected:
  std::vector<GraphItem> GetGraphItems() override;

 private:
  void SetActiveChild(ControllerInputHandler* child);
  bool Follow(Link link);

  engine::Ref<ControllerInputHandler> activeChild_;
};

}  // namespace Hux
