/*
 * Checks the scrolling views of the kit by the positions of scene objects after rendering. The
 * list cases call ShowList, which renders rows under `top`, and then Scroll, which moves the
 * content and runs frames so that the list can react. Rendering again under the same `top` updates
 * the mounted list, whose scroll position carries over unless contentID changes, so a case that
 * needs a fresh list replaces `top` first. With rows of 100 units in a view of 300, the scroll
 * range ends at count * 100 - 300.
 */
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/LayoutContainerComponent.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "engine/core/Screen.h"
#include "toolkit/core/Panel.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewElementFlags;

struct ScrollTest : KitTest {
  ScrollTest() { top->Add<NoxTimeManagerBehaviour>(); }

  // Shows rows "0", "1" and so on, 100 units high, in a view of 300 units.
  void ShowList(int count, ScrollViewComponentProps props = {}, int first = 0) {
    // These sizes replace whatever the caller set in `props`, because the expected numbers in the
    // tests are derived from them.
    props.elementSize = 100;
    props.width = props.height = 300;
    auto list = ViewContext::Element<ScrollViewComponent>("List", props);
    for (int i = 0; i < count; ++i) list->Add(ViewContext::Group(std::to_string(first + i)));
    ViewContext::RenderHierarchy(list, top);
  }
  SceneObject* Content() const { return top->Find("List/ScrollView"); }
  std::string Rows() const {
    std::string rows;
    // Each name is followed by a space, so expected strings end with one too.
    for (const auto& row : Content()->Children()) rows += row->Name() + " ";
    return rows;
  }
  void Scroll(float y) {
    // The distance is relative to the current position; a positive y moves towards later rows.
    Content()->Get<toolkit::Panel>()->Scroll({0, y, 0});
    game.RunFrames(20);
  }

  // Initialized before the constructor body runs, which already uses it.
  SceneObject* top = Create("Top");
};

TEST_F(ScrollTest, OnlyRowsAroundVisiblePartExist) {
  ShowList(10000);
  // Only 9 of the 10000 rows exist: the 3 in view and 6 below them.
  EXPECT_EQ(Rows(), "0 1 2 3 4 5 6 7 8 ");
  EXPECT_EQ(Content()->Find("0")->LocalPosition(), Vector3(0, 50, 0));
  EXPECT_EQ(Content()->Find("1")->LocalPosition(), Vector3(0, -50, 0));
  Scroll(250000);
  // Row 250000 / 100 = 2500 is now the first in view. The 6 rows above it exist as well, and the
  // rows from the start of the list are gone.
  EXPECT_EQ(Rows(), "2494 2495 2496 2497 2498 2499 2500 2501 2502 2503 2504 2505 2506 2507 ");
  // The bounds cover the whole list, not just the 14 rows that exist: 10000 * 100 units downwards
  // from the upper edge of the view at 150.
  EXPECT_EQ(Content()->Get<toolkit::ScrollView>()->Bounds().y, 150 - 1000000);
  // Leaves the boundary between two rows at 250000, so that the next 10 units, from 250010 to
  // 250020, stay within row 2500.
  Scroll(10);
  const auto version = Content()->TreeVersion();
  Scroll(10);  // nothing is rendered again within the same row
  EXPECT_EQ(Content()->TreeVersion(), version);
}

TEST_F(ScrollTest, RowsStartAtOrigin) {
  using toolkit::Pivot;
  const struct {
    Pivot origin;
    toolkit::ScrollView::Movement movement;
    // Expected places of rows "0" and "1". From the bottom or left, row "0" is at -(300 / 2 - 100)
    // = -50; from the center it is at 0. The next row is 100 further up or to the right.
    Vector3 first, second;
  } cases[] = {{Pivot::Bottom, toolkit::ScrollView::Movement::Vertical, {0, -50, 0}, {0, 50, 0}},
               {Pivot::Center, toolkit::ScrollView::Movement::Vertical, {0, 0, 0}, {0, 100, 0}},
               {Pivot::Left, toolkit::ScrollView::Movement::Horizontal, {-50, 0, 0}, {50, 0, 0}}};
  for (const auto& [origin, movement, first, second] : cases) {
    top = Create("Top");
    ShowList(5, {.movement = movement, .origin = origin});
    EXPECT_EQ(Content()->Find("0")->LocalPosition(), first);
    EXPECT_EQ(Content()->Find("1")->LocalPosition(), second);
  }
}

