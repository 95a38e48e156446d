/*
 * Checks how rows and columns of widgets are placed, when they become ready and when they follow
 * changes. The fixture builds a row below the test panel and reads back the positions of its
 * children along the row's axis. Some tests call Reposition and check the result at once; those
 * about readiness and tracking run frames instead, because that work happens in layouts and
 * coroutines.
 */
#include "client/ui/widgets/layout/AlignUIElements.h"

#include <gmock/gmock.h>

#include "client/ui/widgets/layout/AlignUIElementColumns.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using toolkit::Pivot;
using toolkit::Widget;
using Alignment = AlignUIElements::Alignment;
using Direction = AlignUIElements::Direction;

struct AlignUIElementsTest : toolkit::WidgetTest {
  // Creates a row with a widget of each size. The row takes the widgets as its items when it is activated.
  AlignUIElements* Row(std::vector<int> widths, Direction direction = Direction::Horizontal) {
    SceneObject* object = SceneObject::Create("Row", &panel->Owner());
    // The object stays inactive until its widgets and direction are set, because the aligner
    // collects its children on activation and wouldn't see later ones.
    object->SetActive(false);
    for (const int width : widths) {
      Widget* item = Make("Item", {0, 0}, {width, width}, object);
      item->SetPivot(direction == Direction::Horizontal ? Pivot::Left : Pivot::Top);
    }
    auto* row = object->Add<AlignUIElements>();
    row->alignmentDirection = direction;
    object->SetActive(true);
    return row;
  }
  static std::vector<float> Positions(const AlignUIElements* row) {
    const int axis = row->alignmentDirection == Direction::Horizontal ? 0 : 1;
    std::vector<float> positions;
    // Children that aren't items or are inactive are listed too, with whatever position they have.
    for (const auto& child : row->Owner().Children()) positions.push_back(child->LocalPosition()[axis]);
    return positions;
  }
};

TEST_F(AlignUIElementsTest, LinesUpItemsRelativeToItself) {
  const struct {
    Direction direction;
    Alignment alignment;
    bool lastHasNone;
    std::vector<float> expected;
  } cases[] = {
      {Direction::Horizontal, Alignment::Centered, false, {-60, -10}},
      {Direction::Horizontal, Alignment::Centered, true, {-55, -5}},
      {Direction::Horizontal, Alignment::Decreasing, true, {-110, -60}},
      {Direction::Vertical, Alignment::Decreasing, true, {110, 60}},
      {Direction::Vertical, Alignment::Increasing, false, {0, -50}},
  };
  for (const auto& each : cases) {
    AlignUIElements* row = Row({40, 60}, each.direction);
    row->alignment = each.alignment;
    row->defaultOffset = 10;
    row->lastElementNeverHasOffset = each.lastHasNone;
    row->Reposition();
    EXPECT_EQ(Positions(row), each.expected);
  }
  // A single centered item of 125 would start at -62.5, halfway between two whole units.
  AlignUIElements* odd = Row({125});
  odd->Reposition();
  EXPECT_THAT(Positions(odd), ElementsAre(-62)) << "half units must be rounded to the nearest even number";
}

TEST_F(AlignUIElementsTest, SkipsInactiveItems) {
  AlignUIElements* row = Row({10, 20, 30, 40});
  row->alignment = Alignment::Increasing;
  row->alignedObjects[0].widget->SetRendering(false);
  row->Owner().Child(1)->SetActive(false);
  row->alignedObjects[2].overrideOffset = true;
  row->alignedObjects[2].customOffset = 7;
  row->Reposition();
  // The first two items keep their position of 0 and take no room. The third starts at 0, and its
  // own gap of 7 puts the fourth at 30 + 7 = 37.
  EXPECT_THAT(Positions(row), ElementsAre(0, 0, 0, 37));
}

