/*
 * Declares the popup and makes its widgets and click handlers known to the engine through
 * describe. Open is the way in and passes the target along as window data, from which SetupWindow
 * fills target_. The four handlers differ only in the index that they hand to OpenWarPartyPopup.
 */
#pragma once

#include <memory>

#include "client/army/select/TargetInfo.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/text/Label.h"

// Lets the player choose how long a rally waits for others. The next window asks who leads it.
class RallyTimeSelectPopup : public NoxPopup {
 public:
  using Target = std::shared_ptr<const ArmySelect::TargetInfo>;

  static void Open(const Target& targetInfo);

  void SetupWindow() override;

  // Handler numbers start at 1 but indexes at 0, in the order in which SetupWindow labels the
  // buttons.
  void OnButton1Clicked() { OpenWarPartyPopup(0); }
  void OnButton2Clicked() { OpenWarPartyPopup(1); }
  void OnButton3Clicked() { OpenWarPartyPopup(2); }
  void OnButton4Clicked() { OpenWarPartyPopup(3); }

  static void describe(auto& type) {
    Fields<&RallyTimeSelectPopup::button1, &RallyTimeSelectPopup::button2, &RallyTimeSelectPopup::button3,
           &RallyTimeSelectPopup::button4, &RallyTimeSelectPopup::label1, &RallyTimeSelectPopup::label2,
           &RallyTimeSelectPopup::label3, &RallyTimeSelectPopup::label4, &RallyTimeSelectPopup::labelMembersOnline>(
        type);
    // The handlers are registered under these strings, so a renamed method needs its string
    // checked too.
    type.method("OnButton1Clicked", &RallyTimeSelectPopup::OnButton1Clicked);
    type.method("OnButton2Clicked", &RallyTimeSelectPopup::OnButton2Clicked);
    type.method("OnButton3Clicked", &RallyTimeSelectPopup::OnButton3Clicked);
    type.method("OnButton4Clicked", &RallyTimeSelectPopup::OnButton4Clicked);
  }

 private:
  void OncePerSecond();
  void OpenWarPartyPopup(int index);

  engine::Ref<engine::SceneObject> button1, button2, button3, button4;
  engine::Ref<toolkit::Label> label1, label2, label3, label4, labelMembersOnline;
  // Set by SetupWindow, which throws on a null target.
  Target target_;
  int prevCount = -1;  // number of members online, as last shown
};
