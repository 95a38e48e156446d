/*
 * Copies the value of a toggle to the active state of an object that is looked up by name. The
 * lookup runs at start and again after each scene load, when the toggle's value is applied at once
 * because the object may have just arrived.
 */
#include "client/ui/widgets/UIToggledFindObjects.h"

#include "toolkit/controls/Toggle.h"

namespace Hux {

REGISTER_CLASS(UIToggledFindObjects, engine::Component);

using toolkit::Toggle;

void UIToggledFindObjects::OnStart() {
  engine::World::Instance().onSceneLoaded += {this, &UIToggledFindObjects::OnSceneLoaded};
  Find();
  if (auto* toggle = Owner().Get<Toggle>()) toggle->onChange += {this, &UIToggledFindObjects::OnToggle};
}

void UIToggledFindObjects::OnDestroy() {
  engine::World::Instance().onSceneLoaded -= {this, &UIToggledFindObjects::OnSceneLoaded};
  // The toggle is looked up again and may be gone by now.
  if (auto* toggle = Owner().Get<Toggle>()) toggle->onChange -= {this, &UIToggledFindObjects::OnToggle};
}

void UIToggledFindObjects::OnToggle() {
  if (IsEnabled() && FindGO && Toggle::Current()) FindGO->SetActive(Toggle::Current()->Value());
}

void UIToggledFindObjects::OnSceneLoaded(engine::Scene&, engine::World::Mode) {
  Find();
  const auto* toggle = Owner().Get<Toggle>();
  if (FindGO && toggle) FindGO->SetActive(toggle->Value());
}

}  // namespace Hux
