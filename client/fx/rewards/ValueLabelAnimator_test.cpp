/*
 * Tests the label's text in several formats, and a delayed count in fixed frames of 0.1 s.
 */
#include "client/fx/rewards/ValueLabelAnimator.h"

#include "client/ui/kit/KitTest.h"
#include "engine/core/Time.h"
#include "toolkit/text/Label.h"

namespace {

using Format = ValueLabelAnimator::Format;

struct ValueLabelTest : KitTest {
  toolkit::Label& label = *Create("Score")->Add<toolkit::Label>();
  ValueLabelAnimator& animator = *label.Owner().Add<ValueLabelAnimator>();
  const engine::time::FixedStep step{0.1f};
};

TEST_F(ValueLabelTest, ShowsAValueInEachFormat) {
  struct Case {
    double value;
    Format format;
    const char* text;
  };
  // The cases 2.5 and 3.5 show that halves go to the even number, whether that is down or up.
  for (const Case& it : {Case{5, Format::IntegerPercent, "500%"},
                         {0.126, Format::Decimal, "0.13"},
                         {2.5, Format::Decimal, "2.5"},
                         {2.5, Format::Integer, "2"},
                         {3.5, Format::Integer, "4"},
                         {123456789, Format::Integer, "123,456,789"},
                         {1500, Format::IntegerAbbreviate, "1.5K"}}) {
    animator.SetCurrent(it.value, it.format);
    EXPECT_EQ(label.Text(), it.text);
    EXPECT_FALSE(animator.IsAnimating());
  }
}

TEST_F(ValueLabelTest, CountsInStepsAndEndsOnItsValue) {
  label.SetText("before");
  animator.Animate(0, 100, 1, 0.3f, Format::Integer, 0.5f);
  // The delay of 0.5 s takes six frames, as float rounding leaves a tiny rest after five.
  game.RunFrames(6);
  EXPECT_EQ(label.Text(), "before");
  std::string shown;
  for (int i = 0; i < 12; ++i) {
    game.RunFrames(1);
    // Collects only changes of the text. The label is updated in frames 1, 4, 7 and 10, at 10, 40,
    // 70 and 100 percent of the duration; the last two frames change nothing.
    if (!shown.ends_with(label.Text())) shown += " " + label.Text();
  }
  EXPECT_EQ(shown, " 10 40 70 100");
}

}  // namespace
