/*
 * Checks the card grid's searches and placement, and the spread of options along their curves,
 * with numbers small enough to follow by hand. The grid test uses one 1000 x 400 zone throughout,
 * first for the computed Stats alone and then for the positions of real widgets.
 */
#include "client/economy/crafting/CraftOrderGrid.h"

#include <gtest/gtest.h>

#include "client/economy/crafting/CraftOption.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

toolkit::Widget& MakeWidget(int width, int height, SceneObject* parent = nullptr) {
  auto* widget = SceneObject::Create("Widget", parent)->Add<toolkit::Widget>();
  widget->SetDimensions(width, height);
  return *widget;
}

TEST(CraftOrderGridTest, CardsShrinkUntilAllFitTheirZone) {
  const engine::World world;
  auto& grid = *SceneObject::Create("Grid")->Add<CraftOrderGrid>();
  grid.GridZone = &MakeWidget(1000, 400);
  struct Fit {
    int rows, columns;
    float scale;
  };
  struct Case {
    int cards;
    Fit byWidth, byHeight;
  };
  const auto check = [](const auto& stats, const Fit& fit) {
    EXPECT_EQ(std::pair(stats.rows, stats.columns), std::pair(fit.rows, fit.columns));
    EXPECT_NEAR(stats.scale, fit.scale, 0.0001f);
  };
  // With 26 cards, the search by width passes 7 columns (2 rows) and 8 columns (3 rows, 24 slots)
  // and stops at 9, with 27 slots. By height it needs 4 rows of 10 at scale 0.5, of which one
  // would stay empty.
  for (const Case& it : {Case{.cards = 1, .byWidth = {1, 5, 1}, .byHeight = {1, 5, 1}},
                         Case{.cards = 10, .byWidth = {2, 5, 1}, .byHeight = {2, 5, 1}},
                         Case{.cards = 12, .byWidth = {2, 6, 0.8333f}, .byHeight = {2, 7, 0.6667f}},
                         Case{.cards = 26, .byWidth = {3, 9, 0.5556f}, .byHeight = {3, 10, 0.5f}}}) {
    SCOPED_TRACE(it.cards);
    check(grid.GetGridStatsByWidth(200, 200, it.cards), it.byWidth);
    check(grid.GetGridStatsByHeight(200, 200, it.cards), it.byHeight);
  }
  // At full size half a card fits across, which counts as no column. The first column appears at 8
  // rows, where the scale is 400 / 800 = 0.5.
  EXPECT_EQ(grid.GetGridStatsByHeight(2000, 100, 3).columns, 1) << "cards wider than the zone must form one column";

  SceneObject* container = SceneObject::Create("Container");
  CraftOrderGrid::Cards cards;
  for (int i = 0; i < 12; ++i) cards.emplace_back(&MakeWidget(200, 200, container));
  for (const bool isBalanced : {false, true}) {
    grid.BalanceRows = isBalanced;
    grid.AlignCardsToGridZone(cards, 200, 200, *container);
    // The seventh card tells the two modes apart: full rows hold 7, so it ends the first row,
    // while balanced rows hold 6, so it starts the second. The positions are unscaled.
    EXPECT_EQ(cards[6]->Owner().LocalPosition(), isBalanced ? Vector3(100, -300, 0) : Vector3(1300, -100, 0));
  }
}

TEST(CraftOptionTest, ChildrenLieAlongTheCurves) {
  const engine::World world;
  auto& layout = *MakeWidget(400, 100).Owner().Add<CraftOptionLayout>();
  layout.HLayoutCurve = engine::Curve::Linear(0, 0, 1, 1);
  layout.VLayoutCurve = engine::Curve::Linear(0, 1, 1, 0);
  for (int i = 0; i < 3; ++i) SceneObject::Create("Option", &layout.Owner());
  layout.Reposition();
  // The first of three children is at 1/4 of the curves: x = 400 * (0.25 - 0.5) and y = 100 *
  // 0.75.
  EXPECT_EQ(layout.Owner().Children().front()->LocalPosition(), Vector3(-100, 75, 0));
  EXPECT_EQ(layout.Owner().Children().back()->LocalPosition(), Vector3(100, 25, 0));
}

}  // namespace
