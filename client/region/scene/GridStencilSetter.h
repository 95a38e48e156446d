#pragma once

#include "engine/scene/Component.h"

// Gives the mesh on this object the texture that shows where buildings can be placed.
class GridStencilSetter : public engine::Component {
 protected:
  void OnStart() override;
};
