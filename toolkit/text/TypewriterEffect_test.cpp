/*
 * Checks how a label's text appears over successive frames, when its end is announced, and what
 * happens while the object is inactive. The tests change the label, run a number of frames, and
 * compare the left edges of the characters that the label then draws. The fixture fixes the frame
 * time, so a count of frames stands for an exact count of characters.
 */
#include "toolkit/text/TypewriterEffect.h"

#include "engine/core/Time.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/text/Label.h"

namespace toolkit {
namespace {

struct TypewriterTest : WidgetTest {
  // Returns the left edges of the visible characters.
  std::vector<float> Seen() {
    Geometry geometry;
    label->Fill(geometry);
    std::vector<float> positions;
    // A visible character has four consecutive vertices, and the first one gives its left edge.
    for (std::size_t i = 0; i < geometry.vertices.size(); i += 4) positions.push_back(geometry.vertices[i].x);
    return positions;
  }

  Label* label = Make<Label>("Body", {0, 0}, {400, 100});
  // At 20 characters per second, a frame of 0.1 seconds types two characters.
  const engine::time::FixedStep step{0.1f};
};

TEST_F(TypewriterTest, CharactersAppearOneByOneInTheirFinalPositions) {
  label->SetOverflow(Label::Overflow::ResizeFreely);
  label->SetText("abcd\nefgh");
  const std::vector<float> all = Seen();
  const int width = label->Width();
  auto* typing = label->Owner().Add<TypewriterEffect>();
  typing->charsPerSecond = 20;
  int ends = 0;
  typing->onFinished += [&] { ++ends; };
  EXPECT_TRUE(Seen().empty());
  game.RunFrames(3);
  // Three frames type six letters; the line break between d and e takes no time of its own.
  EXPECT_EQ(Seen(), std::vector(all.begin(), all.begin() + 6));
  EXPECT_EQ(label->Width(), width);
  EXPECT_EQ(ends, 0);
  game.RunFrames(3);
  EXPECT_EQ(Seen(), all);
  EXPECT_EQ(ends, 1);

  label->SetText("next");
  typing->ResetToBeginning();
  game.RunFrames(1);
  EXPECT_EQ(Seen().size(), 2u);
  typing->Finish();
  typing->Finish();
  EXPECT_EQ(Seen().size(), 4u);
  EXPECT_EQ(ends, 2);
}

// The object is inactive for a while, as if another window covered it.
TEST_F(TypewriterTest, ContinuesWhenItIsActiveAgain) {
  label->SetText("abcdef");
  auto* typing = label->Owner().Add<TypewriterEffect>();
  typing->charsPerSecond = 20;
  int ends = 0;
  // A listener that throws must not keep the next one from being called.
  typing->onFinished += [] { throw std::runtime_error("this listener fails"); };
  typing->onFinished += [&] { ++ends; };
  const auto cover = [&] {
    label->Owner().SetActive(false);
    // Long enough for ten characters, so progress while inactive would show.
    game.RunFrames(5);
    label->Owner().SetActive(true);
  };
  game.RunFrames(1);
  cover();
  EXPECT_EQ(Seen().size(), 2u);
  game.RunFrames(2);
  EXPECT_EQ(ends, 1);
  cover();
  EXPECT_EQ(Seen().size(), 6u);
  game.RunFrames(5);
  EXPECT_EQ(ends, 1);
}

TEST_F(TypewriterTest, WaitsForItsFirstText) {
  auto* typing = label->Owner().Add<TypewriterEffect>();
  typing->charsPerSecond = 20;
  int ends = 0;
  typing->onFinished += [&] { ++ends; };
  game.RunFrames(3);
  EXPECT_EQ(ends, 0);
  label->SetText("abcd");
  game.RunFrames(1);
  EXPECT_EQ(Seen().size(), 2u);
  label->SetText("");
  typing->ResetToBeginning();
  game.RunFrames(1);
  // The text before was left unfinished, so this end can only come from the empty one.
  EXPECT_EQ(ends, 1) << "an empty text must end at once";
}

TEST_F(TypewriterTest, StartsOnTheRightInRightToLeftLanguages) {
  label->SetText("אבגד");
  const std::vector<float> all = Seen();
  label->Owner().Add<TypewriterEffect>()->charsPerSecond = 20;
  game.RunFrames(1);
  // The last two positions are the rightmost, where a right-to-left text begins.
  EXPECT_EQ(Seen(), std::vector(all.end() - 2, all.end()));
}

}  // namespace
}  // namespace toolkit
