/*
 * Turns the reports of the order building into animation. The first delivery makes the singer
 * stand; a complete set activates this object, whose OnEnable then runs the base class's part and
 * triggers the dance. The handlers stay registered from OnCreate to OnDestroy, not just while the
 * object is active.
 */
#include "client/economy/techtree/TechOrderAnimTehlani.h"

#include "client/ui/view/Dispatcher.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(TechOrderAnimTehlani, TextureTwirl);
REGISTER_CLASS(TechOrderAnimKovant, engine::Component);

void TechOrderAnimTehlani::OnCreate() {
  Dispatcher::RegisterHandler(this, &TechOrderAnimTehlani::OnTechOrderInProgress);
  Dispatcher::RegisterHandler(this, &TechOrderAnimTehlani::OnTechOrderComplete);
  engine::log::Info("[PULSE] Awake (disabling)");
  // The inactive object must still receive TechOrderComplete, since that is what activates it.
  Owner().SetActive(false);
}

void TechOrderAnimTehlani::OnDestroy() {
  Dispatcher::UnregisterHandler(this, &TechOrderAnimTehlani::OnTechOrderInProgress);
  Dispatcher::UnregisterHandler(this, &TechOrderAnimTehlani::OnTechOrderComplete);
}

void TechOrderAnimTehlani::OnTechOrderInProgress(const TechOrderInProgress&) {
  if (shamanAnimator) shamanAnimator->SetBool("Stand", /*value=*/true);
}

void TechOrderAnimTehlani::OnTechOrderComplete(const TechOrderComplete&) { Owner().SetActive(true); }

void TechOrderAnimTehlani::OnEnable() {
  engine::log::Info("[PULSE] AOnEnable");
  TextureTwirl::OnEnable();
  if (shamanAnimator) shamanAnimator->SetTrigger("Dance");
}
