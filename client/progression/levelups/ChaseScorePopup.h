#pragma once

#include <cstdint>
#include <optional>

#include "client/ui/window/Window.h"
#include "engine/anim/Curve.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class CollectMotionController;

// Shows how much renown the player has gained: a number above everything else, from which tokens fly to the HUD. The
// window ignores touches.
class ChaseScorePopup : public Hux::Window {
 public:
  static constexpr const char* NAME = "ChaseScorePopup";

  static Hux::WindowInfoPtr Open(std::int32_t increasedNum);

  void SetupWindow() override;  // shows only the burst if the window has no data

  static void describe(auto& type) {
    using Self = ChaseScorePopup;
    Fields<&Self::MessageContainer, &Self::Message, &Self::MessageDropShadow, &Self::Pop, &Self::Startburst,
           &Self::ScoreGlow, &Self::ScoreGlowCurve, &Self::OutroCurve, &Self::chaseDooberSprite>(type);
  }

 private:
  void ShowScore();
  engine::Routine CountUp();
  void Grow();
  void Shrink();
  void MakeProsperityDoobers(float duration);
  static engine::Routine CollectionSoundVfx();
  void DestinationReachedDelegate(CollectMotionController* controller);

  engine::Ref<toolkit::Widget> MessageContainer, Pop, ScoreGlow;
  engine::Ref<toolkit::Label> Message, MessageDropShadow;
  engine::Ref<engine::SceneObject> Startburst;
  engine::Curve ScoreGlowCurve, OutroCurve;
  engine::Ref<toolkit::Sprite> chaseDooberSprite;
  std::optional<std::int32_t> m_increasedNum;  // gained renown; null if the window has no data
};
