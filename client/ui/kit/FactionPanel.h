#pragma once

#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"

// A decorated panel, mirrored to suit the player's faction. Its effects fade in, but are hidden in lists with soft
// borders.
class FactionPanel : public engine::Component {
 public:
  engine::Ref<toolkit::Sprite> PanelSprite;                       // default: the sprite of this object
  engine::Ref<toolkit::Widget> HexAnim, HexStatic, TehlaniNoise;  // each may be missing
  engine::Ref<toolkit::Sprite> GradientOverlay;                   // may be missing

  void FadeInVfx(toolkit::Widget& texture);
  void CheckForScrollViewCompatibility();
  void TurnOffFancyStuff();

  static void describe(auto& type) {
    Fields<&FactionPanel::PanelSprite, &FactionPanel::HexAnim, &FactionPanel::HexStatic, &FactionPanel::TehlaniNoise,
           &FactionPanel::GradientOverlay>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override { CheckForScrollViewCompatibility(); }

 private:
  void SwapBands();
};
