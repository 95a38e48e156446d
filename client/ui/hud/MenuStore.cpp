#include "client/ui/hud/MenuStore.h"

bool MenuState::IsFlagSet(::HUDVisibilityFlags flag) const {
  const bool isAllowed =
      NUEVisibilityFlags == ::HUDVisibilityFlags::Default || Hux::Flag::IsSet(NUEVisibilityFlags, flag);
  return isAllowed && Hux::Flag::IsSet(HUDVisibilityFlags, flag);
}

bool MenuState::IsFlagSet(::HUDCurrencyFlags flag) const {
  return Hux::Flag::IsSet(NUECurrencyFlags, flag) && Hux::Flag::IsSet(HUDCurrencyFlags, flag);
}

MenuStore::MenuStore() {
  RegisterHandler(&MenuStore::OnAllowedVisibilityFlags);
  RegisterHandler(&MenuStore::OnAllowedCurrencyFlags);
  RegisterHandler(&MenuStore::OnVisibilityFlags);
  RegisterHandler(&MenuStore::OnCurrencyFlags);
  RegisterHandler(&MenuStore::OnHeaderState);
  RegisterHandler(&MenuStore::OnHeaderMode);
}

// The HUD renders at each change of the store.
template <auto field>
void MenuStore::Change(auto value) {
  if ((*GetState()).*field == value) return;
  State next = *GetState();
  next.*field = value;
  SetState(std::move(next));
}

void MenuStore::OnVisibilityFlags(const SetHUDVisibilityFlags& action) {
  Change<&State::HUDVisibilityFlags>(action.flags);
}

void MenuStore::OnCurrencyFlags(const SetHUDCurrencyFlags& action) { Change<&State::HUDCurrencyFlags>(action.flags); }

void MenuStore::OnAllowedVisibilityFlags(const SetNUEVisibilityFlags& action) {
  Change<&State::NUEVisibilityFlags>(action.flags);
}

void MenuStore::OnAllowedCurrencyFlags(const SetNUECurrencyFlags& action) {
  Change<&State::NUECurrencyFlags>(action.flags);
}

void MenuStore::OnHeaderMode(const SetWindowHeaderMode& action) {
  if (GetState()->HeaderMode == action.mode && GetState()->HeaderTitle == action.title) return;
  State next = *GetState();
  next.HeaderMode = action.mode;
  next.HeaderTitle = action.title;
  SetState(std::move(next));
}

void MenuStore::OnHeaderState(const SetHUDHeaderState& action) {
  State next = *GetState();
  next.HeaderMode = action.mode;
  next.HeaderTitle = action.title;
  next.HeaderSubtitle = action.subtitle;
  next.HeaderLevel = action.level;
  next.HeaderAlpha = action.alpha;
  next.UpgradeObject = action.upgradeObject;
  next.LeftButtonProps = action.leftButtonProps;
  next.RightButtonMode = action.rightButtonMode;
  SetState(std::move(next));
}
