/*
 * Exercises small controls one at a time: a conditional button, a slider, timers, a toggler and a
 * faction panel. Some come from templates, and others are assembled from bare objects whose
 * children carry fixed names. The timer tests let time pass by running frames.
 */
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/ButtonFeedbackController.h"
#include "client/ui/kit/FactionPanel.h"
#include "client/ui/kit/GenericSlider.h"
#include "client/ui/kit/GenericTimer.h"
#include "client/ui/kit/GenericToggler.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/TimerOverlay.h"
#include "toolkit/core/Panel.h"
#include "toolkit/scroll/ScrollView.h"

namespace {

using ControlsTest = KitTest;

TEST_F(ControlsTest, ButtonReportsFirstFailingCondition) {
  auto* control = Show<toolkit::Button>("Kit/Button")->Owner().Add<ButtonFeedbackController>();
  std::string calls;
  bool isMine = false, canDonate = false;
  // Holds the flag by reference, so the condition sees later changes. A failed condition adds its
  // name and the button's data to the log, as in "donate!".
  const auto reason = [&](const bool& isMet, const char* name, bool hides) {
    return ButtonFeedbackController::ReasonDesc{
        [&isMet](const engine::Value&) { return isMet; },
        [&calls, name](const engine::Value& data) { calls += name + data.As<std::string>() + " "; }, hides};
  };
  const std::vector reasons = {reason(isMine, "mine", true), reason(canDonate, "donate", false)};
  control->Initialize([&](const engine::Value&) { calls += "done "; }, "!", reasons);
  // The first condition fails and is marked as hiding, so the whole button disappears.
  EXPECT_FALSE(control->Owner().IsActive());
  isMine = true;
  control->UpdateState();
  EXPECT_FALSE(control->AllActionsValid());
  // Now only the second condition fails. It does not hide the button, so the tap reaches its
  // callback instead of the action.
  TapOn(control->Owner());
  canDonate = true;
  // There is no UpdateState call after the flag changed, so the tap itself has to evaluate the
  // conditions again.
  TapOn(control->Owner());
  EXPECT_EQ(calls, "donate! done ");
}

TEST_F(ControlsTest, SliderMovesByHandleAndRail) {
  engine::SceneObject* object = Create("Slider");
  for (const char* label : {"Label", "Value"}) Create(label, object)->Add<toolkit::Label>();
  for (const char* sprite : {"Handle", "Fill"}) Create(sprite, object)->Add<toolkit::Sprite>();
  auto* rail = object->Add<toolkit::Widget>();
  rail->SetPivot(toolkit::Pivot::Left);
  rail->SetDimensions(340, 40);
  rail->autoResizeBoxCollider = true;
  object->Add<engine::BoxCollider>();
  auto* slider = object->Add<GenericSlider>();
  std::vector<float> values;
  // Rounds the values, so that a small error in the handle's position cannot break the exact
  // comparison below.
  slider->OnChange += [&](float value) { values.push_back(std::round(value)); };

  // A value above the maximum is clamped, which puts the handle at the right end.
  slider->Initialize("Volume", 150, 0, 100);
  EXPECT_EQ(object->Find("Handle")->LocalPosition().x, GenericSlider::MAX_X);
  // An empty range has no length to divide by, and the handle goes to the left end.
  slider->Initialize("Volume", 5, 5, 5);
  EXPECT_EQ(object->Find("Handle")->LocalPosition().x, GenericSlider::MIN_X);
  slider->Initialize("Volume", 0, 0, 100);
  TapOn(*object, {60, 0});  // near the handle, so it does not move
  TapOn(*object, {170, 0});
  // The rail is 340 wide and starts at its left pivot, so 170 is the middle and gives 50. The
  // single entry also shows that Initialize reports no change.
  EXPECT_EQ(values, std::vector<float>{50});
}

TEST_F(ControlsTest, TimerCountsDownCallsBackOnceAndHides) {
  auto* timer = Show<GenericTimer>("UI/SharedComponents/Widgets/ui_timer2_01_pre");
  int ends = 0;
  timer->InitTimer(2.5, 2.5, /*bWantsBar=*/false, [&] { ++ends; });
  std::string shown;
  for (int i = 0; i < 200; ++i) {
    const std::string& now = timer->timerLabel->Text();
    // Adds a text only when it differs from the last one, so each step of the countdown is listed
    // once.
    if (!shown.ends_with(now)) shown += " " + now;
    game.RunFrames(1);
  }
  // Seconds are rounded down: 2.5 starts as 2s, and 0s is shown during the last second.
  EXPECT_EQ(shown, " 2s 1s 0s");
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(timer->Owner().IsActive());
  // The override must bring back the timer that has just hidden itself, and keep it visible.
  timer->SetTextOverride("Soon");
  game.RunFrames(100);
  EXPECT_TRUE(timer->Owner().IsActive());
  EXPECT_EQ(timer->timerLabel->Text(), "Soon");
  timer->InitTimer(3700, 3700, /*bWantsBar=*/false, {}, /*selfUpdate=*/true, /*shortFormat=*/false);
  // 3700 seconds are 3600 + 60 + 40.
  EXPECT_EQ(timer->timerLabel->Text(), "1h 1m 40s");
}

TEST_F(ControlsTest, TimerInViewRestartsWithEachUpdate) {
  using ReactiveViewLayer::ViewContext;
  engine::SceneObject* root = Create("View");
  root->Add<NoxTimeManagerBehaviour>();
  const auto show = [&](int seconds, float x) {
    TimerOverlayProperties props;
    props.secondsRemaining = seconds;
    props.localPos = {x, 0, 0};
    ViewContext::RenderHierarchy(TimerOverlay::Element("Timer", props), root);
    // The timer object may appear some time after the render, so wait for it before reading its
    // label.
    EXPECT_TRUE(Until([&] { return root->Find("Timer/TimerGO"); }));
    return root->Find("Timer/TimerGO")->Get<GenericTimer>()->timerLabel->Text();
  };
  show(20, 0);
  game.RunFrames(90);
  // Only the position differs from the first call, yet the countdown must start again at 20
  // although frames have passed.
  EXPECT_EQ(show(20, 5), "20s");
  EXPECT_EQ(show(30, 5), "30s");
}

TEST_F(ControlsTest, TogglerStartsOverAfterLimit) {
  engine::SceneObject* object = Create("Toggler");
  auto* label = Create("Label", object)->Add<toolkit::Label>();
  auto* toggler = object->Add<GenericToggler>();
  toggler->Initialize(3, 7);
  EXPECT_EQ(label->Text(), "3");
  toggler->OnClick();
  // The click leads from 3 back to 1, and not to 0 or 4.
  EXPECT_EQ(label->Text(), "1");
}

TEST_F(ControlsTest, FactionPanelSwapsBandsAndHidesEffectsInListsWithSoftBorders) {
  const auto make = [&](engine::SceneObject* parent) {
    engine::SceneObject* object = Create("Panel", parent);
    // Stays inactive during assembly, so that OnCreate finds the sprite and the three bands when
    // the object is switched on.
    object->SetActive(false);
    object->Add<toolkit::Sprite>();
    auto* panel = object->Add<FactionPanel>();
    int band = 0;
    // Numbers the bands 0, 1 and 2 through their top anchors, which makes the swap visible in
    // plain numbers.
    for (auto* part : {&panel->HexAnim, &panel->HexStatic, &panel->TehlaniNoise}) {
      *part = Create("Band", object)->Add<toolkit::Widget>();
      (*part)->topAnchor.relative = static_cast<float>(band++);
    }
    object->SetActive(true);
    return panel;
  };
  FactionPanel* panel = make(nullptr);
  EXPECT_EQ(panel->PanelSprite->GetFlip(), toolkit::Flip::Vertically);
  // Both hex bands take the 2 of the noise band, and the noise takes the 1 of HexStatic.
  EXPECT_EQ(panel->HexAnim->topAnchor.relative, 2);
  EXPECT_EQ(panel->TehlaniNoise->topAnchor.relative, 1);

  engine::SceneObject* list = Create("List");
  auto* clip = list->Add<toolkit::Panel>();
  clip->clipping = toolkit::Panel::Clipping::SoftClip;
  clip->clipSoftness = {0, 8};
  list->Add<toolkit::ScrollView>();
  panel = make(list);
  // The check for a list is not part of OnCreate, so frames must pass before the effects are
  // hidden.
  game.RunFrames(2);
  EXPECT_FALSE(panel->HexAnim->IsRendering());
}

}  // namespace
