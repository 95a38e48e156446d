#pragma once

#include "engine/scene/Component.h"

// Gives the mesh beside it the picture of where buildings can stand.
class GridStencilSetter : public engine::Component {
 protected:
  void OnStart() override;
};
