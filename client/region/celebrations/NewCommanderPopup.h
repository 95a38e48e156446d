#pragma once

#include <string>

#include "client/army/commanders/CommanderPicture.h"
#include "client/fx/AudioClick.h"
#include "client/progression/levelups/CelebrationScreen.h"
#include "toolkit/text/Label.h"

// Introduces a new commander with picture, name and story.
class NewCommanderPopup : public CelebrationScreen {
 public:
  static Hux::WindowInfoPtr Open(const std::string& commanderId, const Hux::Action<>& closeCallback) {
    return Show("NewCommanderModal", commanderId, closeCallback, QueltWindowLayer::Popup());
  }
  // Introduces the commander of the cinematic that is playing. If none is playing, returns null and calls
  // `closeCallback`.
  static Hux::WindowInfoPtr Open(const Hux::Action<>& closeCallback);

  void SetupWindow() override;
  void OnCloseClick();

  static void describe(auto& type) {
    Fields<&NewCommanderPopup::Picture, &NewCommanderPopup::CommanderNameLabel, &NewCommanderPopup::CommanderInfoLabel>(
        type);
  }

 protected:
  void OnTapToClose() override { AudioClick::Play(); }

 private:
  engine::Ref<CommanderPicture> Picture;
  engine::Ref<toolkit::Label> CommanderNameLabel, CommanderInfoLabel;
};
