/*
 * Drives a text hint with posted touch events and checks what appears below the target. The test
 * goes through a plain hold, then swipes of different lengths, and finally the removal of the hint
 * during a press. The steps share one target and one overlay, so each must end with the finger up.
 */
#include "client/ui/kit/HintOverlay.h"

#include "client/ui/kit/KitTest.h"
#include "engine/core/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "toolkit/text/Label.h"

namespace {

using engine::Vector2;
using Event = engine::input::Event;

struct HintTest : KitTest {
  // Posts a touch event, `above` pixels above the center of the target.
  void Finger(Event::Kind kind, float above = 0) {
    const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
    // The target's position is converted to screen pixels, the unit in which swipes are measured.
    const Vector2 center(eye->WorldToScreen(target->Owner().Position()));
    engine::input::Post({.kind = kind, .at = center + Vector2(0, above)});
    game.RunFrames(2);
  }
  // Searches below the target, where the overlay puts the hint. Null means that no hint is open.
  engine::SceneObject* ShownHint() { return Hux::Util::GetObjectContainingName(&target->Owner(), "ui_hintText"); }

  toolkit::Widget* const target = Create("Target")->Add<toolkit::Widget>();
};

TEST_F(HintTest, HintShowsWhileHeldAndReportsSwipeUp) {
  // The size must be set before the hint is added, because the collider is measured at that
  // moment.
  target->SetDimensions(200, 80);
  TextHintOverlay& hint = TextHintOverlay::AddTextHint(*target, "Wood");
  // Adding a hint twice returns the same overlay with the new text.
  EXPECT_EQ(&TextHintOverlay::AddTextHint(*target, "Good wood"), &hint);
  EXPECT_EQ(target->Owner().Get<engine::BoxCollider>()->Size(), engine::Vector3(200, 80, 1));
  game.RunFrames(2);

  Finger(Event::Kind::TouchDown);
  ASSERT_TRUE(ShownHint());
  EXPECT_EQ(ShownHint()->Find("Front/Description")->Get<toolkit::Label>()->Text(), "Good wood");
  const float screen = static_cast<float>(engine::screen::Height());
  const float height = static_cast<float>(ShownHint()->Get<toolkit::Widget>()->Height());
  // No OnSwipe is set yet, so the smaller gap of 0.025 applies.
  EXPECT_FLOAT_EQ(ShownHint()->LocalPosition().y, (height + 80) / 2 + screen * 0.025f);
  Finger(Event::Kind::TouchUp);
  EXPECT_FALSE(ShownHint());

  int swipes = 0;
  hint.OnSwipe = [&](const engine::Value&) { ++swipes; };
  // 0.09 and 0.12 lie on either side of the limit of 0.1, and -0.3 is a long swipe down, which
  // must not count.
  for (const auto& [distance, isSwipe] : {std::pair{0.09f, false}, {0.12f, true}, {-0.3f, false}}) {
    swipes = 0;
    Finger(Event::Kind::TouchDown);
    Finger(Event::Kind::TouchMove, distance * screen);
    Finger(Event::Kind::TouchUp, distance * screen);
    EXPECT_EQ(swipes, isSwipe) << distance;
  }

  Finger(Event::Kind::TouchDown);
  TextHintOverlay::Remove(*target);
  game.RunFrames(2);
  EXPECT_FALSE(ShownHint()) << "removing a hint must also hide it while it is open";
  // The target still gets touches after the removal, so a handler left behind would show a hint
  // again.
  Finger(Event::Kind::TouchUp);
  Finger(Event::Kind::TouchDown);
  EXPECT_FALSE(ShownHint());
  Finger(Event::Kind::TouchUp);
}

}  // namespace
