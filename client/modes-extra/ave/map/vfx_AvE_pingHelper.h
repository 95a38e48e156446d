#pragma once

#include "engine/anim/Curve.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// Draws a ring on the ground that grows from its object, once each time that it is switched on.
class vfx_AvE_pingHelper : public engine::Component {
 public:
  using Color = engine::Color;

  float Radius = 1;  // by which it grows
  float Width = 1;   // of the band; at first the ring is a disc of that radius
  int NumSubdivisions = 16;
  Color StartColor{1}, EndColor{1};
  engine::Held<engine::Material> Material;
  float Duration = 1;                        // in seconds
  engine::Curve AnimationCurve, ColorCurve;  // how far it has grown, and changed its color, by the share of that

  static void describe(auto& type) {
    Fields<&vfx_AvE_pingHelper::Radius, &vfx_AvE_pingHelper::Width, &vfx_AvE_pingHelper::NumSubdivisions,
           &vfx_AvE_pingHelper::StartColor, &vfx_AvE_pingHelper::EndColor, &vfx_AvE_pingHelper::Material,
           &vfx_AvE_pingHelper::Duration, &vfx_AvE_pingHelper::AnimationCurve, &vfx_AvE_pingHelper::ColorCurve>(type);
  }

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnUpdate() override;

  engine::Ref<engine::Mesh> m_mesh;
  float m_time = 0;
  bool m_update = true;
};
