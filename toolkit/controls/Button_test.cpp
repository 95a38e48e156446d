/*
 * Tests buttons through simulated touches and mouse moves: their sprites, colors, clicks, drags
 * and copies. Each test starts from one button of 200 by 80 in the middle of the panel. Input
 * takes effect through the game's frames, so the tests run a few before they check the result.
 */
#include "toolkit/controls/Button.h"

#include "engine/physics/Collider.h"
#include "toolkit/controls/ButtonOffset.h"
#include "toolkit/controls/ButtonScale.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

namespace toolkit {
namespace {

using State = Feedback::State;

constexpr const char* kNormal = "ui_01_primaryButtonNormal_01";
constexpr const char* kHover = "ui_01_primaryButtonHover_01";
constexpr const char* kPressed = "ui_01_primaryButtonPressed_01";

// Counts clicks twice: `clicks` through the button's own callback, `received` through a listener
// on the same object. This shows whether both agree on which clicks count.
struct ButtonTest : WidgetTest {
  ButtonTest() {
    sprite = Make<Sprite>("Button", {0, 0}, {200, 80});
    sprite->SetSpriteName(kNormal);
    sprite->Owner().Add<engine::BoxCollider>()->SetSize({200, 80, 1});
    button = sprite->Owner().Add<Button>();
    button->onClick += [this] {
      EXPECT_EQ(Button::Current(), button);
      ++clicks;
    };
    Listener::Get(button->Owner()).onClick += [this](SceneObject*) { ++received; };
  }
  const Vector2 center = PixelAt({0, 0});
  // The button reaches 100 to each side of the center, so 400 is well outside it.
  const Vector2 away = PixelAt({400, 0});
  Sprite* sprite;
  Button* button;
  int clicks = 0, received = 0;
};

// Ends a press in five ways, each of which must bring back the normal sprite by the next frame.
TEST_F(ButtonTest, PressedLookStartsAtOnceAndEndsWithThePress) {
  button->SetSprite(State::Pressed, kPressed);
  button->SetSprite(State::Hover, kHover);
  using End = void (*)(ButtonTest&);
  const End ends[] = {
      [](ButtonTest& test) { test.game.Release(test.center); },
      [](ButtonTest& test) { test.game.Release(test.away); },
      [](ButtonTest& test) { test.game.Move(test.away); },  // starts a drag
      [](ButtonTest& test) { test.button->Owner().SetActive(false); },
      [](ButtonTest& test) { test.button->SetEnabled(false); },
  };
  for (const End end : ends) {
    game.Press(center);
    game.RunFrames(1);
    EXPECT_EQ(sprite->SpriteName(), kPressed);
    end(*this);
    game.RunFrames(1);
    EXPECT_EQ(sprite->SpriteName(), kNormal);
    // Some of the ways leave the finger down or the button inactive or disabled, so everything is
    // reset before the next round.
    game.Release(away);
    button->Owner().SetActive(true);
    button->SetEnabled(true);
    game.RunFrames(1);
    EXPECT_EQ(button->GetState(), State::Normal);
  }
  // Only the first way, a release over the button, is a click.
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(Button::Current(), nullptr);

  game.Hover(center);
  EXPECT_EQ(sprite->SpriteName(), kHover);
  game.Hover(away);
  EXPECT_EQ(sprite->SpriteName(), kNormal);
}

TEST_F(ButtonTest, DisabledButtonTakesNoClicksButLetsDragsThrough) {
  Vector2 dragged{0};
  Listener::Get(panel->Owner()).onDrag = [&](SceneObject*, Vector2 delta) { dragged += delta; };
  // Disabling the button while its object is inactive checks that the disabled look is there once
  // the object is active again.
  button->Owner().SetActive(false);
  button->SetEnabled(false);
  button->Owner().SetActive(true);
  game.RunFrames(1);
  // No disabled sprite or color is set, so the default applies: the alpha of 1 is halved.
  EXPECT_EQ(sprite->Alpha(), 0.5f);
  game.Tap(center);
  EXPECT_EQ(clicks + received, 0);
  game.Drag(center, center + Vector2(0, 100));
  EXPECT_GT(dragged.y, 80);
  button->SetEnabled(true);
  game.RunFrames(2);
  EXPECT_EQ(sprite->Alpha(), 1);
  game.Tap(center);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(received, 1);
}

// Scale, offset and color must not drift when presses interrupt the animation of the release
// before.
TEST_F(ButtonTest, SizePositionAndColorRecoverFromFastTaps) {
  SceneObject& object = button->Owner();
  object.Add<ButtonScale>();
  object.Add<ButtonOffset>();
  sprite->SetColor({1, 0.5f, 1, 1});
  game.RunFrames(1);
  for (int tap = 0; tap < 5; ++tap) {
    game.Press(center);
    game.RunFrames(1);
    EXPECT_NEAR(object.LocalScale().x, 0.95f, 1e-4f);
    EXPECT_NEAR(object.LocalPosition().y, -3, 1e-4f);
    // The default pressed color is 0.8 times the own color: 0.5 * 0.8 = 0.4.
    EXPECT_NEAR(sprite->GetColor().g, 0.4f, 1e-4f);
    game.Release(center);
    game.RunFrames(3);
  }
  // Gives the last release time to finish its animation before the exact values are checked.
  game.RunFrames(20);
  EXPECT_NEAR(object.LocalScale().x, 1, 1e-4f);
  EXPECT_NEAR(object.LocalPosition().y, 0, 1e-4f);
  EXPECT_EQ(sprite->GetColor(), Color(1, 0.5f, 1, 1));
  EXPECT_EQ(clicks, 5);
}

TEST_F(ButtonTest, OnlyAPressTintsTheOverlay) {
  Widget* overlay = Make("Overlay", {0, 0}, {10, 10});
  // A second feedback component on the same object, which changes the overlay instead of the
  // button.
  auto* tint = button->Owner().Add<ButtonColor>();
  tint->tweenTarget = &overlay->Owner();
  const Color clear(0, 0, 0, 0), red(1, 0, 0, 0.5f);
  for (const State state : {State::Normal, State::Hover, State::Disabled}) tint->SetColor(state, clear);
  tint->SetColor(State::Pressed, red);
  game.RunFrames(1);
  EXPECT_EQ(overlay->GetColor(), clear);
  game.Press(center);
  // One frame is enough for a press, which has no duration. The release below fades and needs
  // more.
  game.RunFrames(1);
  EXPECT_EQ(overlay->GetColor(), red);
  game.Release(center);
  game.RunFrames(20);
  EXPECT_EQ(overlay->GetColor(), clear);
}

TEST_F(ButtonTest, ACopyLooksAndClicksLikeTheOriginal) {
  button->SetSprite(State::Pressed, kPressed);
  button->SetColor(State::Hover, Color(1, 0, 0, 1));
  // The copy lies at the same place as the original, so a press at the center could hit either.
  auto* copy = button->Owner().Instantiate(&panel->Owner())->Get<Button>();
  EXPECT_EQ(copy->SpriteOf(State::Pressed), kPressed);
  EXPECT_EQ(copy->ColorOf(State::Hover), Color(1, 0, 0, 1));
  // A color that was never set must stay unset in the copy, so that the default still applies.
  EXPECT_FALSE(copy->ColorOf(State::Pressed));
  game.Press(center);
  game.RunFrames(1);
  EXPECT_EQ(copy->GetState(), State::Pressed) << "the copy on top must take the press";
  EXPECT_EQ(button->GetState(), State::Normal);
}

}  // namespace
}  // namespace toolkit
