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
  struct Case {
    int cards, rows, columns;
    float scale;
    int rowsByHeight, columnsByHeight;
    float scaleByHeight;
  };
  for (const Case& it : {Case{1, 1, 5, 1, 1, 5, 1}, Case{10, 2, 5, 1, 2, 5, 1}, Case{12, 2, 6, 0.8333f, 2, 7, 0.6667f},
                         Case{26, 3, 9, 0.5556f, 3, 10, 0.5f}}) {
    const auto byWidth = grid.GetGridStatsByWidth(200, 200, it.cards),
               byHeight = grid.GetGridStatsByHeight(200, 200, it.cards);
    EXPECT_EQ(std::pair(byWidth.rows, byWidth.columns), std::pair(it.rows, it.columns)) << it.cards;
    EXPECT_NEAR(byWidth.scale, it.scale, 0.0001f);
    EXPECT_EQ(std::pair(byHeight.rows, byHeight.columns), std::pair(it.rowsByHeight, it.columnsByHeight)) << it.cards;
    EXPECT_NEAR(byHeight.scale, it.scaleByHeight, 0.0001f);
  }
  EXPECT_EQ(grid.GetGridStatsByHeight(2000, 100, 3).columns, 1) << "cards wider than the zone must form one column";

  SceneObject* container = SceneObject::Create("Container");
  CraftOrderGrid::Cards cards;
  for (int i = 0; i < 12; ++i) cards.emplace_back(&MakeWidget(200, 200, container));
  for (const bool isBalanced : {false, true}) {
    grid.BalanceRows = isBalanced;
    grid.AlignCardsToGridZone(cards, 200, 200, *container);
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
  EXPECT_EQ(layout.Owner().Children().front()->LocalPosition(), Vector3(-100, 75, 0));
  EXPECT_EQ(layout.Owner().Children().back()->LocalPosition(), Vector3(100, 25, 0));
}

}  // namespace
