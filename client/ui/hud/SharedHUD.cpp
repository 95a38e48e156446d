#include "client/ui/hud/SharedHUD.h"

#include "client/modes/GameModeCog.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"

using WylGameplay::GameModeCog;

struct HomeButton {
  const char* icon;
  std::string_view mode;
};

static HomeButton HomeButtonOf(HomeButtonType type) {
  switch (type) {
    case HomeButtonType::World: return {"ui_01_icn_world", GameModeCog::MODE_WORLD};
    case HomeButtonType::AvE: return {"ui_01_icn_ave", GameModeCog::MODE_AVE};
    default: break;
  }
  return {LocalPlayerUtils::IsKovant() ? "ui_01_icn_kovant_region" : "ui_01_icn_region", GameModeCog::MODE_REGION};
}

ReactiveViewLayer::ElementPtr SharedHUD::Render() {
  auto root = GetComponentRoot();
  auto buttons = root->Add(Prefab("HUDButtons", "UI/SharedComponents/HUD/SectorHUDButtons"));
  const bool isShown = menu_->IsFlagSet(HUDVisibilityFlags::ViewBaseOrWorld);
  auto button = buttons->Add(
      Bind("ViewBase", GOP().SetIsRendering(isShown).SetOnClick(this, &SharedHUD::OnHomeButton)));
  button->Add(Bind("ModeSprite", GOP().SetSpriteName(HomeButtonOf(props->homeButtonType).icon)));
  return root;
}

void SharedHUD::OnHomeButton() {
  GameModeCog::GetInstance()->TransitionTo(HomeButtonOf(props->homeButtonType).mode);
}

static HUDVisibilityFlags BackdropOf(const MenuState& menu) {
  for (const auto flag : {HUDVisibilityFlags::BlurBackground, HUDVisibilityFlags::StaticBackgroundA,
                          HUDVisibilityFlags::StaticBackgroundAvE}) {
    if (menu.IsFlagSet(flag)) return flag;
  }
  return HUDVisibilityFlags::None;
}

void SharedHUD::UpdateBackdrop() {
  const HUDVisibilityFlags backdrop = BackdropOf(*MenuStore::Instance().GetState());
  if (std::exchange(backdrop_, backdrop) == backdrop) return;
  const bool isWanted = backdrop != HUDVisibilityFlags::None;
  if (props->isWorldMode) {
    isWanted ? WorldCameraStore::ShowBackground(backdrop) : WorldCameraStore::HideBackground();
  } else {
    isWanted ? MainGameCamera::ShowBackground(backdrop) : MainGameCamera::HideBackground();
  }
}
