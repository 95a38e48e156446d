#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/sprites/Sprite.h"

// Explains how well a sacred site or an outpost is held, or what it gives.
class SacredSiteModal : public NoxModal {
 public:
  struct InitInfo {
    std::string title, subtitle, text;  // identifiers, or texts as they are
    std::int32_t score = 0;             // shown where there are no rewards
    std::vector<RedeemerObject> rewards;
  };
  static Hux::WindowInfoPtr Open(InitInfo info) { return Show<SacredSiteModal>(std::move(info)); }

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&SacredSiteModal::Title, &SacredSiteModal::Subtitle, &SacredSiteModal::Text, &SacredSiteModal::Grid,
           &SacredSiteModal::Score>(type);
  }

 private:
  void OnCostButtonPressed() { CloseWindow(); }  // it leads elsewhere

  engine::Ref<toolkit::Label> Title, Subtitle, Text;
  engine::Ref<SceneObject> Grid, Score;
};

// How alliances win sacred sites.
class SacredSiteRulesPopup : public NoxPopup {
 public:
  static void Open() { Show<SacredSiteRulesPopup>(); }

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&SacredSiteRulesPopup::FactionSprite>(type); }

 private:
  engine::Ref<toolkit::Sprite> FactionSprite;
};
