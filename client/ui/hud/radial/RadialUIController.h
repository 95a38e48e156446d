#pragma once

#include <array>

#include "engine/anim/Curve.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// Rings that grow and fade around a place of the screen, again and again.
class RadialUIController : public engine::Component {
 public:
  bool UseMeshA = true, UseMeshB = true, UseMeshC = true;
  float StartDelay = 0;  // in seconds, as all times
  float ResetTime = 3;   // until they begin anew
  float LineWidth = 1;
  engine::Curve MeshARadius = engine::Curve::Linear(0, 0, 1, 1), MeshBRadius = MeshARadius, MeshCRadius = MeshARadius;
  engine::Held<engine::Material> Material;
  engine::Color Color{1};
  engine::Curve MeshAFade = engine::Curve::Linear(0, 1, 1, 0), MeshBFade = MeshAFade, MeshCFade = MeshAFade;

  void SetStartDelay(float delay) { StartDelay = m_startDelay = delay; }

  static void describe(auto& type) {
    type.field("UseMeshA", &RadialUIController::UseMeshA);
    type.field("UseMeshB", &RadialUIController::UseMeshB);
    type.field("UseMeshC", &RadialUIController::UseMeshC);
    type.field("StartDelay", &RadialUIController::StartDelay);
    type.field("ResetTime", &RadialUIController::ResetTime);
    type.field("LineWidth", &RadialUIController::LineWidth);
    type.field("MeshARadius", &RadialUIController::MeshARadius);
    type.field("MeshBRadius", &RadialUIController::MeshBRadius);
    type.field("MeshCRadius", &RadialUIController::MeshCRadius);
    type.field("Material", &RadialUIController::Material).main();
    type.field("Color", &RadialUIController::Color);
    type.field("MeshAFade", &RadialUIController::MeshAFade);
    type.field("MeshBFade", &RadialUIController::MeshBFade);
    type.field("MeshCFade", &RadialUIController::MeshCFade);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  bool Advance(float seconds);  // false while they wait
  void DrawRing(engine::Mesh& mesh, float radius, float width, float brightness);

  std::array<engine::Held<engine::Mesh>, 3> meshes_;
  float m_timer = 0, m_startDelay = 0;
};
