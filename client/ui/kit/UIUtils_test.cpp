/*
 * Tests the helpers of the kit against real widgets, panels and cameras. KitTest supplies the UI
 * and the game loop; where a result takes time, the test runs a number of frames before it looks.
 * FollowTest adds a world camera, a target and a follower, for the tests of signs that stay over
 * something in the world. Expected values mostly follow from the small numbers set up at the start
 * of each test.
 */
#include "client/ui/kit/UIUtils.h"

#include "client/fx/CurveManager.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "toolkit/core/Panel.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/scroll/ScrollView.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using toolkit::Widget;

using KitUtilsTest = KitTest;

TEST_F(KitUtilsTest, WidgetFromTemplateFitsAnchor) {
  auto* anchor = Create("Slot")->Add<Widget>();
  anchor->Owner().SetLocalPosition({10, 20, 0});
  anchor->SetDimensions(200, 80);
  anchor->SetDepth(7);
  SceneObject* prefab = SceneObject::CreateTemplate("Card");
  auto* card = prefab->Add<Widget>();
  card->SetDepth(2);
  // The icon lies one above the card, which shows whether children are shifted along with the
  // root: the offset is 7 - 2 = 5, so the icon must end at 8.
  SceneObject::Create("Icon", prefab)->Add<Widget>()->SetDepth(3);

  Widget* instance = UIUtils::InstantiateWidget<Widget>(card, anchor);
  EXPECT_EQ(instance->Owner().Parent(), anchor->Owner().Parent());
  EXPECT_EQ(instance->Owner().LocalPosition(), Vector3(10, 20, 0));
  EXPECT_EQ(instance->Width(), 200);
  EXPECT_EQ(instance->Owner().Find("Icon")->Get<Widget>()->Depth(), 8);
  EXPECT_EQ(instance->Owner().Find("Icon")->Layer(), anchor->Owner().Layer())
      << "children must take over the slot's layer";
  using Flags = UIUtils::InstantiateWidgetFlags;
  // The card never sets its dimensions, so 100 is the width it started with, as opposed to the
  // slot's 200.
  EXPECT_EQ(UIUtils::InstantiateWidget<Widget>(card, anchor, Flags::SkipResize)->Width(), 100);
  EXPECT_EQ(UIUtils::InstantiateWidget<Widget>(card, anchor, Flags::SkipSetDepth)->Depth(), 2);
  EXPECT_THROW(UIUtils::InstantiateWidget<Widget>(card, nullptr), std::invalid_argument);
}

TEST_F(KitUtilsTest, LaterCopiesLieAboveEarlierOnes) {
  const auto make = [this] {
    SceneObject* reward = Create("Reward");
    // The depths span 15 - 10 = 5, the step between raised copies in the checks below.
    for (const int depth : {10, 12, 15}) SceneObject::Create("Part", reward)->Add<Widget>()->SetDepth(depth);
    return reward;
  };
  const auto depths = [](const SceneObject* reward) {
    std::vector<int> found;
    for (const auto& part : reward->Children()) found.push_back(part->Get<Widget>()->Depth());
    return found;
  };
  const auto raise = [&] {
    SceneObject* reward = make();
    UIUtils::RaiseDepthLayer("rewards", reward);
    return depths(reward);
  };
  EXPECT_EQ(raise(), (std::vector{10, 12, 15}));
  EXPECT_EQ(raise(), (std::vector{15, 17, 20}));
  EXPECT_EQ(raise(), (std::vector{20, 22, 25}));
  // After three copies the next offset is 15. Lowering takes it back to 10, so the next copy gets
  // the same depths as the third.
  UIUtils::LowerDepthLayer("rewards");
  EXPECT_EQ(raise(), (std::vector{20, 22, 25}));
  UIUtils::ResetDepthLayer("rewards");
  EXPECT_EQ(raise(), (std::vector{10, 12, 15}));
  // The factor alone decides here: 3 times the range of 5 adds 15, although just one copy was
  // raised since the reset.
  SceneObject* set = make();
  UIUtils::SetDepthLayer("rewards", set, 3);
  EXPECT_EQ(depths(set), (std::vector{25, 27, 30}));
}

