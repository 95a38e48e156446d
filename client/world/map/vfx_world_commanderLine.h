#pragma once

#include <array>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// The line of a march: a flat strip that fades at both ends.
class vfx_world_commanderLine : public engine::Component {
 public:
  engine::Vector3 StartPosition{0}, EndPosition{0};
  float Width = 1;
  float EndBuffer = 1;  // length of the faded ends
  engine::Held<engine::Material> Material;

  // Lines that look the same share a material.
  void SetTextureAndColor(engine::Texture* texture, const engine::Color& color);

  static void describe(auto& type) {
    Fields<&vfx_world_commanderLine::Width, &vfx_world_commanderLine::EndBuffer>(type);
    type.field("Material", &vfx_world_commanderLine::Material).main();
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void BuildStrip(float length);

  engine::Held<engine::Material> instancedMaterial;
  engine::Held<engine::Mesh> mesh;
  std::array<float, 3> builtSize{-1, 0, 0};  // the strip's length, Width and EndBuffer
};
