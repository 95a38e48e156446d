#pragma once

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine::render {

bool IsMirrored(const Matrix& place);  // what stands there shows its triangles the other way round

// Draws on the active target. While one lives, nobody else may change materials or what the device is set to.
class Painter {
 public:
  bool receivesShadows = true;  // what is drawn next

  // All passes of the material, or one. `block` goes before the material's own values.
  void Draw(Mesh& mesh, int submesh, const Material& material, const Matrix& place,
            const PropertyBlock* block = nullptr);
  // One at each place; in one call for each pass, where the shader knows INSTANCED. All are mirrored, or none.
  void DrawCopies(Mesh& mesh, int submesh, const Material& material, std::span<const Matrix> places,
                  const PropertyBlock* block = nullptr);
  void DrawPass(Mesh& mesh, int submesh, const Material& material, int pass, const Matrix& place,
                const PropertyBlock* block = nullptr);

 private:
  // `words` are the shader's keywords beside those of the material.
  bool Prepare(const Material& material, int pass, const PropertyBlock* block, std::uint64_t words = 0);

  // What the device is ready for.
  const Material* material_ = nullptr;
  const PropertyBlock* block_ = nullptr;
  int pass_ = 0;
  bool receivedShadows_ = true;
  ShaderProgram* program_ = nullptr;
};

}  // namespace engine::render
