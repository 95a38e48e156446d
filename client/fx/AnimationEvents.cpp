/*
 * Turns what a clip does into visible effects: its events start effects from a list, and the
 * rotation of a joint switches two meshes on and off.
 */
#include "client/fx/AnimationEvents.h"

#include "client/core/runtime/Util.h"
#include "client/fx/ClipEvents.h"
#include "client/fx/VFXManager.h"
#include "engine/core/Log.h"

REGISTER_CLASS(AnimEventControllerHelper, engine::Component);
REGISTER_CLASS(AnimationEventNoOp, engine::Component);
REGISTER_CLASS(SetVisibilityByAnim, engine::Component);

void AnimEventControllerHelper::AnimEvent(const std::string& infoIndex) {
  constexpr int kMaxEffects = 1000;
  const AnimEventInfo* info = ClipEvents::FindByIndex(AnimInfos, ClipEvents::ParseNumber(infoIndex));
  if (!info) {
    return engine::log::Info("Invalid AnimEventInfo Index of {} requested on object {}", infoIndex, ObjectName());
  }
  // An entry without a transform is skipped silently, while a bad index is logged.
  if (!info->Transform) return;
  VFXManager::CreateFX(info->VFXName, info->Transform->Position(), info->Transform->Rotation(),
                       info->Transform->LossyScale(), {}, kMaxEffects);
}

void SetVisibilityByAnim::OnStart() {
  // Looked up once, so meshes assigned later have no effect.
  renderer1_ = Hux::Util::FindComponent<engine::Renderer>(mesh1);
  renderer2_ = Hux::Util::FindComponent<engine::Renderer>(mesh2);
}

void SetVisibilityByAnim::OnUpdate() {
  if (!visJoint) return;
  const engine::Quaternion turn = visJoint->Rotation();
  // Both tests are strict, so an unturned joint hides both meshes.
  if (renderer1_) renderer1_->SetEnabled(turn.x > 0);
  if (renderer2_) renderer2_->SetEnabled(turn.y < 0);
}