TEST_F(KitUtilsTest, PanelsFadeInAfterSomeFrames) {
  // Fixes the frame time, so that a fade of 0.3 seconds takes about three frames.
  const engine::time::FixedStep step{0.1f};
  auto* panel = Create("Panel")->Add<toolkit::Panel>();
  panel->alpha = 0.5f;
  UIUtils::FadeInPanels({panel}, 3);
  // Still within the delay of three frames, so the panel must have kept its alpha.
  game.RunFrames(2);
  EXPECT_EQ(panel->alpha, 0.5f);
  // By now the fade has made at most two steps of a third each, starting from 0, so alpha is at
  // most about 0.67.
  game.RunFrames(2);
  EXPECT_LT(panel->alpha, 0.9f);
  game.RunFrames(4);
  EXPECT_EQ(panel->alpha, 1);

  auto* card = Create("Card")->Add<Widget>();
  UIUtils::UpdateFadeOutTween(card->Owner(), /*wantsFadeOut=*/true, engine::time::Game() + 0.5f);
  game.RunFrames(3);
  EXPECT_LT(card->Alpha(), 0.9f);
  // `wantsFadeOut` is still set here, to show that an end time of 0 overrides it and ends the
  // running fade.
  UIUtils::UpdateFadeOutTween(card->Owner(), /*wantsFadeOut=*/true, 0);
  game.RunFrames(1);
  EXPECT_EQ(card->Alpha(), 1);
}

TEST_F(KitUtilsTest, ModelsAreClippedByTheirList) {
  SceneObject* list = Create("List");
  list->Add<toolkit::ScrollView>();
  auto* panel = list->Add<toolkit::Panel>();
  panel->baseClipRegion = {0, 0, 300, 200};
  panel->clipSoftness = {0, 10};
  const engine::Held<engine::Material> paint = engine::MakeAsset<engine::Material>(engine::Shader::Find("Lit"));
  SceneObject* model = SceneObject::Create("Model", list);
  // Both parts share one material, so that the test can tell whether they still share one after
  // the change.
  for (int i = 0; i < 2; ++i) SceneObject::Create("Part", model)->Add<engine::MeshRenderer>()->SetSharedMaterial(paint);

  Hux::UIUtils::SetChildrenShadersToUIMode(*model, false);
  const engine::Material* material = model->Child(0)->Get<engine::MeshRenderer>()->SharedMaterial();
  EXPECT_EQ(material, model->Child(1)->Get<engine::MeshRenderer>()->SharedMaterial());
  // The parts must get a replacement, so that other users of the original material aren't
  // affected.
  EXPECT_NE(material, paint.Get());
  EXPECT_EQ(material->GetShader()->Name(), "HuxG/UI/Model");
  // The scale is one divided by half the size of the clip region: 300 by 200 gives 1/150 and
  // 1/100.
  EXPECT_EQ(material->GetVector("_ClipRange0"), engine::Vector4(0, 0, 1 / 150.0f, 1 / 100.0f));
  // Vertically, half the height divided by the softness is 100 / 10 = 10. The horizontal softness
  // is 0, which allows no such division, and 1000 is expected instead.
  EXPECT_EQ(material->GetVector("_ClipArgs0"), engine::Vector4(1000, 10, 0, 0));
}

TEST_F(KitUtilsTest, ReportsOpenPopupsAndModals) {
  AddWindow("Popup", "Letters");
  AddWindow("Modal", "Question");
  // Adding windows doesn't open them, so nothing may be reported yet.
  EXPECT_FALSE(UIUtils::AreWindowsOpen());
  Open("Modal", "Question");
  EXPECT_TRUE(UIUtils::AreWindowsOpen());
  EXPECT_FALSE(UIUtils::ArePopupsOpen());
  Open("Popup", "Letters");
  EXPECT_TRUE(UIUtils::ArePopupsOpen());
}