TEST_F(AlignUIElementsTest, CentersContainersInTheirSlots) {
  AlignUIElements* row = Row({20});
  row->alignment = Alignment::Increasing;
  SceneObject* group = SceneObject::Create("Group", &row->Owner());
  AlignedObject item;
  item.widgetHolder = group->Add<HuxGWidgetContainer>();
  // The row collected its children when it was activated, so the group, which was created later,
  // has to be added by hand.
  row->alignedObjects.push_back(item);
  Make("Wide", {0, 0}, {50, 10}, group);
  row->Reposition();
  EXPECT_THAT(Positions(row), ElementsAre(0, 45));
}

TEST_F(AlignUIElementsTest, RoundsUpMoreThanATenthOfAUnit) {
  // As a float, 10.1 lies slightly above 10.1, so its fraction just exceeds the limit of 0.1f and
  // it becomes 11.
  const std::pair<float, float> cases[] = {{10.05f, 10},   {10.2f, 11},   {10.1f, 11},
                                           {-10.05f, -10}, {-10.5f, -11}, {30, 30}};
  for (const auto& [from, to] : cases) EXPECT_EQ(AlignUIElements::CustomRound(from), to) << from;
}

TEST_F(AlignUIElementsTest, ArrangesImmediatelyAndIsReadyAfterItsContents) {
  AlignUIElements* outer = Row({20});
  SceneObject* group = SceneObject::Create("Group", &outer->Owner());
  group->SetActive(false);
  Make("Icon", {0, 0}, {30, 30}, group);
  auto* inner = group->Add<AlignUIElements>();
  group->SetActive(true);
  outer->onReadyCallback += [&] { EXPECT_TRUE(inner->IsReady()); };
  game.RunFrames(1);
  // The widget of 20 is centered and starts at -10. The group isn't an item of the outer row, so
  // it stays at 0, but the row still waits for the aligner in it.
  EXPECT_THAT(Positions(outer), ElementsAre(-10, 0));
  EXPECT_FALSE(outer->IsReady());
  game.RunFrames(3);
  EXPECT_TRUE(outer->IsReady());
}

TEST_F(AlignUIElementsTest, FollowsItsItemsOnlyOnRequest) {
  AlignUIElements* row = Row({20, 20});
  row->alignment = Alignment::Increasing;
  game.RunFrames(3);
  row->alignedObjects[0].widget->SetWidth(50);
  game.RunFrames(1);
  // The second item would be at 50 if the row had followed the change.
  EXPECT_THAT(Positions(row), ElementsAre(0, 20));
  row->trackWidgetsChanged = true;
  row->alignedObjects[0].widget->SetWidth(60);
  game.RunFrames(1);
  EXPECT_THAT(Positions(row), ElementsAre(0, 60));
}

TEST_F(AlignUIElementsTest, ColumnsStartAtTheSameDistanceInAllRows) {
  AlignUIElements* first = Row({30, 50, 10});
  AlignUIElements* second = Row({45, 20, 10});
  first->alignment = second->alignment = Alignment::Increasing;
  auto* table = panel->Owner().Add<AlignUIElementColumns>();
  table->aligners = {first, second};
  table->columnData = {{10, false}, {10, false}, {10, false}};
  table->Reposition();
  // The widest items of the first two columns are 45 and 50. With gaps of 10, the columns start at
  // 0, 45 + 10 = 55 and 55 + 50 + 10 = 115.
  EXPECT_THAT(Positions(first), ElementsAre(0, 55, 115));
  EXPECT_THAT(Positions(second), ElementsAre(0, 55, 115));
  table->columnData[1].lockToPreviousItem = true;
  table->Reposition();
  // The second item is 20 wide, so the third starts at 55 + 20 + 10 = 85. The 30 units it lacks go
  // behind the third item.
  EXPECT_THAT(Positions(second), ElementsAre(0, 55, 85)) << "the item after a locked column must follow directly";
}

}  // namespace
}  // namespace Hux
