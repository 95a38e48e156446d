/*
 * Drives a scrolling grid in a test window and checks which entries own objects, where cells lie,
 * and how jumps and controller input move the view. Show fills the list with numbers equal to
 * their own indexes, so the assignment callback notices an item that holds another entry's data.
 * The tests then scroll, jump or send input, run a frame where the view has to react first, and
 * compare Shown, read from the pool, with the set that Expected builds.
 */
#include "client/ui/widgets/layout/DynamicScrollView.h"

#include <set>

#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using UIInput = FocusManager::UIInput;

// Records whether it has the focus and accepts only Action, so that a test can tell input taken by
// the row from input that moves the focus.
struct Focusable : engine::Component, ControllerInputHandler {
  void SetFocus(bool isFocused) override { hasFocus = isFocused; }
  bool HandleInput(UIInput input) override { return input == UIInput::Action; }
  bool IsEnabled() const override { return true; }
  void SetEnabled(bool) override {}
  SceneObject* sceneObject() const override { return &Owner(); }
  bool hasFocus = false;
};
REGISTER_CLASS(Focusable, engine::Component);

// A region of 400 by 300 for cells of 100 by 100, three to a line.
struct DynamicScrollViewTest : toolkit::WidgetTest {
  DynamicScrollViewTest() {
    SceneObject* object = SceneObject::Create("List", &panel->Owner());
    region = object->Add<toolkit::Panel>();
    region->clipping = toolkit::Panel::Clipping::SoftClip;
    region->baseClipRegion = {0, 0, 400.5f, 300};
    scroller = object->Add<toolkit::ScrollView>();
    center = object->Add<UICenterOnInputHandler>();
    view = object->Add<DynamicScrollView>();
    view->scrollViewAlignmentInfo = {100, 100, 3};
    SceneObject* row = SceneObject::CreateTemplate("Row");
    row->Add<toolkit::Widget>();
    row->Add<Focusable>();
    view->scrollItemTemplate = row;
    view->assignItemData = [this](SceneObjectItemPool::Item& item) {
      EXPECT_EQ(item.data.As<int>(), item.index);
      ++assigned;
    };
  }
  void Show(int entries) {
    view->itemData.clear();
    for (int i = 0; i < entries; ++i) view->itemData.emplace_back(i);
    view->Initialize();
  }
  std::set<int> Shown() const {
    std::set<int> shown;
    for (const auto& item : view->itemPool().poolItems) {
      // This holds only while the view itself shows and hides items, so the test that leaves this
      // to the owner does not use Shown.
      EXPECT_EQ(item->sceneObject->IsActive(), item->inUse);
      if (item->inUse) shown.insert(item->index);
    }
    return shown;
  }
  // Returns the first entry, the entries `first` to `last`, and the last entry of the list.
  std::set<int> Expected(int first, int last) const {
    // The set merges duplicates, so a list of one entry gives just {0}. An empty list would add
    // -1, so at least one entry is needed.
    std::set<int> expected = {0, view->lastIndex()};
    for (int i = first; i <= last; ++i) expected.insert(i);
    return expected;
  }

  toolkit::Panel* region;
  toolkit::ScrollView* scroller;
  UICenterOnInputHandler* center;
  DynamicScrollView* view;
  int assigned = 0;
};

TEST_F(DynamicScrollViewTest, LinesOfCellsCrossTheScrollDirection) {
  Show(10);
  view->scrollViewAlignmentInfo = {100, 50, 3};
  EXPECT_EQ(view->GetPositionForIndex(4), Vector3(0, -50, 0));
  EXPECT_EQ(view->GetPositionForIndex(5), Vector3(100, -50, 0));
  EXPECT_EQ(view->GetPositionForIndex(3), Vector3(-100, -50, 0));
  scroller->movement = toolkit::ScrollView::Movement::Horizontal;
  view->scrollViewAlignmentInfo = {80, 40, 2};
  EXPECT_EQ(view->GetPositionForIndex(5), Vector3(160, -20, 0));
}

TEST_F(DynamicScrollViewTest, OnlyEntriesNearTheViewHaveObjects) {
  Show(100);
  ASSERT_TRUE(view->isInitialized());
  EXPECT_EQ(view->CalculateItemsPerScreen(), 9);
  // Six lines of three, as in the middle of the list below, plus the first and the last entry.
  EXPECT_EQ(view->GetMaxPoolSize(), 20);
  EXPECT_EQ(view->itemPool().resourceCount(), 20);
  EXPECT_EQ(Shown(), Expected(0, 14));

  scroller->SetDragAmount(0, 0.5f);
  game.RunFrames(1);
  EXPECT_EQ(Shown(), Expected(42, 59));
  scroller->SetDragAmount(0, 1);
  game.RunFrames(1);
  EXPECT_EQ(Shown(), Expected(90, 99));
  EXPECT_EQ(view->itemPool().resourceCount(), 20);

  // Frames without any scrolling must not assign data again.
  assigned = 0;
  game.RunFrames(5);
  EXPECT_EQ(assigned, 0);
}

