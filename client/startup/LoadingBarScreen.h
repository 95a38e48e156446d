/*
 * Declares the loading window, the data it is opened with and the links between its fields and the
 * objects of its layout. InitInfo carries the kind of player and the source of the progress; the
 * window keeps it for as long as it is open, and reads it in the setup, in the reveal and in each
 * update. The public methods update, restrict or close the window from outside, while the private
 * ones divide the reveal into its steps.
 */
#pragma once

#include <memory>
#include <string>

#include "client/startup/AccountSelectBox.h"
#include "client/startup/AccountSelectDataManager.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/Window.h"

namespace WylApp {

// A declaration is enough here, because InitInfo holds just a reference.
class ProgressCog;

// The screen that is shown while the game loads, with its progress, a tip and the player's account. A button switches
// to the other faction's account.
class LoadingBarScreen : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    // Keeps a reference to the parent without owning it. The parent has to outlive the window,
    // which asks it for the progress each frame.
    InitInfo(bool isNewUser, ProgressCog& parent) : isNewUser(isNewUser), parent(parent) {}
    // Chooses between the install picture and the account card, and switches off the account box
    // for a new player.
    bool isNewUser;
    ProgressCog& parent;
  };

  void Reopen(const std::shared_ptr<InitInfo>& info);  // updates the open screen, for example for a new player
  void DissolveRebootSelector();                       // disables switching to the other faction's account
  void DissolveScreenAndClose(float fadeDuration);     // in seconds

  // Returns the id of a random tip, such as "ID_LOADINGSCREEN_01".
  static std::string ChooseTip();

  // The player can't leave the loading by going back.
  bool CanGoBack() override { return false; }

  // Links the fields to objects by their path in the layout. An object that is renamed or moved
  // there needs its new path here.
  static void describe(auto& type) {
    type.field("backgroundImage", &LoadingBarScreen::backgroundImage).ref("Background");
    Fields<&LoadingBarScreen::installBackgroundImage>(type);
    // Easily confused: "BackgroundImage" belongs to this field, while backgroundImage is linked to
    // "Background".
    type.field("bootBackgroundImage", &LoadingBarScreen::bootBackgroundImage).ref("BackgroundImage");
    Fields<&LoadingBarScreen::rebootSelect>(type);
    type.field("tosContainer", &LoadingBarScreen::tosContainer).ref("RebootSelect/Container_TOS");
    type.field("commanderTextureA", &LoadingBarScreen::commanderTextureA).ref("RebootSelect/Slot1/Commander_Texture");
    type.field("labelTitleA", &LoadingBarScreen::labelTitleA).ref("RebootSelect/Slot1/Label_Title");
    type.field("labelNameA", &LoadingBarScreen::labelNameA).ref("RebootSelect/Slot1/Label_Name");
    type.field("labelContinentA", &LoadingBarScreen::labelContinentA).ref("RebootSelect/Slot1/Label_Continent");
    type.field("labelStrongholdLevelA", &LoadingBarScreen::labelStrongholdLevelA).ref("RebootSelect/Slot1/Label_Level");
    type.field("labelPlayerLevelA", &LoadingBarScreen::labelPlayerLevelA).ref("RebootSelect/Slot1/Level_Number");
    type.field("highlightA", &LoadingBarScreen::highlightA).ref("RebootSelect/Slot1/Highlight");
    type.field("factionSpinnerA", &LoadingBarScreen::factionSpinnerA).ref("RebootSelect/Slot1/Spinner");
    Fields<&LoadingBarScreen::firstStyleA, &LoadingBarScreen::loadingBarAndSpinner>(type);
    type.field("mainSpinner", &LoadingBarScreen::mainSpinner).ref("LoadingBarAndSpinner/Spinner");
    type.field("loadingBar", &LoadingBarScreen::loadingBar).ref("LoadingBarAndSpinner/ProgressBar");
    type.field("mainTitle", &LoadingBarScreen::mainTitle).ref("Title");
    type.field("labelGameTip", &LoadingBarScreen::labelGameTip).ref("Label_Tip");
    type.field("accountSelectBox", &LoadingBarScreen::accountSelectBox).ref("accountSelectBox_pre");
    // No code in this class calls OnTerms. It is registered so that it can be found by its name.
    type.method("OnTerms", &LoadingBarScreen::OnTerms);
  }

 protected:
  // Also runs again for each Reopen, so it must reset whatever an earlier reveal has changed.
  void SetupWindow() override;
  void OnUpdate() override;

 private:
  engine::Routine Reveal();
  engine::Routine Dissolve(float fadeDuration);
  void ShowNewPlayer();
  void ShowReturningPlayer();
  void ShowAccount();
  // `commander` is the path of a texture, not a name to show.
  void FillSlot(const AccountSelectData& account, const std::string& faction, const std::string& commander);
  void CreateNewUser(const std::string& faction);
  void OnTerms();

  // Null if the setup found no data, so OnUpdate and Reveal check it before use.
  std::shared_ptr<InitInfo> initInfo;
  // Kept so that the setup can stop a reveal that is still waiting.
  engine::RoutineHandle reveal_;

  // The first one is faded out when the screen dissolves. The other two are alternatives, of which
  // the reveal shows one.
  engine::Ref<toolkit::Widget> backgroundImage, installBackgroundImage, bootBackgroundImage;
  engine::Ref<toolkit::Widget> rebootSelect;  // the card of the account
  engine::Ref<engine::SceneObject> tosContainer;
  engine::Ref<Hux::UITextureRef> commanderTextureA;
  engine::Ref<toolkit::Label> labelTitleA, labelNameA, labelContinentA, labelStrongholdLevelA, labelPlayerLevelA;
  engine::Ref<toolkit::Widget> highlightA, factionSpinnerA;
  engine::Ref<engine::SceneObject> firstStyleA;  // shown on the card until the account is known
  engine::Ref<toolkit::Widget> loadingBarAndSpinner, mainSpinner, mainTitle;
  engine::Ref<toolkit::ProgressBar> loadingBar;
  engine::Ref<toolkit::Label> labelGameTip;
  engine::Ref<AccountSelectBox> accountSelectBox;
};

}  // namespace WylApp
