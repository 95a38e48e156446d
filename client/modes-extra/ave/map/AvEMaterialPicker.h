#pragma once

#include <vector>

#include "client/rules/ave/AvEData.h"
#include "engine/render/Renderer.h"

// Obscures islands, the models on them and the vines between them until the player's squad can reach them. Belongs on
// the root of their templates. Objects that first appear obscured fade in.
class AvEMaterialPicker : public engine::Component {
 public:
  enum class State { Uninitialized, Obscured, Revealed };

  std::vector<engine::Ref<engine::Renderer>> MeshRenderers;
  engine::Held<engine::Material> Obscured, Revealed;
  std::vector<engine::Ref<engine::Renderer>> ShadowMeshes;  // cast the shadows; enabled once revealed

  // Applies the look for the island's status. `delay`: seconds before the fade-in; `revealTime`: its duration in
  // seconds, 0 for no fade-in.
  void UpdateState(const AvE::NodeData& node, float delay, float revealTime);
  void UpdateState(State newState);  // applies the look without a fade-in

  State GetState() const { return state; }
  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&AvEMaterialPicker::MeshRenderers, &AvEMaterialPicker::Obscured, &AvEMaterialPicker::Revealed,
           &AvEMaterialPicker::ShadowMeshes>(type);
  }

 private:
  void OnUpdate() override;
  void InitTransition(float delay, float revealTime);
  void SetFadeAlpha(float alpha);
  void EndTransition();
  void UpdateMaterial();

  State state = State::Uninitialized;
  float m_timer = 0;      // seconds since the fade began; negative while it is delayed
  float m_reveaTime = 0;  // duration of the fade, in seconds
  bool m_bTransition = false;
};
