#pragma once

#include <cstdint>

#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"

// The badge of an alliance: an icon on a ground with a frame around it, each in a color of its own. One number says
// which of them, by their places in the lists of the balance data: four bits each for icon, ground, the icon's color,
// the ground's, the faction whose lists these are, the frame and its color.
class AllianceBadge : public engine::Component {
 public:
  static constexpr std::int32_t TehlaniIndex = 0, KovantIndex = 1;

  static AllianceBadge* Create(toolkit::Widget& parent, std::int32_t id);  // in it, and as wide

  void SetId(float width, std::int32_t id);

  static void describe(auto& type) {
    using Self = AllianceBadge;
    Fields<&Self::IconTexture, &Self::BackgroundTexture, &Self::FrameTexture, &Self::IconSprite,
           &Self::BackgroundSprite, &Self::FrameSprite>(type);
  }

 private:
  engine::Ref<Hux::UITextureRef> IconTexture, BackgroundTexture, FrameTexture;  // for large badges
  engine::Ref<toolkit::Sprite> IconSprite, BackgroundSprite, FrameSprite;       // for small ones
};
