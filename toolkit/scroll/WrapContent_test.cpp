/*
 * Checks that seven rows can stand in for a list of any length up to 1,000. The fixture's callback
 * records the last item of each row and counts the calls, and ExpectItemsFrom compares this record
 * with the active rows and their positions. The tests jump, glide with a spring, and change the
 * range and then call Refresh.
 */
#include "toolkit/scroll/WrapContent.h"

#include <map>

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/scroll/SpringPanel.h"

namespace toolkit {
namespace {

// A list of 1,000 items that reuses seven rows, in a region that fits five.
struct WrapContentTest : WidgetTest {
  static constexpr int kRows = 7;
  struct Row : Widget {
    void Fill(Geometry& to) override { to.AddQuad(Sides(), {0, 0, 1, 1}, ShownColor()); }
    Texture* MainTexture() const override { return Texture::White(); }
  };

  WrapContentTest() {
    SceneObject* object = SceneObject::Create("List", &panel->Owner());
    region = object->Add<Panel>();
    region->clipping = Panel::Clipping::SoftClip;
    region->baseClipRegion = {0, 0, 200, 250};
    view = object->Add<ScrollView>();
    content = SceneObject::Create("Rows", object)->Add<WrapContent>();
    content->itemSize = 50;
    content->maxIndex = 999;
    content->onInitializeItem += [this](SceneObject* row, int childIndex, int index) {
      EXPECT_EQ(row->SiblingIndex(), childIndex);
      items[row] = index;
      ++changes;
    };
    for (int i = 0; i < kRows; ++i) {
      // The collider is 50 high, like the item size, while the visible row is 48, so neighboring
      // colliders meet without a gap.
      Make<Row>("Row", {0, 0}, {200, 48}, &content->Owner())->Owner().Add<engine::BoxCollider>()->SetSize({200, 50, 1});
    }
    view->ResetPosition();
    game.RunFrames(1);
  }

  // Expects these items to be shown, each in its own position.
  void ExpectItemsFrom(int first, int count) {
    std::map<int, const SceneObject*> shownRows;
    // A row that loses its item gets no callback, so `items` still holds its old index. Only
    // active rows count.
    for (const auto& [row, index] : items) {
      if (row->IsActive()) shownRows[index] = row;
    }
    for (int index = first; index < first + count; ++index) {
      ASSERT_TRUE(shownRows.contains(index)) << index;
      EXPECT_EQ(shownRows[index]->LocalPosition().y, -50 * index);
    }
  }

  Panel* region;
  ScrollView* view;
  WrapContent* content;
  std::map<const SceneObject*, int> items;
  int changes = 0;
  const engine::time::FixedStep step{1 / 60.0f};
};

TEST_F(WrapContentTest, FewRowsShowALongList) {
  ExpectItemsFrom(0, 5);
  EXPECT_EQ(changes, kRows);
  view->SetDragAmount(0, 1);
  game.RunFrames(1);
  ExpectItemsFrom(995, 5);

  view->ResetPosition();
  game.RunFrames(1);
  changes = 0;
  SpringPanel::Begin(view->Owner(), view->Owner().LocalPosition() + Vector3(0, 5000, 0), 8);
  // The 120 frames last two seconds. At strength 8 the spring comes within half a unit of its
  // target after about 1.2 seconds, so the loop covers the whole ride.
  for (int i = 0; i < 120; ++i) {
    game.RunFrames(1);
    // Item 0 is at the top when y is 100. At 225 the list has moved by 2.5 items, and items 2 to 7
    // are at least partly visible.
    ExpectItemsFrom(static_cast<int>((view->Owner().LocalPosition().y - 100) / 50), 6);
    ASSERT_LE(region->BatchCount(), 2u);
  }
  // 5000 units are 100 items of 50, each of which needs one change; the limit leaves room for one
  // more.
  EXPECT_LE(changes, 101) << "a row must change only when it comes into view";
  EXPECT_EQ(content->Owner().ChildCount(), static_cast<std::size_t>(kRows));
}

TEST_F(WrapContentTest, TheListMayGrowAndShrink) {
  view->SetDragAmount(0, 1);
  content->maxIndex = 2;
  content->Refresh();
  view->RestrictWithinBounds(true);
  game.RunFrames(1);
  ExpectItemsFrom(0, 3);
  EXPECT_EQ(std::ranges::count_if(content->Owner().Children(), [](const auto& row) { return row->IsActive(); }), 3);
  content->maxIndex = -1;
  content->Refresh();
  // No frame runs between Refresh and this check, because Refresh must take effect at once.
  EXPECT_TRUE(std::ranges::none_of(content->Owner().Children(), [](const auto& row) { return row->IsActive(); }));
  content->maxIndex = 100;
  content->Refresh();
  ExpectItemsFrom(0, 5);
}

}  // namespace
}  // namespace toolkit
