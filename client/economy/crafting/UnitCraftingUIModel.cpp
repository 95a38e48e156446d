/*
 * Loads a unit's model as a child of its owner and freezes its animation. OnStart creates the
 * model, and the routine ScaleUp grows it frame by frame up to MAX_SCALE, or ends without effect
 * if there is no model.
 */
#include "client/economy/crafting/UnitCraftingUIModel.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/CharacterMotion.h"
#include "engine/core/Time.h"

REGISTER_CLASS(UnitCraftingUIModel, engine::Component);

void UnitCraftingUIModel::OnStart() {
  m_model = Hux::Util::AddChild(&Owner(), BundleManager::Load("Characters/" + ModelPrefabName));
  if (!m_model) return;
  m_model->SetLocalScale(engine::Vector3(MAX_SCALE));
  MoveAnimationController(m_model->GetInChildren<engine::Animator>(engine::Inactive::Included), /*hasRun=*/false)
      .SetSpeed(0);
}

engine::Routine UnitCraftingUIModel::ScaleUp() {
  co_await engine::NextFrame();
  while (m_model && m_model->LocalScale().x < MAX_SCALE) {
    // Growth follows time, not the number of frames: a frame of 0.035 seconds adds 0.1 to the
    // scale.
    const float scale = m_model->LocalScale().x + engine::time::FrameTime() / SCALE_UP_TIME;
    m_model->SetLocalScale(engine::Vector3(std::min(scale, MAX_SCALE)));
    co_await engine::NextFrame();
  }
}
