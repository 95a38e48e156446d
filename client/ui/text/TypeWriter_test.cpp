/*
 * Steps the game at a fixed frame time and reads the label after each frame, to check the pace,
 * the pauses, the reserved room and the end of the effect.
 */
#include "client/ui/text/TypeWriter.h"

#include "engine/core/Time.h"
#include "toolkit/core/WidgetTest.h"

namespace {

struct TypeWriterTest : toolkit::WidgetTest {
  engine::Ref<TypeWriter> Type(const char* text) {
    label->SetText(text);
    auto* writer = label->Owner().Add<TypeWriter>();
    writer->staticallySized = false;
    return writer;
  }
  toolkit::Label* label = Make<toolkit::Label>("Body", {0, 0}, {400, 100});
  // Slightly longer than the default delay of 0.025 seconds, so one character appears per frame.
  const engine::time::FixedStep step{0.03f};
};

TEST_F(TypeWriterTest, PausesAfterSentencesAndDestroysItselfAtTheEnd) {
  const auto writer = Type("Нet. So");
  std::string steps;
  for (int i = 0; i < 12 && writer; ++i) {
    game.RunFrames(1);
    steps += label->Text() + "|";
  }
  // The pause of 0.1 seconds lasts until the fourth frame after the period. The first letter is
  // Cyrillic and takes two bytes, yet appears whole. The repeated last step is the frame in which
  // the writer notices the end.
  EXPECT_EQ(steps, "Н|Нe|Нet|Нet.|Нet.|Нet.|Нet.|Нet. |Нet. S|Нet. So|Нet. So|");
  game.RunFrames(2);
  EXPECT_FALSE(writer);
}

TEST_F(TypeWriterTest, ReservesRoomForTheRestOfTheText) {
  const auto writer = Type("[FF0000]a[-]bc");
  writer->staticallySized = true;
  game.RunFrames(1);
  EXPECT_EQ(label->Text(), "[FF0000][00000000]abc");
  writer->Complete();
  EXPECT_EQ(label->Text(), "[FF0000]a[-]bc");
}

}  // namespace
