#pragma once

#include "engine/scene/Component.h"

// Dissolves its object.
class FadeMaterialComponent : public engine::Component {
 public:
  void StartFade(float duration, float delay);  // seconds
  void Enable();
  void Disable();
  void Reset();  // and ends itself
};