// ---- Following things in the world

struct FollowTest : KitTest {
  // The members below are created before this body runs, so they can be connected here. The camera
  // stands 10 units in front of the target, which stays at the origin.
  FollowTest() {
    camera->Owner().SetPosition({0, 0, -10});
    follower->posZ = 3;
    follower->gameCamera = camera;
    follower->uiCamera = windows->GetUiRoot()->Get<engine::Camera>();
    follower->target = target;
  }
  engine::Camera* camera = SceneObject::Create("Eye")->Add<engine::Camera>();
  SceneObject* target = SceneObject::Create("Tower");
  UIFollowTarget* follower = Create("Sign")->Add<UIFollowTarget>();
};

TEST_F(FollowTest, FollowsTargetAtWholeUnits) {
  // The child is what gets hidden when the target is out of view; the follower itself must stay
  // active to notice its return.
  Create("Text", &follower->Owner());
  follower->autoDisableWhenInvisible = true;
  game.RunFrames(1);
  EXPECT_EQ(follower->Owner().LocalPosition(), Vector3(0, 0, 3));
  target->SetPosition({1.2345f, 0, 0});
  game.RunFrames(1);
  const Vector3& position = follower->Owner().LocalPosition();
  EXPECT_GT(position.x, 50);
  // The target's odd x makes it unlikely that the position is whole without being rounded.
  EXPECT_EQ(position.x, std::floor(position.x));
  EXPECT_TRUE(follower->Owner().Child(0)->IsActive());
  target->SetPosition({0, 0, -20});  // behind the camera
  game.RunFrames(1);
  EXPECT_FALSE(follower->Owner().Child(0)->IsActive());
}

TEST_F(FollowTest, SignIsOverItsTargetAsSoonAsItIsShown) {
  auto* sign = Create("Name")->Add<UIFollowWorldTarget>();
  // Set up while inactive, and no frame runs after the activation. The sign must therefore take
  // its place when it is enabled, or it would first show up in the wrong spot.
  sign->Owner().SetActive(false);
  sign->mainCamera = camera;
  sign->uiCamera = follower->uiCamera;
  sign->target = target;
  target->SetPosition({0, 2, 0});
  sign->Owner().SetActive(true);
  // 0.5 is the middle of the view, and the target was moved up, so the sign must be clearly above
  // it.
  EXPECT_GT(follower->uiCamera->WorldToViewport(sign->Owner().Position()).y, 0.6f);
}

TEST_F(FollowTest, PositionHelperMovesAndScalesObject) {
  SceneObject* container = Create("Overlay");
  SceneObject* pip = Create("Pip", container);
  const UIPositionHelper helper(
      camera, follower->uiCamera, [this] { return target->Position(); }, container);
  container->SetLocalPosition({100, 0, 0});
  // SetPosition isn't const, so it is called on a copy, which refers to the same cameras and
  // container. The target is in the middle of the screen and the container 100 to the right, so
  // the pip needs -100, plus the offset of 5 upwards.
  UIPositionHelper(helper).SetPosition(*pip, Vector3(0), {0, 5});
  EXPECT_TRUE(engine::Near(pip->LocalPosition(), {-100, 5, 0}));
  const engine::Curve line = engine::Curve::Linear(0, 0, 1, 1);
  // A distance of 10 is halfway between 5 and 15, so the scale is halfway between 3 and 1.
  EXPECT_EQ(helper.SetScale(*pip, Vector3(0), 5, 15, 1, 3, line), 10);
  EXPECT_EQ(pip->LocalScale(), Vector3(2));
  // The offset puts the point far beyond the maximum distance, where the scale stays at its
  // minimum.
  helper.SetScale(*pip, {0, 0, 100}, 5, 15, 1, 3, line);
  EXPECT_EQ(pip->LocalScale(), Vector3(1));
}

// ---- Other helpers

