#pragma once

#include <vector>

#include "client/rules/ave/AvEData.h"
#include "engine/render/Renderer.h"

// Islands, what stands on them and the vines between them look like something in the mist until the player's squad can
// reach them. Their templates have this on the root; an island that is seen for the first time like that fades in.
class AvEMaterialPicker : public engine::Component {
 public:
  enum class State { Uninitialized, Obscured, Revealed };

  std::vector<engine::Ref<engine::Renderer>> MeshRenderers;
  engine::Held<engine::Material> Obscured, Revealed;
  std::vector<engine::Ref<engine::Renderer>> ShadowMeshes;  // only throw shadows, once they are revealed

  // As the island's status calls for. In seconds: how long the fade waits, and how long it takes; 0: there is none.
  void UpdateState(const AvE::NodeData& node, float delay, float revealTime);
  void UpdateState(State newState);  // at once

  State GetState() const { return state; }
  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&AvEMaterialPicker::MeshRenderers, &AvEMaterialPicker::Obscured, &AvEMaterialPicker::Revealed,
           &AvEMaterialPicker::ShadowMeshes>(type);
  }

 private:
  void OnUpdate() override;
  void InitTransition(float delay, float revealTime);
  void ShowShare(float share);
  void EndTransition();
  void UpdateMaterial();

  State state = State::Uninitialized;
  float m_timer = 0, m_reveaTime = 0;  // of the fade; below 0 it still waits
  bool m_bTransition = false;
};
