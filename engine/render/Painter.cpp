/*
 * Draws meshes with the passes of a material and skips the setup when consecutive draws share it.
 * DrawPass compares its arguments with what Prepare last set up, and calls Prepare only if
 * something differs. DrawInstances puts the transforms into a vertex buffer instead and prepares
 * every pass anew with the INSTANCED keyword.
 */
#include "engine/render/Painter.h"

#include <epoxy/gl.h>

#include "engine/core/NeverDestroyed.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/Globals.h"

namespace engine::render {

// The determinant is negative if an odd number of axes is flipped: scale (-1, 1, 1) gives -1, but
// (-1, -1, 1) gives 1, which is merely a half turn.
bool IsMirrored(const Matrix& transform) { return glm::determinant(glm::mat3(transform)) < 0; }

namespace {

// Returns the bit of the keyword INSTANCED; 0 if the shader does not have it.
std::uint64_t InstancedBit(const Shader& shader) {
  static const Keywords instanced = [] {
    Keywords keywords;
    keywords.Set("INSTANCED", /*on=*/true);
    return keywords;
  }();
  return shader.KeywordBits(instanced);
}

const PropertyBlock& NoShadows() {
  static const PropertyBlock block = [] {
    PropertyBlock values;
    values.SetVector("_ShadowParams", Vector4(0));
    return values;
  }();
  return block;
}

// Uploads one matrix per instance for the bound mesh. The attribute locations must match content/shaders/Common.glsl.
void BindTransforms(std::span<const Matrix> transforms) {
  // A matrix attribute takes one location per column, here 5 to 8.
  constexpr GLuint kFirstLocation = 5;
  static NeverDestroyed<gl::Handle> buffer(gl::Handle::Kind::Buffer);
  if (!*buffer) buffer->Make();
  // The attribute pointers below refer to the buffer bound here and are stored in the bound vertex
  // array, so the mesh must be bound before this function is called.
  glBindBuffer(GL_ARRAY_BUFFER, buffer->Name());
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(transforms.size_bytes()), transforms.data(), GL_STREAM_DRAW);
  statistics.bytes += static_cast<std::int64_t>(transforms.size_bytes());
  for (GLuint column = 0; column < 4; ++column) {
    glVertexAttribPointer(kFirstLocation + column, 4, GL_FLOAT, GL_FALSE, sizeof(Matrix),
                          reinterpret_cast<void*>(column * sizeof(Vector4)));
    // Advances once per instance instead of once per vertex.
    glVertexAttribDivisor(kFirstLocation + column, 1);
    glEnableVertexAttribArray(kFirstLocation + column);
  }
}

}  // namespace

void Painter::Draw(Mesh& mesh, int submesh, const Material& material, const Matrix& transform,
                   const PropertyBlock* block) {
  const int passes = material.GetShader() ? material.GetShader()->PassCount() : 0;
  for (int pass = 0; pass < passes; ++pass) DrawPass(mesh, submesh, material, pass, transform, block);
}

void Painter::DrawInstances(Mesh& mesh, int submesh, const Material& material, std::span<const Matrix> transforms,
                            const PropertyBlock* block) {
  const Shader* shader = material.GetShader();
  // Fewer than two transforms take the simple path. This also ensures that the list is not empty
  // where front() is read below.
  const std::uint64_t instancedBit = shader && transforms.size() > 1 ? InstancedBit(*shader) : 0;
  if (instancedBit == 0) {
    for (const Matrix& transform : transforms) Draw(mesh, submesh, material, transform, block);
    return;
  }
  if (!mesh.Bind()) return;
  BindTransforms(transforms);
  // One setting covers the whole call, which is why mirrored and other transforms cannot be mixed.
  gl::SetMirrored(IsMirrored(transforms.front()));
  for (int pass = 0; pass < shader->PassCount(); ++pass) {
    if (Prepare(material, pass, block, instancedBit)) mesh.DrawBound(submesh, static_cast<int>(transforms.size()));
  }
  material_ = nullptr;  // the current program only draws instances, so the next DrawPass must replace it
}

void Painter::DrawPass(Mesh& mesh, int submesh, const Material& material, int pass, const Matrix& transform,
                       const PropertyBlock* block) {
  // Material and block are compared by address, so values changed in place do not lead to another
  // Prepare.
  const bool isReady =
      program_ && material_ == &material && block_ == block && pass_ == pass && preparedForShadows_ == receivesShadows;
  if ((!isReady && !Prepare(material, pass, block)) || !mesh.Bind()) return;
  program_->SetTransform(transform);
  gl::SetMirrored(IsMirrored(transform));
  mesh.DrawBound(submesh);
}

bool Painter::Prepare(const Material& material, int pass, const PropertyBlock* block, std::uint64_t keywordBits) {
  Shader* shader = material.GetShader();
  // If this yields null, DrawPass will not take the device for ready, even though the other
  // members still describe the previous draw.
  program_ =
      shader && pass < shader->PassCount() ? shader->Program(pass, material.KeywordBits() | keywordBits) : nullptr;
  if (!program_) return false;
  ++statistics.materials;
  material_ = &material;
  block_ = block;
  pass_ = pass;
  preparedForShadows_ = receivesShadows;
  // Sources are listed by precedence: the block stands before the material and the shader's
  // defaults, and NoShadows before them all, so that it can switch shadows off.
  program_->Use({receivesShadows ? nullptr : &NoShadows(), block, &material.Properties(), &shader->Defaults(),
                 &ViewValues(), &Globals()});
  // The pass state, too, takes a property from the block if it is there, and otherwise from the
  // material.
  PassState::Apply(shader->State(pass).ValuesFor([&](Property property) {
    return block && block->Has(property) ? block->GetInt(property) : material.GetInt(property);
  }));
  return true;
}

}  // namespace engine::render
