#pragma once

#include <initializer_list>

#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"

// A decorated panel in the look of the player's faction: mirrored, with its effects fading in, and none within lists
// that fade at their border.
class FactionPanel : public engine::Component {
 public:
  engine::Ref<toolkit::Sprite> PanelSprite;  // its own unless given
  engine::Ref<toolkit::Widget> HexAnim, HexStatic, TehlaniNoise;  // each may be missing
  engine::Ref<toolkit::Sprite> GradientOverlay;                   // likewise

  void FadeInVfx(toolkit::Widget& texture);
  void CheckForScrollViewCompatibility();
  void TurnOffFancyStuff();

  static void describe(auto& type) {
    Fields<&FactionPanel::PanelSprite, &FactionPanel::HexAnim, &FactionPanel::HexStatic,
           &FactionPanel::TehlaniNoise, &FactionPanel::GradientOverlay>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override { CheckForScrollViewCompatibility(); }

 private:
  void SwapBands();
};