TEST_F(ScrollTest, NewRowsKeepPositionOrSlideIn) {
  ShowList(10, {.keepContentPositionOnChange = true});
  Scroll(400);
  ShowList(12, {.keepContentPositionOnChange = true});
  // Two more rows of 100 units move the content from 400 to 600, even though they were added at
  // the end.
  EXPECT_EQ(Content()->LocalPosition().y, 600);
  // The rows are now "-1" to "10": one is new at the front and "11" is gone, so the count alone
  // would not reveal the change.
  ShowList(12, {.keepContentPositionOnChange = true}, -1);
  EXPECT_EQ(Content()->LocalPosition().y, 700) << "a new row must also count if the last one goes";
  Scroll(200);
  ShowList(12, {.keepContentPositionOnChange = true}, -2);
  // One more row would give 1000, but 12 rows end at 1200 - 300 = 900.
  EXPECT_EQ(Content()->LocalPosition().y, 900) << "a full list must not scroll beyond its end";

  top = Create("Top");
  ShowList(10, {.animateNewItemsOnChange = true});
  ShowList(11, {.animateNewItemsOnChange = true});
  // The content starts displaced by the height of the new row and then slides back to 0.
  EXPECT_EQ(Content()->LocalPosition().y, 100);
  game.RunFrames(120);
  EXPECT_NEAR(Content()->LocalPosition().y, 0, 0.01f);
  Scroll(400);
  ShowList(12, {.animateNewItemsOnChange = true});
  // Away from the start of the list, a new row neither moves the content nor slides in.
  EXPECT_EQ(Content()->LocalPosition().y, 400);
  ShowList(12, {.contentID = "Other"});
  EXPECT_EQ(Content()->LocalPosition().y, 0);
}

TEST_F(ScrollTest, RowsAddedInSuccessionAllSlideIn) {
  for (const bool keep : {false, true}) {
    top = Create("Top");
    for (const int count : {10, 11, 12}) {
      ShowList(count, {.keepContentPositionOnChange = keep, .animateNewItemsOnChange = true});
      game.RunFrames(3);
    }
    // A slide that began again at one row would be below 100 after 3 frames. More than 100 means
    // that the second row was added to what was left of the first slide.
    EXPECT_GT(Content()->LocalPosition().y, 100);
    game.RunFrames(120);
    EXPECT_NEAR(Content()->LocalPosition().y, 0, 0.01f);
  }
}

TEST_F(ScrollTest, ShorterListStaysInView) {
  for (const bool keep : {false, true}) {
    top = Create("Top");
    ShowList(50, {.keepContentPositionOnChange = keep});
    // This is the end of the list: 50 * 100 - 300.
    Scroll(4700);
    ShowList(5, {.keepContentPositionOnChange = keep});
    // The new end is 5 * 100 - 300 = 200. Two rows are shorter than the view, so below the
    // position returns to 0.
    EXPECT_EQ(Content()->LocalPosition().y, 200);
    ShowList(2, {.keepContentPositionOnChange = keep});
    EXPECT_EQ(Content()->LocalPosition().y, 0);
  }
}

