/*
 * Switches an object's renderers between an obscured and a revealed material, and fades it in if
 * it first appears obscured. The public UpdateState turns the island's status into a State, starts
 * a fade if one is due, and applies the look through UpdateMaterial. While `m_bTransition` is set,
 * the renderers use their own copies of the material and OnUpdate raises their alpha;
 * EndTransition puts the shared materials back.
 */
#include "client/modes-extra/ave/map/AvEMaterialPicker.h"

#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "engine/core/Time.h"

using AvE::NodeStatus;

REGISTER_CLASS(AvEMaterialPicker, engine::Component);

static const engine::Property kBaseColor = "_Color";

void AvEMaterialPicker::UpdateState(const AvE::NodeData& node, float delay, float revealTime) {
  const NodeStatus status = AvEUtils::GetNodeStatus(node);
  const bool isReached = status == NodeStatus::Actionable || status == NodeStatus::Cleared;
  const State newState = isReached ? State::Revealed : State::Obscured;
  if (newState == state) return;
  // Must run before the state changes: it requires the Uninitialized state, and the flag it sets
  // keeps UpdateMaterial from replacing the fading copies.
  if (revealTime > 0 && !isReached && state == State::Uninitialized) InitTransition(delay, revealTime);
  UpdateState(newState);
}

void AvEMaterialPicker::UpdateState(State newState) {
  if (newState == state) return;
  state = newState;
  UpdateMaterial();
}

void AvEMaterialPicker::UpdateMaterial() {
  // Becoming revealed cuts a running fade short, while an obscured object keeps fading.
  if (!m_bTransition || state == State::Revealed) EndTransition();
  for (const auto& shadow : ShadowMeshes) {
    if (shadow) shadow->SetEnabled(state == State::Revealed);
  }
}

// ---- Fade-in

// During the fade, each renderer has its own copy of the obscured material, with a shader that supports transparency.
void AvEMaterialPicker::InitTransition(float delay, float revealTime) {
  static const engine::Ref<engine::Shader> m_transitionShader = engine::Shader::Find("Quillwave/PBR_AvETransition");
  m_bTransition = true;
  m_reveaTime = revealTime;
  // With a delay of 0.5 and a fade of 2 seconds, the timer runs from -0.5 to 2. The clamp in
  // OnUpdate holds the alpha at 0 until the timer passes 0.
  m_timer = -delay;
  for (const auto& renderer : MeshRenderers) {
    if (!renderer) {
      engine::log::Info("Failed to init transition!");
      continue;
    }
    // Assigned first, so that the renderer's own copy derives from the obscured material. The
    // shader is changed on the copy alone, and other users of the shared material keep theirs.
    renderer->SetSharedMaterial(Obscured);
    if (auto* material = renderer->OwnMaterial()) material->SetShader(m_transitionShader.Get());
  }
  SetFadeAlpha(0);
  SetEnabled(true);
}

void AvEMaterialPicker::SetFadeAlpha(float alpha) {
  if (!Obscured) return;
  // Takes the color from the shared material each time, so only the alpha differs from the final
  // look.
  engine::Color color = Obscured->GetColor(kBaseColor);
  color.a = alpha;
  for (const auto& renderer : MeshRenderers) {
    if (auto* material = renderer ? renderer->OwnMaterial() : nullptr) material->SetColor(kBaseColor, color);
  }
}

void AvEMaterialPicker::OnUpdate() {
  // The component switches itself off when there is nothing to fade; InitTransition enables it
  // again.
  if (!m_bTransition) return SetEnabled(false);
  m_timer += engine::time::FrameTime();
  const float fraction = engine::Clamp01(m_timer / m_reveaTime);
  SetFadeAlpha(fraction);
  if (fraction >= 1) EndTransition();
}

// Gives all renderers the shared material again, whether or not there was a fade.
void AvEMaterialPicker::EndTransition() {
  const bool hasFaded = std::exchange(m_bTransition, false);
  for (const auto& renderer : MeshRenderers) {
    if (renderer) {
      renderer->SetSharedMaterial(state == State::Revealed ? Revealed : Obscured);
    } else if (hasFaded) {
      engine::log::Info("Failed to end transition!");
    }
  }
}

void AvEMaterialPicker::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  // Resetting to Uninitialized lets the next UpdateState apply a look again, including a new
  // fade-in.
  initialState.Add([this] {
    m_bTransition = false;
    state = State::Uninitialized;
  });
}
