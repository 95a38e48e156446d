#include "client/army/units/NewArmyPopup.h"

REGISTER_CLASS(NewArmyPopup, CelebrationScreen);

void NewArmyPopup::SetupWindow() {
  CelebrationScreen::SetupWindow();
  if (!InitData<bool>()) return;
  TitleLabel->SetText("ID_NEW_COMMANDER_TITLE");
  InfoLabel->SetText("ID_NEW_COMMANDER_INFO");
}
