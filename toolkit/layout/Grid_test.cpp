/*
 * Compares the positions that Grid gives to five children, written as one string of names and
 * coordinates, and checks the size of a stretched widget. Positions calls Reposition first, so a
 * test can change fields of the grid and compare again at once. The children are created out of
 * alphabetical order, which makes sorting visible.
 */
#include "toolkit/layout/Grid.h"

#include "toolkit/core/WidgetTest.h"
#include "toolkit/layout/Stretch.h"

namespace toolkit {
namespace {

struct GridTest : WidgetTest {
  GridTest() {
    grid->cellWidth = 100;
    grid->cellHeight = 50;
    grid->maxPerLine = 2;
    for (const char* name : {"C", "A", "B", "E", "D"}) SceneObject::Create(name, &grid->Owner());
  }
  std::string Positions() {
    grid->Reposition();
    std::string text;
    for (const SceneObject* child : grid->GetChildList()) {
      const glm::ivec3 position(child->LocalPosition());
      text += fmt::format("{} {},{} ", child->Name(), position.x, position.y);
    }
    return text;
  }
  Grid* grid = SceneObject::Create("Grid", &panel->Owner())->Add<Grid>();
};

TEST_F(GridTest, PlacesItsChildrenInCells) {
  EXPECT_EQ(Positions(), "C 0,0 A 100,0 B 0,-50 E 100,-50 D 0,-100 ");
  grid->pivot = Pivot::Top;
  EXPECT_EQ(Positions(), "C -50,0 A 50,0 B -50,-50 E 50,-50 D -50,-100 ");
  // Three columns of two cells, with the lower right cell at 0, 0. D is alone in the last column
  // and starts at its top, so it gets 0, 50.
  grid->pivot = Pivot::BottomRight;
  grid->arrangement = Grid::Arrangement::Vertical;
  EXPECT_EQ(Positions(), "C -200,50 A -200,0 B -100,50 E -100,0 D 0,50 ");
  grid->pivot = Pivot::Left;
  grid->maxPerLine = 0;
  grid->arrangement = Grid::Arrangement::Horizontal;
  EXPECT_EQ(Positions(), "C 0,0 A 100,0 B 200,0 E 300,0 D 400,0 ");
}

TEST_F(GridTest, SortsAndLeavesOutInactiveChildren) {
  grid->maxPerLine = 0;
  // The others must close the gap that B leaves.
  grid->Owner().Find("B")->SetActive(false);
  grid->sorting = Grid::Sorting::Alphabetic;
  EXPECT_EQ(Positions(), "A 0,0 C 100,0 D 200,0 E 300,0 ");
  // Sorting is still Alphabetic here, so the reversed result shows that the custom order wins.
  grid->onCustomSort = [](const SceneObject& a, const SceneObject& b) { return a.Name() > b.Name(); };
  EXPECT_EQ(Positions(), "E 0,0 D 100,0 C 200,0 A 300,0 ");
}

TEST_F(GridTest, StretchedWidgetsAreAsLargeAsTheScreen) {
  Widget* back = Make("Back", {0, 0}, {10, 10});
  auto* stretch = back->Owner().Add<Stretch>();
  stretch->style = Stretch::Style::Horizontal;
  game.RunFrames(1);
  EXPECT_EQ(back->Width(), kWidth);
  EXPECT_EQ(back->Height(), 10);
  stretch->style = Stretch::Style::Both;
  stretch->relativeSize = {0.5f, 1};
  game.Resize(2048, 1536);
  // The stretch is applied in a frame, not when its fields or the screen change. The height is now
  // expected in units, 1000, and not as the 1536 pixels of the screen.
  game.RunFrames(1);
  EXPECT_EQ(back->Width(), kWidth / 2);
  EXPECT_EQ(back->Height(), 1000);
}

}  // namespace
}  // namespace toolkit
