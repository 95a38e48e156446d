#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

namespace ReactiveViewLayer {

// Receives messages that are broadcast to its object or to an object above. "PanelDepthChanged" means that a panel
// above has changed its depth, "UIScrollViewReady" that the scroll view above is complete.
class GenericMessageListener : public engine::Component {
 public:
  Hux::Action<const std::string&> onMessage;

  static GenericMessageListener& Get(engine::SceneObject& object);  // adds one if there is none
  static void SendMessage(engine::SceneObject& object, const std::string& message);
  void HandleMessage(const std::string& message);
};

}  // namespace ReactiveViewLayer