TEST_F(ScrollTest, GridFillsViewWhenNumberOfCellsChanges) {
  const auto show = [&](int count) {
    auto root = ViewContext::Group("Root");
    const auto grid = SimpleScrollViewComponent::AddVerticalScrollingGrid(root, 300, 300, 100, "Cells");
    for (int i = 0; i < count; ++i) {
      // Loaded synchronously, so that the cells have their size when the bounds are read right
      // after rendering, without running a frame.
      grid->Add(ViewContext::Prefab(std::to_string(i), "Kit/Card", {}, ViewElementFlags::LoadPrefabSync));
    }
    ViewContext::RenderHierarchy(root, top);
    return top->Find("Root/Scroller/ScrollView");
  };
  const auto sides = [](SceneObject* content) {  // relative to the view
    const engine::Vector4 bounds = content->Get<toolkit::ScrollView>()->Bounds();
    // Adding the content's position turns its lower (y) and upper (w) bound into coordinates of
    // the view.
    return Vector2(bounds.y, bounds.w) + content->LocalPosition().y;
  };
  show(2);
  // The upper edge of the view is at 150, less the default softness of 5. The content with 2 cells
  // was placed differently, so it has to be moved when it grows to 20.
  EXPECT_NEAR(sides(show(20)).y, 145, 1);
  show(20)->Get<toolkit::Panel>()->Scroll({0, 1500, 0});
  EXPECT_NEAR(sides(show(10)).x, -145, 1);
}

TEST_F(ScrollTest, ScrollToShowsRequestedRow) {
  struct Owner : ReactiveViewLayer::View<> {
    ReactiveViewLayer::Child<ScrollViewComponent> list{this, "List"};
    ElementPtr Render() override {
      auto root = GetComponentRoot();
      auto rows = root->Add(Element<ScrollViewComponent>("List", {.elementSize = 100, .width = 300, .height = 300}));
      for (int i = 0; i < 50; ++i) rows->Add(Group(std::to_string(i)));
      return root;
    }
    void ComponentDidMount() override { list->ScrollTo(9); }
  };
  ViewContext::RenderHierarchy(ViewContext::Element<Owner>("Owner"), top);
  game.RunFrames(120);
  // Row 9 ends at 1000, and 1000 - 300 = 700 puts it last in view, below rows 7 and 8.
  EXPECT_NEAR(top->Find("Owner/List/ScrollView")->LocalPosition().y, 700, 0.01f);
}

TEST_F(ScrollTest, GridScrollsWhenDraggedBetweenCells) {
  auto root = ViewContext::Group("Root");
  const auto grid = SimpleScrollViewComponent::AddHorizontalScrollingGrid(root, 300, 100, 100);
  for (int i = 0; i < 10; ++i) {
    grid->Add(ViewContext::Prefab(std::to_string(i), "Kit/Badge"));
  }
  ViewContext::RenderHierarchy(root, top);
  game.RunFrames(2);
  const SceneObject* content = top->Find("Root/Scroller/ScrollView");
  const float start = content->LocalPosition().x;
  // Cells are centered at -100, 0 and 100 from the middle of the view, so 50 lies on the border
  // between two of them.
  const Vector2 center = Vector2(engine::screen::Width(), engine::screen::Height()) / 2.0f + Vector2(50, 0);
  game.Drag(center, center - Vector2(80, 0), 10);
  // Half of the dragged 80 units is enough; the exact distance is not checked.
  EXPECT_LT(content->LocalPosition().x, start - 40);
}

TEST_F(ScrollTest, LayoutCellsAreCentered) {
  auto row = LayoutContainerComponent::Element("Row", toolkit::Cells::Arrangement::Horizontal);
  // The widths add up to 91, so the row starts at -45.5. The centers would be -30, 0.5 and 30.5;
  // whole numbers are expected.
  for (const char* id : {"a", "b", "c"}) row->Add(LayoutComponent::Element(id, *id == 'a' ? 31 : 30));
  ViewContext::RenderHierarchy(row, top);
  EXPECT_EQ(top->Find("Row/a")->LocalPosition().x, -30);
  EXPECT_EQ(top->Find("Row/b")->LocalPosition().x, 0);
  EXPECT_EQ(top->Find("Row/c")->LocalPosition().x, 30);
}

}  // namespace
