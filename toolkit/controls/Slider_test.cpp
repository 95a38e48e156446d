/*
 * Checks progress bars, sliders and scroll bars with simulated touches on a bar whose usable
 * length is 200 units, from -100 to 100. One unit of finger movement is therefore 0.005 of a
 * slider's value, which gives most of the expected numbers. The last test connects a scroll bar to
 * a real list and checks both directions.
 */
#include "toolkit/controls/Slider.h"

#include "engine/physics/Collider.h"
#include "toolkit/controls/ScrollBar.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/scroll/ScrollView.h"

namespace toolkit {
namespace {

struct SliderTest : WidgetTest {
  // Creates a bar of 220 units, whose foreground stays 10 units away from each end.
  template <class Bar = Slider>
  Bar* Add(Vector2 size = {220, 40}) {
    Widget* widget = Make("Bar", {0, 0}, size);
    widget->Owner().Add<engine::BoxCollider>()->SetSize({size, 1});
    auto* bar = widget->Owner().Add<Bar>();
    bar->foreground = Make("Foreground", {0, 0}, {10, 10}, &widget->Owner());
    bar->foreground->AnchorTo(&widget->Owner(), Vector4(10));
    bar->inset = 10;
    return bar;
  }
  // Adds the local position to both corners, which gives left, bottom, right and top in the space
  // of the bar.
  static Vector4 Covered(const ProgressBar& bar) {
    const Widget& foreground = *bar.foreground;
    return foreground.Sides() +
           Vector4(Vector2(foreground.Owner().LocalPosition()), Vector2(foreground.Owner().LocalPosition()));
  }
};

// A quarter of 200 units is 50, so the foreground covers 50 units at the end where the direction
// begins.
TEST_F(SliderTest, TheForegroundGrowsWithTheValue) {
  const struct {
    ProgressBar::Direction direction;
    Vector2 size;
    Vector4 covered;
  } cases[] = {
      {ProgressBar::Direction::Right, {220, 40}, {-100, -10, -50, 10}},
      {ProgressBar::Direction::Left, {220, 40}, {50, -10, 100, 10}},
      {ProgressBar::Direction::Up, {40, 220}, {-10, -100, 10, -50}},
      {ProgressBar::Direction::Down, {40, 220}, {-10, 50, 10, 100}},
  };
  for (const auto& test : cases) {
    auto* bar = Add<ProgressBar>(test.size);
    bar->direction = test.direction;
    bar->SetValue(0.25f);
    game.RunFrames(1);
    EXPECT_EQ(Covered(*bar), test.covered);
    bar->Owner().Get<Widget>()->SetDimensions(420, 420);
    game.RunFrames(1);
    // A quarter of the new 400 units is 100: the bar to the right now ends at -100, and the one to
    // the left begins at 100.
    EXPECT_EQ(Covered(*bar)[bar->direction == ProgressBar::Direction::Right ? 2 : 0] < 0, test.covered.x < 0);
  }
}

TEST_F(SliderTest, FollowsTheFingerFromTheFirstPixelAndReportsEveryChange) {
  auto* slider = Add();
  slider->thumb = Make("Thumb", {0, 0}, {30, 30}, &slider->Owner());
  int changes = 0;
  // Changes the value from within its own notification. The nested call ends there, as 0.9 is not
  // above the limit.
  slider->onChange += [&] {
    ++changes;
    if (slider->Value() > 0.9f) slider->SetValue(0.9f);
  };
  game.RunFrames(1);
  game.Press(PixelAt({0, 0}));
  game.RunFrames(1);
  EXPECT_FLOAT_EQ(slider->Value(), 0.5f) << "a press must move the slider to the finger";
  game.Move(PixelAt({2, 0}));
  game.RunFrames(1);
  EXPECT_FLOAT_EQ(slider->Value(), 0.51f);
  game.Release(PixelAt({2, 0}));
  game.RunFrames(1);
  // One change for the press and one for the move; the release adds none.
  EXPECT_EQ(changes, 2);
  EXPECT_NEAR(slider->thumb->Owner().LocalPosition().x, 2, 0.001f);

  // The thumb's centre is at 2 and it reaches 15 units to each side, so 10 is on it. Moving by 20
  // units then adds 0.1.
  game.Drag(PixelAt({10, 0}), PixelAt({30, 0}));
  EXPECT_FLOAT_EQ(slider->Value(), 0.61f) << "the thumb must not jump to the finger";
  // Here the thumb is at 22, so 60 misses it and the value first jumps to the finger.
  game.Drag(PixelAt({60, 0}), PixelAt({300, 0}));
  EXPECT_EQ(slider->Value(), 0.9f) << "a listener must be able to correct the value";
  changes = 0;
  slider->SetValue(0.9f);
  EXPECT_EQ(changes, 0);
  slider->SetEnabled(false);
  game.Tap(PixelAt({0, 0}));
  EXPECT_EQ(slider->Value(), 0.9f);
}

TEST_F(SliderTest, ScrollBarShowsTheVisiblePartAndCanBeDragged) {
  auto* bar = Add<ScrollBar>({40, 220});
  bar->direction = ProgressBar::Direction::Down;
  bar->SetVisibleFraction(0.25f);
  game.RunFrames(1);
  EXPECT_EQ(Covered(*bar), Vector4(-10, 50, 10, 100)) << "the bar must begin at the top";
  // The thumb is 50 units long and has 150 left to move in, so 75 units are half the way. The
  // press at 80 is on the thumb, which covers 50 to 100.
  game.Drag(PixelAt({0, 80}), PixelAt({0, 5}));
  EXPECT_FLOAT_EQ(bar->Value(), 0.5f);
  // The centre of the thumb goes to -75, its lowest place, since half its length is 25.
  game.Tap(PixelAt({0, -75}));
  EXPECT_FLOAT_EQ(bar->Value(), 1);
  EXPECT_EQ(Covered(*bar), Vector4(-10, -100, 10, -50));
  bar->SetVisibleFraction(1);
  EXPECT_FALSE(bar->foreground->IsRendering() || bar->Owner().Get<Widget>()->IsRendering())
      << "the bar must be hidden while the whole list is visible";
}

TEST_F(SliderTest, AScrollBarFollowsItsListAndMovesIt) {
  auto* list = SceneObject::Create("List", &root->Owner())->Add<Panel>();
  list->clipping = Panel::Clipping::SoftClip;
  // The region shows 200 of the content's 800 units, hence the visible fraction of 0.25. The
  // content's top is at -300 + 400 = 100, level with the top of the region, so the list starts at
  // 0.
  list->baseClipRegion = {300, 0, 100, 200};
  auto* view = list->Owner().Add<ScrollView>();
  Make("Content", {300, -300}, {100, 800}, &list->Owner());
  auto* bar = Add<ScrollBar>({40, 220});
  bar->direction = ProgressBar::Direction::Down;
  bar->scrollView = view;
  game.RunFrames(2);
  EXPECT_FLOAT_EQ(bar->VisibleFraction(), 0.25f);
  EXPECT_FLOAT_EQ(bar->Value(), 0);
  game.Drag(PixelAt({0, 80}), PixelAt({0, 5}));
  EXPECT_NEAR(view->DragAmount().y, 0.5f, 0.01f);
  // Now the list moves and the bar must follow in its next late update.
  view->SetDragAmount(0, 1);
  game.RunFrames(1);
  EXPECT_NEAR(bar->Value(), 1, 0.01f);
}

}  // namespace
}  // namespace toolkit
