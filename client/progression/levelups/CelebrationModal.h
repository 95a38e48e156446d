/*
 * Declares a celebration whose title, subtitle and optional alliance part come from the caller,
 * while closing by tap is inherited from CelebrationScreen.
 */
#pragma once

#include <string>

#include "client/progression/levelups/CelebrationScreen.h"
#include "toolkit/text/Label.h"

// Celebrates whatever the caller says, such as the player's first alliance.
class CelebrationModal : public CelebrationScreen {
 public:
  struct InitInfo {
    std::string title, subText;  // texts or localization ids
    // A wish rather than a guarantee: the alliance stays hidden for a player who has none.
    bool wantsAllianceDisplay = false;
  };
  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& subText, bool wantsAllianceDisplay,
                                 const Hux::Action<>& closeCallback = {});

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&CelebrationModal::TitleText, &CelebrationModal::SubtitleText, &CelebrationModal::Alliance,
           &CelebrationModal::BadgeIcon, &CelebrationModal::AllianceName>(type);
  }

 private:
  engine::Ref<toolkit::Label> TitleText, SubtitleText, AllianceName;
  engine::Ref<engine::SceneObject> Alliance;
  engine::Ref<toolkit::Widget> BadgeIcon;
};
