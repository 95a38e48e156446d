/*
 * Opens the table and the selection list on the Modal layer and checks what they show and report.
 * Each test lets the windows settle before it reads them, since the layer's stack and the rows are
 * compared with exact values. Selections are joined into one string, so the number and order of
 * the callback's calls are tested too.
 */
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/NoxRowListModal.h"
#include "client/ui/kit/SelectFromListModal.h"
#include "toolkit/text/Label.h"

namespace {

struct ListsTest : KitTest {
  Hux::WindowInfoPtr Top() {
    Settle();
    return windows->Peek(Layer("Modal"));
  }
};

TEST_F(ListsTest, TableStripesRowsAndMarksSelectedOne) {
  const std::vector<std::string> values = {"1", "2", "3"};
  const auto modal =
      NoxRowListModal::Open("Ranks", "", {{"", values}, {"a", values}, {"b", values}, {"c", values}}, 2, 2);
  Settle();
  ASSERT_EQ(modal->name, "NoxRowListModal2");
  std::vector<engine::Color> colors;
  for (auto* row : Hux::Util::FindAllComponents<NoxRowListItem>(modal->screenObject.Get())) {
    colors.push_back(row->Owner().Find("Background")->Get<toolkit::Sprite>()->ShownColor());
    EXPECT_EQ(row->Owner().Find("Labels/Value2")->Get<toolkit::Label>()->Text(), "2")
        << "a row with two columns must ignore the third value";
  }
  // The first entry of the data becomes the header, so index 0 is the header, 1 and 3 are odd
  // rows, and 2 is the selected one.
  ASSERT_EQ(colors.size(), 4u);
  EXPECT_EQ(colors[1], colors[3]);
  EXPECT_NE(colors[1], colors[2]);
  EXPECT_NE(colors[0], colors[1]);
}

TEST_F(ListsTest, SelectionModalReportsChoiceAndClosing) {
  std::string selectedIds;
  const Hux::Action<const std::string&> note = [&](const std::string& id) { selectedIds += id + ";"; };
  SelectFromListModal::Open("Ports", "", {{"a", "Ararat"}, {"b", "Bergen"}}, note);
  const auto modal = Top();
  ASSERT_TRUE(Until([&] { return modal->window->GetState() == Hux::Window::State::Open; }));
  TapOn(*Hux::Util::GetObjectExactMatch(modal->screenObject, "b")->Find("Label"));
  EXPECT_FALSE(Top());
  // The tap reports "b", and the closing then reports an empty id.
  EXPECT_EQ(selectedIds, "b;;");
  SelectFromListModal::Open("Ports", "", {{"a", "Ararat"}}, note);
  Settle();
  game.Tap(engine::Key::Escape);
  EXPECT_FALSE(Top());
  // Escape adds just one empty id, as nothing was chosen.
  EXPECT_EQ(selectedIds, "b;;;");
}

}  // namespace
