#pragma once

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// Rings on the ground that show how far something reaches, and how soon.
class ReticleController : public engine::Component {
 public:
  float m_duration = 0;  // seconds from the first radius to the last

  // `parent`: the rings lie flat though it is turned.
  void CreateReticles(float radius, float startRadius, const engine::SceneObject* parent);
  void SetColor(const engine::Color& color);

  static void describe(auto& type) { type.field("m_duration", &ReticleController::m_duration); }
};
