/*
 * Draws or copies pictures between render targets. Blit and CopyWithDepth switch the active
 * target, work only if it can be bound, and then restore the previous one. DrawFullScreen sets
 * neither target nor viewport, so its caller must have done both.
 */
#include "engine/render/Blit.h"

#include <epoxy/gl.h>

#include "engine/core/NeverDestroyed.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/Painter.h"

namespace engine::render {
namespace {

// Returns a triangle that covers the whole target.
Mesh* MakeFullScreenTriangle() {
  auto* mesh = MakeAsset<Mesh>();
  mesh->keep = true;
  // The visible area from -1 to 1 lies inside this larger triangle. UV reaches 2 where the
  // position reaches 3, so it runs from 0 to 1 across the visible part.
  mesh->SetVertices(std::initializer_list<Vector3>{{-1, -1, 0}, {-1, 3, 0}, {3, -1, 0}});
  mesh->SetUv(std::initializer_list<Vector2>{{0, 0}, {0, 2}, {2, 0}});
  mesh->SetTriangles(std::initializer_list<std::uint32_t>{0, 1, 2});
  return mesh;
}

const Material* DefaultBlitMaterial() {
  static Ref<Material> material;
  if (!material) {
    material = MakeAsset<Material>();
    material->keep = true;
  }
  // Tried again in each call until the shader is found, so an early call does not leave the
  // material without one.
  if (!material->GetShader()) material->SetShader(Shader::Find("Blit"));
  return material.Get();
}

}  // namespace

void DrawFullScreen(const Material& material, int pass, const PropertyBlock* values) {
  static Mesh& triangle = *MakeFullScreenTriangle();
  Painter().DrawPass(triangle, 0, material, pass, Matrix(1), values);
}

void Blit(Texture* source, RenderTexture* target, const Material* material, int pass) {
  if (!source || !gl::HasDevice()) return;
  // Shared by all calls and emptied at the end, so it does not keep referring to the source.
  static NeverDestroyed<PropertyBlock> input;
  input->SetTexture("_MainTex", source);
  RenderTexture* previousTarget = RenderTexture::Active();
  RenderTexture::SetActive(target);
  if (RenderTexture::BindActiveToDraw()) {
    const RenderTexture& into = target ? *target : RenderTexture::Screen();
    glViewport(0, 0, into.Width(), into.Height());
    statistics.pixels += into.Width() * into.Height();
    DrawFullScreen(material ? *material : *DefaultBlitMaterial(), pass, &*input);
  }
  RenderTexture::SetActive(previousTarget);
  input->Clear();
}

void CopyWithDepth(RenderTexture& source, RenderTexture* target, const Rect& area) {
  RenderTexture* previousTarget = RenderTexture::Active();
  // Returns 0 if the texture cannot be bound, which skips the copy.
  const auto bindFramebuffer = [](RenderTexture* texture) {
    RenderTexture::SetActive(texture);
    return RenderTexture::BindActiveToDraw() ? gl::BoundFramebuffer() : 0;
  };
  const unsigned from = bindFramebuffer(&source);
  const unsigned into = bindFramebuffer(target);
  if (from != 0 && into != 0) {
    const auto left = static_cast<GLint>(area.x), low = static_cast<GLint>(area.y),
               right = static_cast<GLint>(area.x + area.width), high = static_cast<GLint>(area.y + area.height);
    // The target was bound last and is still the one drawn to, so only reading has to be
    // redirected.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    // OpenGL copies depth and stencil only with GL_NEAREST. Both rectangles are equal, so nothing
    // is scaled.
    glBlitFramebuffer(left, low, right, high, left, low, right, high,
                      GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, GL_NEAREST);
    // Ends the reading from the source, so that later reads use the target again.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, into);
    statistics.pixels += static_cast<std::int64_t>(area.width * area.height);
  }
  RenderTexture::SetActive(previousTarget);
}

void BlitScreen(RenderTexture* target, const Material* material, int pass) {
  Blit(&RenderTexture::Screen(), target, material, pass);
}

}  // namespace engine::render
