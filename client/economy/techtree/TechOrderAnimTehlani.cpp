#include "client/economy/techtree/TechOrderAnimTehlani.h"

#include "client/ui/view/Dispatcher.h"
#include "engine/scene/SceneObject.h"

using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(TechOrderAnimTehlani, TextureTwirl);

void TechOrderAnimTehlani::OnCreate() {
  Dispatcher::RegisterHandler(this, &TechOrderAnimTehlani::OnTechOrderInProgress);
  Dispatcher::RegisterHandler(this, &TechOrderAnimTehlani::OnTechOrderComplete);
  Owner().SetActive(false);
}

void TechOrderAnimTehlani::OnDestroy() {
  Dispatcher::UnregisterHandler(this, &TechOrderAnimTehlani::OnTechOrderInProgress);
  Dispatcher::UnregisterHandler(this, &TechOrderAnimTehlani::OnTechOrderComplete);
}

void TechOrderAnimTehlani::OnTechOrderInProgress(const TechOrderInProgress&) {
  if (shamanAnimator) shamanAnimator->SetBool("Stand", true);
}

void TechOrderAnimTehlani::OnTechOrderComplete(const TechOrderComplete&) { Owner().SetActive(true); }

void TechOrderAnimTehlani::OnEnable() {
  TextureTwirl::OnEnable();
  if (shamanAnimator) shamanAnimator->SetTrigger("Dance");
}
