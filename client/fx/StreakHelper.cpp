/*
 * Keeps the last NUM_VALUES movements in a ring and hands their average to the streak shader in
 * each update. Init() only sets the state; the next OnUpdate() swaps the shaders and starts
 * recording. Deinit() feeds zero steps into the same ring until the streak has shrunk to nothing,
 * and only then is the usual shader put back.
 */
#include "client/fx/StreakHelper.h"

#include <numeric>

#include "engine/core/Log.h"

REGISTER_CLASS(StreakHelper, engine::Component);

using engine::Vector3;

void StreakHelper::Init() { m_state = State::INIT; }

void StreakHelper::Deinit() {
  // A repeated call must not set the count back, or the fade would take longer.
  if (m_state == State::RAMP_DOWN) return;
  m_state = m_materials.empty() ? State::IDLE : State::RAMP_DOWN;
  m_rampDownIndex = 0;
}

void StreakHelper::OnUpdate() {
  const Vector3 position = Owner().Position();
  switch (m_state) {
    case State::INIT: return Begin();
    // The exchange stores the new position and returns the old one, so moving from x = 2 to x = 5
    // records -3, which points backwards.
    case State::ACTIVE: return UpdateStreakVector(std::exchange(m_previousPos, position) - position);
    case State::RAMP_DOWN:
      UpdateStreakVector(Vector3(0));
      // After NUM_VALUES zero steps each slot of the ring has been overwritten, so the vector is
      // zero and changing the shader causes no visible jump.
      if (++m_rampDownIndex < NUM_VALUES) return;
      ReplaceShader(Owner(), SHADER_STREAK, SHADER_PBR);
      m_materials.clear();
      m_state = State::IDLE;
      return;
    case State::IDLE: return;
  }
}

void StreakHelper::Begin() {
  m_vectorArray.fill(Vector3(0));
  m_arrayIndex = 0;
  m_previousPos = Owner().Position();
  m_materials = ReplaceShader(Owner(), SHADER_PBR, SHADER_STREAK);
  m_state = State::ACTIVE;
}

void StreakHelper::UpdateStreakVector(const Vector3& backwardStep) {
  static const int kStreakVector = engine::Property("_StreakVector").Id();
  m_arrayIndex = (m_arrayIndex + 1) % NUM_VALUES;
  m_vectorArray[m_arrayIndex] = backwardStep;
  const Vector3 sum = std::accumulate(m_vectorArray.begin(), m_vectorArray.end(), Vector3(0));
  for (const auto& material : m_materials) {
    if (material) material->SetVector(kStreakVector, {sum * (StreakMultiplier / NUM_VALUES), 0});
  }
}

StreakHelper::Materials StreakHelper::ReplaceShader(const engine::SceneObject& object, std::string_view name,
                                                    std::string_view replacement) {
  Materials replaced;
  engine::Shader* shader = engine::Shader::Find(replacement);
  if (!shader) {
    engine::log::Warning("shader {} not found", replacement);
    return replaced;
  }
  std::vector<engine::Renderer*> renderers;
  object.GetAllInChildren(renderers, engine::Inactive::Included);
  for (engine::Renderer* renderer : renderers) {
    const auto usesEitherShader = [&](const auto& material) {
      // Materials that already have the replacement count too. If Init() comes during a fade,
      // Begin() thus collects the streak materials again instead of ending up with none.
      const engine::Shader* materialShader = material ? material->GetShader() : nullptr;
      return materialShader && (materialShader == shader || materialShader->Name() == name);
    };
    if (!renderer->SharedMaterial()) engine::log::Error("ReplaceShader renderer.material == null");
    if (!usesEitherShader(renderer->SharedMaterial())) continue;  // keeps its shared material
    engine::Material* material = renderer->OwnMaterial();
    material->SetShader(shader);
    replaced.push_back(material);
  }
  return replaced;
}
