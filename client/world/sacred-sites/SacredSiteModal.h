#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/sprites/Sprite.h"

// Explains the score or the rewards of a sacred site or control point.
class SacredSiteModal : public NoxModal {
 public:
  struct InitInfo {
    std::string title, subtitle, text;  // localization ids, or plain text
    std::int32_t score = 0;             // shown if there are no rewards
    std::vector<RedeemerObject> rewards;
  };
  static Hux::WindowInfoPtr Open(InitInfo info) { return Show<SacredSiteModal>(std::move(info)); }

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&SacredSiteModal::Title, &SacredSiteModal::Subtitle, &SacredSiteModal::Text, &SacredSiteModal::Grid,
           &SacredSiteModal::Score>(type);
  }

 private:
  void OnCostButtonPressed() { CloseWindow(); }  // closes the modal, because a tap on a reward leads to another screen

  engine::Ref<toolkit::Label> Title, Subtitle, Text;
  engine::Ref<SceneObject> Grid, Score;
};

// Explains how alliances win sacred sites.
class SacredSiteRulesPopup : public NoxPopup {
 public:
  static void Open() { Show<SacredSiteRulesPopup>(); }

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&SacredSiteRulesPopup::FactionSprite>(type); }

 private:
  engine::Ref<toolkit::Sprite> FactionSprite;
};
