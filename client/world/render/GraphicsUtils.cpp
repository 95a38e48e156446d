/*
 * Builds flat hexagon and ring meshes in the xz plane, blurs render targets and collects scene
 * objects by name. CreateRadialMesh checks the sizes and lets UpdateRadialMesh fill the new mesh,
 * so both give the same ring. UpdateRadialMesh works in static buffers that all its calls share,
 * so calls must not overlap on different threads.
 */
#include "client/world/render/GraphicsUtils.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/render/Blit.h"
#include "engine/scene/SceneObject.h"

using engine::Color;
using engine::Mesh;
using engine::Vector2;
using engine::Vector3;

namespace Rendering {

Mesh* GraphicsUtils::CreateHexMesh(float radius, const Color& color) {
  std::array<Vector3, 6> vertices;
  std::array<Vector2, 6> uv;
  std::array<Color, 6> colors;
  for (std::size_t i = 0; i < vertices.size(); ++i) {
    const float angle = std::numbers::pi_v<float> / 3 * static_cast<float>(i);
    const Vector2 direction(std::cos(angle), std::sin(angle));
    vertices[i] = Vector3(direction.x, 0, direction.y) * radius;
    uv[i] = direction + 0.5f;
    colors[i] = color;
  }
  auto* mesh = engine::MakeAsset<Mesh>();
  mesh->SetVertices(vertices);
  mesh->SetUv(uv);
  mesh->SetColors(colors);
  // Four triangles fan out from corner 0, so no vertex is needed in the middle. The corners are
  // listed against their order of creation, which makes the faces point up.
  mesh->SetTriangles(std::initializer_list<std::uint32_t>{0, 2, 1, 0, 3, 2, 0, 4, 3, 0, 5, 4});
  return mesh;
}

static bool IsRing(float radius, float width, int subdivisions) {
  // A radius equal to the width is allowed: the inner edge then shrinks to the center and the ring
  // becomes a disc. NaN fails these comparisons and is rejected.
  if (subdivisions >= 3 && width > 0 && radius >= width) return true;
  const char* requirement = subdivisions < 3 ? ">= 3 SubDivisions" : !(width > 0) ? ">=0 Width" : "Radius > Width";
  engine::log::Error("Rendering.GraphicsUtils.CreateRadiusMesh requires {}!", requirement);
  return false;
}

Mesh* GraphicsUtils::CreateRadialMesh(float radius, float width, int subdivisions, const Color& colorInside,
                                      const Color& colorOutside) {
  if (!IsRing(radius, width, subdivisions)) return nullptr;
  auto* mesh = engine::MakeAsset<Mesh>();
  // The sizes have just been checked, so the second check is skipped.
  UpdateRadialMesh(*mesh, radius, width, subdivisions, colorInside, colorOutside, /*suppressWarnings=*/true);
  return mesh;
}

void GraphicsUtils::UpdateRadialMesh(Mesh& mesh, float radius, float width, int subdivisions, const Color& colorInside,
                                     const Color& colorOutside, bool suppressWarnings) {
  if (!suppressWarnings && !IsRing(radius, width, subdivisions)) return;
  static std::vector<Vector3> vertices;  // static, so that their memory is reused in the next frame
  static std::vector<Vector2> uv;
  static std::vector<Color> colors;
  static std::vector<std::uint32_t> indices;
  vertices.clear();
  uv.clear();
  colors.clear();
  indices.clear();
  for (int i = 0; i <= subdivisions; ++i) {  // the last pair of vertices closes the ring, and ends its texture
    const float fraction = static_cast<float>(i) / static_cast<float>(subdivisions);
    const float angle = 2 * std::numbers::pi_v<float> * fraction;
    const Vector3 direction(std::cos(angle), 0, std::sin(angle));
    vertices.insert(vertices.end(), {direction * radius, direction * (radius - width)});
    // The first coordinate runs from 0 at the inner edge to 1 at the outer. The second reaches 2
    // after a full turn, so a repeating texture goes round twice.
    uv.insert(uv.end(), {{1, 2 * fraction}, {0, 2 * fraction}});
    colors.insert(colors.end(), {colorOutside, colorInside});
    const auto at = 2 * static_cast<std::uint32_t>(i);
    // Outer vertices have even indices and inner ones odd. Each step joins its pair to the next
    // with two triangles, and the last pair starts none: 3 subdivisions give 8 vertices and 18
    // indices.
    if (i < subdivisions) indices.insert(indices.end(), {at, at + 1, at + 2, at + 1, at + 3, at + 2});
  }
  mesh.SetVertices(vertices);
  mesh.SetUv(uv);
  mesh.SetColors(colors);
  mesh.SetTriangles(indices);
}

void GraphicsUtils::Blur(engine::Texture& source, engine::RenderTexture& target) {
  static engine::Held<engine::Material> blur;
  // The material is made on first use and then kept for later calls.
  if (!blur) blur = engine::MakeAsset<engine::Material>(engine::Shader::Find("Quillwave/QuillwaveScreenBlur"));
  blur->SetFloat("_Width", static_cast<float>(target.Width()));
  blur->SetFloat("_Height", static_cast<float>(target.Height()));
  // The first pass writes here and not to the target, which is what lets BlurRenderTarget pass one
  // texture as both source and target.
  engine::RenderTexture* blurredHorizontally = engine::RenderTexture::GetTemporary(target.Width(), target.Height());
  // Clamping keeps samples beyond the border from bringing in colors of the opposite edge in the
  // second pass.
  blurredHorizontally->SetWrap(engine::Texture::Wrap::Clamp);
  engine::render::Blit(&source, blurredHorizontally, blur.Get(), 0);
  engine::render::Blit(blurredHorizontally, &target, blur.Get(), 1);
  // The second pass reads this texture, so it can be given back only now.
  engine::RenderTexture::ReleaseTemporary(blurredHorizontally);
}

void GraphicsUtils::BlurRenderTarget(engine::RenderTexture& target) { Blur(target, target); }

void GraphicsUtils::GetTransformByName(engine::SceneObject& base, std::vector<engine::SceneObject*>& found,
                                       std::string_view name) {
  // Returning here is what keeps the search out of a match's children. Results are appended depth
  // first, and what `found` already held stays.
  if (engine::ContainsText(base.Name(), name)) return found.push_back(&base);
  for (const auto& child : base.Children()) GetTransformByName(*child, found, name);
}

}  // namespace Rendering
