/*
 * Passes the owner's ids to the model's BaseColorComponent, if it has one.
 */
#include "client/world/map/objects/PlayerColorView.h"

#include "client/world/map/objects/BaseColorComponent.h"

void PlayerColorView::UpdateColor() {
  if (auto* color = refGameObject->Get<BaseColorComponent>()) color->SetState(props->uid, props->aid);
}
