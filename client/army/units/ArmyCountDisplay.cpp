/*
 * Moves the counter to its world position and writes the armies in use: 3 available of 5 gives 5 -
 * 3, so "2/5".
 */
#include "client/army/units/ArmyCountDisplay.h"

#include "engine/core/Format.h"

void ArmyCountDisplay::ComponentDidMount() {
  label = refGameObject->GetInChildren<toolkit::Label>(engine::Inactive::Included);
  UpdateFromProps();
}

void ArmyCountDisplay::UpdateFromProps() {
  refGameObject->SetPosition(props->position);
  if (!label) return;
  label->SetText(engine::Format("{0}/{1}", props->maxArmyCount - props->availableArmyCount, props->maxArmyCount));
}
