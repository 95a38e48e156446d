#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

// A mark on the ground with an adjustable radius.
class DecalController : public engine::Component {
 public:
  virtual float GetRadius() const = 0;
  virtual void SetRadius(float radius) = 0;
};

// A ring around its object.
class RadialDecalController : public DecalController {
 public:
  float Radius = 10;  // to the outer edge
  float LineWidth = 0.5f;
  engine::Held<engine::Material> Material;
  engine::Color Color;

  float GetRadius() const override { return Radius; }
  void SetRadius(float radius) override;

  static void describe(auto& type) {
    Fields<&RadialDecalController::Radius, &RadialDecalController::LineWidth, &RadialDecalController::Material,
           &RadialDecalController::Color>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  engine::Held<engine::Mesh> m_radialMesh;
  bool m_isDirty = true;
};
