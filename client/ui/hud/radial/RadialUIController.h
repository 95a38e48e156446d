/*
 * Holds the settings and the running state of an effect made of three rings, A, B and C, which
 * share one clock, color and material. The public fields are the settings; the private ones hold
 * the meshes and the clock, which starts afresh whenever the component is enabled.
 */
#pragma once

#include <array>

#include "engine/anim/Curve.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// Rings that repeatedly grow and fade around a position on the screen.
class RadialUIController : public engine::Component {
 public:
  bool UseMeshA = true, UseMeshB = true, UseMeshC = true;
  float StartDelay = 0;  // in seconds, like all times
  float ResetTime = 3;   // duration of a round
  // For rings B and C only. A ring whose radius is below this width is drawn as a full disc.
  float LineWidth = 1;
  engine::Curve MeshARadius = engine::Curve::Linear(0, 0, 1, 1);
  // Members are initialized in declaration order, so MeshARadius must stay above the two that
  // start from it.
  engine::Curve MeshBRadius = MeshARadius;
  engine::Curve MeshCRadius = MeshARadius;
  engine::Held<engine::Material> Material;
  engine::Color Color{1};
  engine::Curve MeshAFade = engine::Curve::Linear(0, 1, 1, 0);
  engine::Curve MeshBFade = MeshAFade;
  engine::Curve MeshCFade = MeshAFade;

  // Sets the remaining wait too, so the delay applies at once and not only after the next
  // OnEnable. The position in the round is kept.
  void SetStartDelay(float delay) { StartDelay = m_startDelay = delay; }

  static void describe(auto& type) {
    Fields<&RadialUIController::UseMeshA, &RadialUIController::UseMeshB, &RadialUIController::UseMeshC,
           &RadialUIController::StartDelay, &RadialUIController::ResetTime, &RadialUIController::LineWidth,
           &RadialUIController::MeshARadius, &RadialUIController::MeshBRadius, &RadialUIController::MeshCRadius>(type);
    type.field("Material", &RadialUIController::Material).main();
    Fields<&RadialUIController::Color, &RadialUIController::MeshAFade, &RadialUIController::MeshBFade,
           &RadialUIController::MeshCFade>(type);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  bool Advance(float seconds);  // false during the start delay
  void DrawRing(engine::Mesh& mesh, float radius, float width, float brightness);

  std::array<engine::Held<engine::Mesh>, 3> m_meshes;
  float m_timer = 0, m_startDelay = 0;
};