TEST_F(KitUtilsTest, CurvesComeFromTemplateOrAreLinear) {
  const CurveManager& curves = CurveManager::Instance();
  // The expected value is that of 3t² - 2t³ at 0.25: 0.1875 - 0.03125, or about 0.156. A straight
  // line would give 0.25.
  EXPECT_NEAR(curves.ZoomInToTarget.At(0.25f), 0.156f, 0.001f);
  EXPECT_NEAR(curves.UpAndDownCurve.At(1), 0, 0.001f);
  EXPECT_NEAR(curves.cr_introCurve.At(0.3f), 0.3f, 0.001f);
  EXPECT_EQ(curves.DefaultBuildingZoomMount, Vector3(0, 20, 20));
}

TEST_F(KitUtilsTest, FormatsDurationsAndNumbers) {
  // Fractions are dropped at 59.4, but a value just short of the hour counts as the full hour.
  // From there on, hours are shown too.
  const std::pair<float, std::string> clocks[] = {
      {59.4f, "00:59"}, {3599, "59:59"}, {3599.9998f, "1:00:00"}, {3600, "1:00:00"}, {90061, "1:01:01"}};
  for (const auto& [seconds, text] : clocks) EXPECT_EQ(UIHelper::FormatTimeFromSeconds(seconds), text);
  EXPECT_EQ(UIHelper::FormatTimeFromSecondsLetters(45), Hux::Localizer::Substitute("ID_TIME_SECS", "number", "45"));
  EXPECT_EQ(UIHelper::FormatTimeFromSecondsLetters(60),
            Hux::Localizer::Substitute("ID_TIME_MINS_SECS", {{"number1", "1"}, {"number2", "0"}}));
  EXPECT_EQ(UIHelper::FormatWithColor({1, 0, 0, 1}, "abc"), "[FF0000]abc[-]");
  // The three results are joined: "+2.5", "-1" and "0", which gets no sign.
  EXPECT_EQ(UIHelper::AddSign(2.5f) + UIHelper::AddSign(-1) + UIHelper::AddSign(0), "+2.5-10");
  EXPECT_EQ(UIHelper::GetProgressPercent(5, 0, 10), 0.5f);
  EXPECT_EQ(UIHelper::GetProgressPercent(11, 0, 10), 1);
  // An empty range gives 0 instead of a division by zero.
  EXPECT_EQ(UIHelper::GetProgressPercent(5, 10, 10), 0);
  // ConstrainTo leaves a size that already fits, while FitTo also enlarges: the factor is the
  // smaller of 200/100 and 200/50, so 2.
  EXPECT_EQ(UIHelper::ConstrainTo({100, 50}, {200, 200}), Vector2(100, 50));
  EXPECT_EQ(UIHelper::FitTo({100, 50}, {200, 200}), Vector2(200, 100));
}

TEST_F(KitUtilsTest, BlursPicture) {
  engine::Texture picture(64, 64);
  for (int y = 0; y < 64; ++y) {
    // The left half is black and the right half has full red, which leaves one sharp edge in the
    // middle.
    for (int x = 0; x < 64; ++x) picture.SetPixel(x, y, x < 32 ? engine::Color{0, 0, 0, 1} : engine::Color{});
  }
  picture.Apply();
  const engine::Held<engine::Texture> blurred = UIHelper::Blur(picture);
  // The size follows from the screen, not from the picture.
  EXPECT_EQ(blurred->Width(), static_cast<int>(static_cast<float>(engine::screen::Width()) * 0.375f));
  // The edge must have become a mix of both halves, while the samples near the sides are too far
  // away to change.
  EXPECT_NEAR(blurred->Sample(0.5f, 0.5f).r, 0.5f, 0.1f);
  EXPECT_NEAR(blurred->Sample(0.1f, 0.5f).r, 0, 0.02f);
  EXPECT_NEAR(blurred->Sample(0.9f, 0.5f).r, 1, 0.02f);
}

}  // namespace