TEST_F(DynamicScrollViewTest, ShowsShortListsAndChangedEntries) {
  Show(0);
  EXPECT_TRUE(view->isInitialized());
  EXPECT_EQ(view->itemPool().useCount(), 0);
  Show(1);
  EXPECT_EQ(Shown(), std::set<int>({0}));
  Show(60);
  view->ScrollToIndex(24);
  game.RunFrames(1);
  const Vector3 position = view->Owner().LocalPosition();
  // With 59 instead of 60 entries the list still has 20 lines, so the kept position remains valid.
  view->itemData.pop_back();
  view->RecreateScrollView(true);
  EXPECT_EQ(view->Owner().LocalPosition(), position);
  EXPECT_TRUE(Shown().contains(24));
  view->RecreateScrollView(false);
  EXPECT_EQ(Shown(), Expected(0, 14));
}

TEST_F(DynamicScrollViewTest, JumpsToTheLineOfAnEntry) {
  view->scrollViewAlignmentInfo = {400, 30, 1};
  Show(30);
  const float start = view->Owner().LocalPosition().y;
  for (const auto& [index, line] : {std::pair(25, 19), {5, 5}}) {
    view->ScrollToIndex(index);
    EXPECT_EQ(view->Owner().LocalPosition().y - start, line * 30);
    // The clip region must move against the object, so that the visible window stays in place
    // while the content moves.
    EXPECT_EQ(region->FinalClipRegion().y, -view->Owner().LocalPosition().y);
  }
  Show(4);
  view->ScrollToIndex(3);
  EXPECT_EQ(view->Owner().LocalPosition().y, start) << "a list that fits must not scroll";
}

TEST_F(DynamicScrollViewTest, TheFocusMovesInRowsAndColumns) {
  auto* manager = SceneObject::Create("FocusManager")->Add<FocusManager>();
  Show(100);
  manager->SetControllerEnabled(true);
  // The qualified name calls the component's own version of IsEnabled, without virtual dispatch.
  EXPECT_TRUE(center->toolkit::CenterOnChild::Component::IsEnabled());
  const auto focus = [this](int index) {
    for (const auto& item : view->itemPool().poolItems) {
      if (item->index == index) center->CenterOn(item->sceneObject.Get());
    }
  };
  const auto focused = [this] { return center->CenteredObject()->Name(); };
  // Entry 4 is the middle of the second row. Down adds a line of three and leads to 7, and Left
  // then leads to 6 in the first column.
  focus(4);
  EXPECT_TRUE(view->HandleInput(UIInput::Down));
  EXPECT_EQ(focused(), "poolitem_7");
  EXPECT_TRUE(center->CenteredObject()->Get<Focusable>()->hasFocus);
  EXPECT_TRUE(view->HandleInput(UIInput::Left));
  EXPECT_EQ(focused(), "poolitem_6");
  EXPECT_FALSE(view->HandleInput(UIInput::Left)) << "the focus must not move beyond the first column";
  // The focused row accepts Action but not Back, so the result shows that the view passes on the
  // row's answer.
  EXPECT_TRUE(view->HandleInput(UIInput::Action));
  EXPECT_FALSE(view->HandleInput(UIInput::Back));
  view->SetEnabled(false);
  EXPECT_FALSE(view->HandleInput(UIInput::Up));
  // The view goes first, so that the change of the controller state below happens without it and
  // must not reach a destroyed listener.
  engine::DestroyNow(&view->Owner());
  manager->SetControllerEnabled(false);
}

TEST_F(DynamicScrollViewTest, OwnersMayShowAndHideItemsThemselves) {
  DynamicScrollView::Config.CustomizeOnItemReleasedBehaviour = true;
  int released = 0;
  view->onItemReleased = [&](SceneObjectItemPool::Item& item) {
    EXPECT_TRUE(item.sceneObject->IsActive());
    ++released;
  };
  Show(100);
  EXPECT_EQ(released, 20 + 2) << "all 20 new items and the two at the ends must be released";
  released = 0;
  scroller->SetDragAmount(0, 1);
  game.RunFrames(1);
  // Entries 0 to 14 and 99 had objects, and at the end 0 and 90 to 99 have them, so exactly 1 to
  // 14 are released.
  EXPECT_EQ(released, 14);
  // The configuration is static and would otherwise carry over into later tests.
  DynamicScrollView::Config = {};
}

}  // namespace
}  // namespace Hux
