/*
 * Builds small scenes of buttons, covers and cameras, runs a few frames, and checks what
 * FindTextOnScreen and FindTarget report. The first test hides one button step by step, so its
 * later checks depend on the earlier changes. The second compares two targets that have the same
 * name.
 */
#include "toolkit/text/TextOnScreen.h"

#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/input/TouchTargets.h"
#include "toolkit/text/Label.h"

namespace toolkit {
namespace {

struct TextOnScreenTest : WidgetTest {
  SceneObject* MakeButton(const char* text, Vector2 at, int depth) {
    auto* button = Make("Button", at, {200, 60});
    button->SetDepth(depth);
    button->autoResizeBoxCollider = true;
    button->Owner().Add<engine::BoxCollider>()->SetSize({200, 60, 1});
    Make<Label>("Text", {0, 0}, {180, 40}, &button->Owner())->SetText(text);
    return &button->Owner();
  }
};

TEST_F(TextOnScreenTest, FindsOnlyTextThatCanBeReadAndTouched) {
  SceneObject* button = MakeButton("[b]Use[/b]", {100, 50}, 1);
  game.RunFrames(2);
  const auto position = FindTextOnScreen("Use", /*isTouchable=*/true);
  ASSERT_TRUE(position);
  EXPECT_LT(glm::distance(*position, PixelAt({100, 50})), 1);
  EXPECT_FALSE(FindTextOnScreen("Us", /*isTouchable=*/false));
  EXPECT_TRUE(FindTarget("Button")->isTouchable);

  // The cover gets a parent of its own because IsTouchable searches below the parent of the
  // touched object. Directly beside the button it would share the button's parent, and the label
  // would still count as reached.
  SceneObject* cover = SceneObject::Create("Cover", &Make("Window", {0, 0}, {2, 2})->Owner());
  auto* shade = cover->Add<Widget>();
  shade->SetDimensions(kWidth, kHeight);
  shade->SetDepth(9);
  cover->Add<engine::BoxCollider>()->SetSize({kWidth, kHeight, 1});
  game.RunFrames(2);
  EXPECT_TRUE(FindTextOnScreen("Use", /*isTouchable=*/false));
  EXPECT_FALSE(FindTextOnScreen("Use", /*isTouchable=*/true)) << "covered text must not count as touchable";
  EXPECT_FALSE(FindTarget("Button")->isTouchable);

  // The alpha is set on the button, not on the label, and is below the minimum of 0.5 that
  // TextOnScreen applies to the final alpha.
  button->Get<Widget>()->SetAlpha(0.2f);
  EXPECT_FALSE(FindTextOnScreen("Use", /*isTouchable=*/false)) << "faded text must not be found";
}

TEST_F(TextOnScreenTest, ObjectsOfTheSceneAreBetterTargetsThanWidgetsOutOfReach) {
  constexpr int kScene = 9;
  root->camera->cullingMask = ~(1u << kScene);
  SceneObject::Create("Eye")->Add<engine::Camera>()->cullingMask = 1u << kScene;
  MakeButton("Use", {kWidth, 0}, 1);
  SceneObject* house = SceneObject::Create("Button");
  house->SetLayer(kScene);
  house->Add<engine::BoxCollider>();
  // The second round puts the house behind the camera, where a plain perspective division would
  // mirror it to the opposite side of the screen.
  for (const float ahead : {100.0f, -100.0f}) {
    house->SetPosition({0, 200, ahead});
    game.RunFrames(2);
    const auto target = FindTarget("Button");
    EXPECT_FALSE(target->isWidget);
    EXPECT_GT(target->at.y, kHeight) << "a drag must know where the house is, even behind the camera";
  }
}

}  // namespace
}  // namespace toolkit
