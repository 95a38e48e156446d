#pragma once

#include "engine/scene/Component.h"

namespace WylApp {

// Has the label of its object say which version of the game this is.
class VersionLabel : public engine::Component {
 protected:
  void OnStart() override;
};

}  // namespace WylApp
