#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowInfo.h"

enum class AvEResultsMode { EndedPrompt, History };  // one that has just ended, or all

struct AvEResultsModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveId;
  AvEResultsMode mode = AvEResultsMode::EndedPrompt;
};

// What runs have brought.
class AvEResultsModalView : public ReactiveViewLayer::View<AvEResultsModalProperties> {
 public:
  using Mode = AvEResultsMode;

  static Hux::WindowInfoPtr Open(Mode mode, const std::string& aveId);  // which tells when it was closed

  ReactiveViewLayer::ElementPtr Render() override;
};
