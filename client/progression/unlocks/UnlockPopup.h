#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/Window.h"

struct UnlocksConfig;

// Shows what it takes to unlock something, and unlocks it.
class UnlockPopup : public Hux::Window {
 public:
  // `giver` and `entityId` identify the object in the home base that stands for the unlock, if there is one. The camera
  // looks at the object while the window is open. The callback runs after the unlock, and receives whether missing
  // goods were bought. Returns null if the window may not open.
  static Hux::WindowInfoPtr Open(std::string_view unlockId, const Hux::Action<bool>& confirmCallback = {},
                                 engine::SceneObject* giver = nullptr, std::string_view entityId = {});
  static UnlockPopup* Instance() { return instance.Get(); }  // the open popup, or null
  const std::string& unlockId() const { return initInfo.unlockId; }
  std::string ShowArrowOnUnlockButton();  // returns the arrow's key; empty: there is none

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&UnlockPopup::Title, &UnlockPopup::Description, &UnlockPopup::Emblem, &UnlockPopup::CostsGrid,
           &UnlockPopup::RequirementsLabel, &UnlockPopup::FeatureLockLabel, &UnlockPopup::UnlockButtonGuide,
           &UnlockPopup::Body>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  struct InitInfo {
    std::string unlockId, entityId;
    Hux::Action<bool> confirmationCallback;
    Ref<engine::SceneObject> giver;
  };

  void OnInventoryChange(std::string_view, std::int32_t) { Refresh(); }
  void Refresh();
  void AddBuildings();
  void UnlockSlot();
  void ConfirmAndClose(bool buyMissing);
  void Unlock(bool buyMissing);

  static inline engine::Ref<UnlockPopup> instance;

  Ref<toolkit::Label> Title, Description, RequirementsLabel, FeatureLockLabel;
  Ref<Hux::UITextureRef> Emblem;
  Ref<engine::SceneObject> CostsGrid, Body;
  Ref<toolkit::Widget> UnlockButtonGuide;
  Ref<CTAButton> unlockButton;
  InitInfo initInfo;
  const UnlocksConfig* config = nullptr;
  std::string focusKey;   // key of the camera's focus on the giver
  bool hidesHud = false;  // whether the window hides the HUD, because there is no giver
};
