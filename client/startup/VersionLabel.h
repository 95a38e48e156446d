#pragma once

#include "engine/scene/Component.h"

namespace WylApp {

// Shows the version of the game in its object's label.
class VersionLabel : public engine::Component {
 protected:
  void OnStart() override;
};

}  // namespace WylApp
