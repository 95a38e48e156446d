#include "engine/render/Painter.h"

#include "engine/render/Globals.h"

namespace engine::render {

void Painter::Draw(Mesh& mesh, int submesh, const Material& material, const Matrix& place, const PropertyBlock* block) {
  const int passes = material.GetShader() ? material.GetShader()->PassCount() : 0;
  for (int pass = 0; pass < passes; ++pass) DrawPass(mesh, submesh, material, pass, place, block);
}

void Painter::DrawPass(Mesh& mesh, int submesh, const Material& material, int pass, const Matrix& place,
                       const PropertyBlock* block) {
  const bool isReady = program_ && material_ == &material && block_ == block && pass_ == pass;
  if ((!isReady && !Prepare(material, pass, block)) || !mesh.Bind()) return;
  program_->SetPlace(place);
  gl::ShowBacks(glm::determinant(glm::mat3(place)) < 0);
  mesh.DrawBound(submesh);
}

bool Painter::Prepare(const Material& material, int pass, const PropertyBlock* block) {
  Shader* shader = material.GetShader();
  program_ = shader && pass < shader->PassCount() ? shader->Program(pass, material.Choice()) : nullptr;
  if (!program_) return false;
  material_ = &material;
  block_ = block;
  pass_ = pass;
  program_->Use({block, &material.Properties(), &shader->Defaults(), &Globals()});
  PassState::Apply(shader->State(pass).For([&](Property property) {
    return block && block->Has(property) ? block->GetInt(property) : material.GetInt(property);
  }));
  return true;
}

}  // namespace engine::render
