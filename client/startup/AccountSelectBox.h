#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

namespace WylApp {

// Dispatched when the scene in which a new player chooses a faction is ready.
struct AccountSelectInitialized {};

// Shows the loading progress. While the game loads, the player can switch to the other faction's account.
class AccountSelectBox : public engine::Component {
 public:
  // `callback` gets the faction that the player switches to. The button for switching appears only if
  // `loadingFactionData` is true.
  void Init(const Hux::Action<const std::string&>& callback, bool loadingFactionData);
  void SetLoadingLabelText(std::string_view stringId);
  void UpdateProgress(float percent);  // 0 to 1; called each frame
  void ShowButton();
  void HideButton();

  // Returns a text with the faction's name filled in.
  static std::string FactionText(std::string_view stringId, std::string_view faction);
  // Encodes for customer support which subsystems aren't connected: one bit each, as hexadecimal digits.
  static std::string ConnectionCode(const std::vector<bool>& isConnected);

  static void describe(auto& type) {
    Fields<&AccountSelectBox::progressBar, &AccountSelectBox::button>(type);
    type.field("buttonLabel", &AccountSelectBox::buttonLabel).ref("Button/Label");
    type.field("loadingLabel", &AccountSelectBox::loadingLabel).ref("LabelLoading");
    Fields<&AccountSelectBox::vfxScroll, &AccountSelectBox::debugLabel>(type);
    type.method("OnSwitch", &AccountSelectBox::OnSwitch);
  }

 private:
  void OnSwitch();
  void ShowSlowConnection();

  engine::Ref<toolkit::ProgressBar> progressBar;
  engine::Ref<engine::SceneObject> button;
  engine::Ref<toolkit::Label> buttonLabel, loadingLabel;
  engine::Ref<toolkit::Label> debugLabel;  // some templates have none
  engine::Ref<toolkit::Widget> vfxScroll;  // as wide as the filled part of the bar
  bool buttonIsInit = false;               // the button is shown
  std::string swapFaction;                 // the faction that the button switches to
  Hux::Action<const std::string&> buttonCallback;
  float connectingStartTime = 0;  // in seconds since the game began; 0 if not connecting
  std::string lastDebugString;
};

}  // namespace WylApp
