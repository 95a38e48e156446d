/*
 * Draws a textured strip from StartPosition to EndPosition in each frame. The mesh is rebuilt only
 * when the length, Width or EndBuffer changes; moving or turning the line changes just the
 * transform. Nothing is drawn until SetTextureAndColor has run with Material set, which takes a
 * material from a list that all lines share.
 */
#include "client/world/map/vfx_world_commanderLine.h"

#include <array>
#include <vector>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/render/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using engine::Vector3;

namespace {

struct ColorTexturePair {
  engine::Color color;
  engine::Ref<engine::Texture> texture;
  engine::Held<engine::Material> material;
};

engine::Material* FindOrCreateLineMaterial(const engine::Material& base, engine::Texture* texture,
                                           const engine::Color& color) {
  static engine::NeverDestroyed<std::vector<ColorTexturePair>> materials;
  const ColorTexturePair* found = engine::FindIf(*materials, [&](const ColorTexturePair& each) {
    // An entry whose material is gone doesn't match, so a new material is made for that look.
    return each.material && each.texture == texture && each.color == color;
  });
  if (found) return found->material.Get();
  auto* material = engine::MakeAsset<engine::Material>(base);
  material->SetColor("_ColorTint", color);
  material->SetTexture("_MainTex", texture);
  materials->push_back({color, texture, material});
  return material;
}

}  // namespace

void vfx_world_commanderLine::SetTextureAndColor(engine::Texture* texture, const engine::Color& color) {
  if (Material) instancedMaterial = FindOrCreateLineMaterial(*Material, texture, color);
}

void vfx_world_commanderLine::OnStart() {
  mesh = engine::MakeAsset<engine::Mesh>();
  mesh->MarkDynamic();
}

// The mesh belongs to this line alone. The material isn't destroyed here, because other lines may
// be using it.
void vfx_world_commanderLine::OnDestroy() { engine::Destroy(mesh); }

void vfx_world_commanderLine::OnUpdate() {
  static const int world = engine::layers::Find("World");
  const Vector3 line = EndPosition - StartPosition;
  // A line without length has no direction from which a rotation could be derived.
  if (!instancedMaterial || line == Vector3(0)) return;
  const float length = glm::length(line);
  // The length in builtSize starts at -1, which no line has, so the first draw builds the strip.
  if (builtSize != std::array{length, Width, EndBuffer}) BuildStrip(length);
  // The strip extends along the x axis.
  const engine::Quaternion rotation = engine::LookRotation(line) * engine::AngleAxis(-90, {0, 1, 0});
  // The turn by -90 degrees brings the strip's x axis onto z, the axis that LookRotation points
  // along the line. The scale stays 1, because the length is already in the vertices; scaling
  // would stretch the texture and the faded ends.
  engine::render::Draw({.mesh = mesh,
                        .material = instancedMaterial,
                        .transform = engine::Compose(StartPosition, rotation, Vector3(1)),
                        .layer = world});
}

// The texture repeats once per unit of length.
void vfx_world_commanderLine::BuildStrip(float length) {
  builtSize = {length, Width, EndBuffer};
  // With a length of 10 and an EndBuffer of 1, the cross sections are at 0, 1, 9 and 10, with
  // alpha 0, 1, 1 and 0.
  const std::array<float, 4> along{0, EndBuffer, length - EndBuffer, length};
  std::vector<Vector3> vertices;
  std::vector<engine::Vector2> uv;
  std::vector<engine::Color> colors;
  std::vector<std::uint32_t> indices;
  for (std::uint32_t i = 0; i < along.size(); ++i) {
    const float alpha = i == 1 || i == 2 ? 1.f : 0.f;
    for (const float side : {1.f, 0.f}) {
      vertices.emplace_back(along[i], 0, (side - 0.5f) * Width);
      uv.emplace_back(along[i], side);
      colors.push_back({1, 1, 1, alpha});
    }
    const std::uint32_t at = 2 * i;
    // Joins this pair of vertices to the previous one by two triangles: for i = 1 these are 1, 0,
    // 2 and 1, 2, 3. The first pair has nothing to join.
    if (i > 0) indices.insert(indices.end(), {at - 1, at - 2, at, at - 1, at, at + 1});
  }
  mesh->Clear();
  mesh->SetVertices(vertices);
  mesh->SetUv(uv);
  mesh->SetColors(colors);
  mesh->SetTriangles(indices);
}

REGISTER_CLASS(vfx_world_commanderLine, engine::Component, "CommanderLine");
