#pragma once

#include <cstdint>
#include <span>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine::render {

bool IsMirrored(const Matrix& transform);  // whether the transform swaps the front and back faces of triangles

// Draws to the active target. While a painter exists, no other code may change materials or the state of the device.
class Painter {
 public:
  bool receivesShadows = true;  // applies to the draws that follow

  // Draws with all passes of the material. Values in `block` override the material's.
  void Draw(Mesh& mesh, int submesh, const Material& material, const Matrix& transform,
            const PropertyBlock* block = nullptr);
  // Draws an instance for each transform, in one call per pass if the shader supports INSTANCED. Either all transforms
  // must be mirrored (see IsMirrored), or none.
  void DrawInstances(Mesh& mesh, int submesh, const Material& material, std::span<const Matrix> transforms,
                     const PropertyBlock* block = nullptr);
  void DrawPass(Mesh& mesh, int submesh, const Material& material, int pass, const Matrix& transform,
                const PropertyBlock* block = nullptr);

 private:
  // `keywordBits` enables shader keywords in addition to the material's.
  bool Prepare(const Material& material, int pass, const PropertyBlock* block, std::uint64_t keywordBits = 0);

  // What the device is currently prepared to draw.
  const Material* material_ = nullptr;
  const PropertyBlock* block_ = nullptr;
  int pass_ = 0;
  bool preparedForShadows_ = true;
  ShaderProgram* program_ = nullptr;
};

}  // namespace engine::render
