#pragma once

#include <string>
#include <vector>

#include "client/ui/window/WindowInfo.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Component.h"
#include "toolkit/core/Panel.h"

namespace Hux {

struct WindowInputBlockerConfig {
  std::string TemplatePath = "UI/Framework/WindowInputBlocker";
};

// An invisible sheet over the whole screen that catches touches to everything behind it. It is directly behind the
// highest layer with a blocking window; while a window opens or closes, it is in front of nearly all layers.
class WindowInputBlocker : public engine::Component {
 public:
  static inline WindowInputBlockerConfig Config;

  // Creates a blocker below the camera's object and passes it to the callback: immediately, or after loading its
  // template if the window manager initializes asynchronously.
  static void CreateInputBlocker(const engine::Ref<engine::SceneObject>& uiCamera,
                                 const Action<WindowInputBlocker*>& created);

  int depthPerLayer = 20;
  int numLayers = 1;  // index of the highest layer that it can block

  void BlockWindow(const WindowInfoPtr& windowInfo, bool blockingEnabled);  // blocks touches while the window is busy
  bool IsBusy() const { return !blockingWindows.empty(); }                  // whether any window is busy
  void ClearAll();
  void SetBaseDepth(int depth);  // sets the depth for when no window is busy
  int CurrentDepth() const { return currentDepth; }
  const WindowLayer* GetBlockedLayer() const;  // lowest layer that still receives touches
  bool IsBlockingLayer(const WindowLayer* layer) const;

  bool IsDisplayingWidgets() const { return isDisplayingWidgets; }  // whether the blocked area is tinted, for debugging
  void DisplayWidgets(bool display);

  static void describe(auto& type) { Fields<&WindowInputBlocker::depthPerLayer>(type); }

 protected:
  void OnCreate() override;

 private:
  int CalculateBlockingWindowDepth() const { return blockingWindows.empty() ? 0 : numLayers * depthPerLayer; }
  void UpdateDepth();

  int baseDepth = 0;
  int currentDepth = 0;
  std::vector<WindowInfoPtr> blockingWindows;
  std::vector<engine::Ref<toolkit::Panel>> panels;
  engine::Ref<engine::BoxCollider> blockingCollider;
  engine::Ref<engine::SceneObject> tint;  // null if the template has none
  bool isDisplayingWidgets = false;
};

}  // namespace Hux
