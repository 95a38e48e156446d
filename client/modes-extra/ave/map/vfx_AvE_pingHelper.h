#pragma once

#include "engine/anim/Curve.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// Draws a ring on the ground that expands from its object, once every time the component is enabled.
class vfx_AvE_pingHelper : public engine::Component {
 public:
  using Color = engine::Color;

  float Radius = 1;  // distance by which the ring expands
  float Width = 1;   // width of the ring, which starts as a disc of this radius
  int NumSubdivisions = 16;
  Color StartColor{1}, EndColor{1};
  engine::Held<engine::Material> Material;
  float Duration = 1;            // in seconds
  engine::Curve AnimationCurve;  // expansion, by the elapsed fraction of the duration
  engine::Curve ColorCurve;      // color change, by the elapsed fraction of the duration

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
