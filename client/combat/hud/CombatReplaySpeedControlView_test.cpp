/*
 * Taps the button in a rendered hierarchy and reads the engine's time scale after each step, to
 * check the cycle of speeds, a repeated render, and the removal of the view.
 */
#include "client/combat/hud/CombatReplaySpeedControlView.h"

#include <gmock/gmock.h>

#include "client/ui/kit/KitTest.h"
#include "engine/core/Time.h"

using ReactiveViewLayer::ViewContext;

struct CombatReplaySpeedControlViewTest : KitTest {
  void Render(bool isShown) {
    auto root = ViewContext::Group("Hud");
    if (isShown) root->Add(ViewContext::Element<CombatReplaySpeedControlView>("SpeedControlView"));
    ViewContext::RenderHierarchy(root, parent);
    game.RunFrames(30);
  }
  void Tap() { TapOn(*parent->Find("Hud/SpeedControlView/SpeedControl")); }

  engine::SceneObject* parent = Create("Parent");
};

TEST_F(CombatReplaySpeedControlViewTest, RestoresNormalSpeedWhenRemoved) {
  Render(true);
  std::vector<float> speeds;
  // Five taps pass the wrap to normal speed and stop at 4x, so that the checks below can notice an
  // unwanted reset.
  for (int i = 0; i < 5; ++i) {
    Tap();
    speeds.push_back(engine::time::Scale());
  }
  EXPECT_THAT(speeds, testing::ElementsAre(2, 4, 1, 2, 4));
  Render(true);
  EXPECT_EQ(engine::time::Scale(), 4) << "a render must not change the replay speed";
  EXPECT_TRUE(parent->Find("Hud/SpeedControlView/SpeedControl/Speed400")->IsActive());
  // Leaves the view out of the hierarchy, which unmounts it.
  Render(false);
  EXPECT_EQ(engine::time::Scale(), 1);
}
