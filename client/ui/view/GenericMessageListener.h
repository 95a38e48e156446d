#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

namespace ReactiveViewLayer {

// Hears what is said to its object, or to one above it, by whoever does not know who listens. "PanelDepthChanged" tells
// that a panel above is drawn elsewhere in the order, "UIScrollViewReady" that the scroll view above is complete.
class GenericMessageListener : public engine::Component {
 public:
  Hux::Action<const std::string&> onMessage;

  static GenericMessageListener& Get(engine::SceneObject& object);  // it gets one when it has none
  static void SendMessage(engine::SceneObject& object, const std::string& message);
  void HandleMessage(const std::string& message);
};

}  // namespace ReactiveViewLayer
