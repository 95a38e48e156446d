/*
 * Tests panels from end to end: the tests create widgets, run frames, and compare pixels, sizes or
 * counters with values worked out by hand. A change shows up only after the next game.RunFrames,
 * so each step runs a frame before it checks anything. Positions are relative to the center of the
 * parent, and widgets extend to both sides of theirs, because their pivot is the center by
 * default.
 */
#include "toolkit/core/Panel.h"

#include "engine/core/CountAllocations.h"
#include "toolkit/core/WidgetTest.h"

namespace toolkit {
namespace {

using engine::Pixel;

// What ColorAt returns where no widget is drawn.
const Pixel kNothing(0, 0, 0);

// A rectangle in a single color. Its counter shows whether a frame has rebuilt the geometry or
// reused it.
struct Patch : Widget {
  void Fill(Geometry& to) override {
    ++fills;
    to.AddQuad(Sides(), {0, 0, 1, 1}, ShownColor());
  }
  // White leaves the widget's color unchanged, so pixels can be compared with it directly.
  engine::Texture* MainTexture() const override { return engine::Texture::White(); }
  int fills = 0;
};

struct PanelTest : WidgetTest {
  Patch* Make(std::string name, Vector2 at, Vector2 size, Color color, SceneObject* parent = nullptr) {
    auto* patch = WidgetTest::Make<Patch>(std::move(name), at, size, parent);
    patch->SetColor(color);
    return patch;
  }
  const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
};

TEST_F(PanelTest, DrawsByDepthAndThenByTheOrderOfTheTree) {
  Patch* below = Make("Below", {0, 0}, {100, 100}, red);
  Make("Above", {20, 0}, {100, 100}, green);
  game.RunFrames(1);
  // Below covers x from -50 to 50 and Above from -30 to 70, so only Below is at -40, while both
  // are at 0.
  EXPECT_EQ(ColorAt({-40, 0}), Pixel(255, 0, 0));
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 255, 0));
  below->SetDepth(1);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(255, 0, 0));
  below->SetDepth(0);
  // The depths are equal again, so now it is the later place among the siblings that puts Below in
  // front.
  below->Owner().SetSiblingIndex(1);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(255, 0, 0));

  auto* front = SceneObject::Create("Front", &root->Owner())->Add<Panel>();
  // The depth of a panel outweighs the tree order: Far comes last in the tree, but is behind the
  // other widgets until its panel gets depth 1.
  front->depth = -1;
  Make("Far", {0, 0}, {10, 10}, blue, &front->Owner());
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(255, 0, 0));
  front->depth = 1;
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 0, 255));
}

TEST_F(PanelTest, AlphaAndHidingAffectInnerWidgets) {
  Patch* outer = Make("Outer", {0, 0}, {100, 100}, {1, 1, 1, 0.5f});
  Patch* inner = Make("Inner", {200, 0}, {100, 100}, {1, 0, 0, 0.5f}, &outer->Owner());
  panel->alpha = 0.8f;
  game.RunFrames(1);
  // The panel's 0.8 times Outer's 0.5 times its own 0.5 is 0.2. Over black, this gives a red of
  // 0.2 * 255 = 51.
  EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.2f);
  EXPECT_EQ(ColorAt({200, 0}).r, 51);
  outer->SetRendering(false);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({200, 0}), kNothing);
  // Inner's own rendering flag is still on; it is hidden only through Outer.
  EXPECT_FALSE(inner->IsVisible());
  outer->SetRendering(true);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({200, 0}).r, 51);
}

TEST_F(PanelTest, ClipsToItsOwnRegionAndToOuterOnes) {
  panel->clipping = Panel::Clipping::SoftClip;
  panel->baseClipRegion = {0, 0, 200, 100};
  auto* inner = SceneObject::Create("Inner", &panel->Owner())->Add<Panel>();
  inner->Owner().SetLocalPosition({50, 0, 0});
  inner->clipping = Panel::Clipping::SoftClip;
  // In x, the outer region spans -100 to 100 and this one, shifted by 50, spans -50 to 150, which
  // leaves -50 to 100. In y, only -20 to 20 remains. Each point below fails at most one of the two
  // regions.
  inner->baseClipRegion = {0, 0, 200, 40};
  Patch* wide = Make("Wide", {0, 0}, {600, 600}, red, &inner->Owner());
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({90, 0}), Pixel(255, 0, 0));
  EXPECT_EQ(ColorAt({110, 0}), kNothing) << "the outer panel must clip here";
  EXPECT_EQ(ColorAt({-60, 0}), kNothing) << "the panel's own region must clip here";
  EXPECT_EQ(ColorAt({0, 30}), kNothing);
  EXPECT_TRUE(inner->Shows(Vector3{90, 0, 0}));
  EXPECT_FALSE(inner->Shows(Vector3{110, 0, 0}));

  const int fills = wide->fills;  // scrolling must not rebuild any geometry
  inner->Owner().SetLocalPosition({50, 30, 0});
  // The offset cancels the panel's move, as in a scrolled list: the content goes up by 30 while
  // the clip region stays at y = 30 - 30 = 0.
  inner->clipOffset = {0, -30};
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 10}), Pixel(255, 0, 0));
  EXPECT_EQ(ColorAt({0, 30}), kNothing);
  EXPECT_EQ(wide->fills, fills);
}

TEST_F(PanelTest, AnchorsToTheParentFollowANewParent) {
  SceneObject* screen = SceneObject::Create("Screen");  // created without a parent, like a copy of a template
  auto* sheet = Make("Sheet", {0, 0}, {10, 10}, Color(), screen);
  for (Anchor* anchor : {&sheet->leftAnchor, &sheet->rightAnchor}) anchor->toParent = true;
  // The right edge sits at the far side of the parent, so the sheet is as wide as whatever it is
  // in: first the frame with 300, then the panel with kWidth.
  sheet->rightAnchor.relative = 1;
  screen->SetParent(&Make("Frame", {0, 0}, {300, 200}, Color())->Owner());
  game.RunFrames(1);
  EXPECT_EQ(sheet->Width(), 300);
  screen->SetParent(&panel->Owner());
  game.RunFrames(1);
  EXPECT_EQ(sheet->Width(), kWidth);
}

TEST_F(PanelTest, WidgetsFollowTheirAnchorsAndReportMoves) {
  Patch* frame = Make("Frame", {0, 0}, {200, 100}, red);
  Patch* inside = Make("Inside", {0, 0}, {10, 10}, green, &frame->Owner());
  // Insets from the frame's sides: 200 - 10 - 20 = 170 wide and 100 - 10 - 10 = 80 high.
  inside->AnchorTo(&frame->Owner(), {10, 10, 20, 10});
  Patch* beside = Make("Beside", {300, 7}, {30, 30}, blue);
  // The left edge goes 5 beyond the frame's right side at 100. Half of the width of 30 is added
  // for the center: 100 + 5 + 15 = 120. With a frame of 300 it is 150 + 5 + 15 = 170.
  beside->leftAnchor = {&frame->Owner(), 1, 5};
  int changes = 0;
  beside->onChange += [&] { ++changes; };
  game.RunFrames(1);
  EXPECT_EQ(inside->Width(), 170);
  EXPECT_EQ(inside->Height(), 80);
  EXPECT_EQ(beside->Owner().LocalPosition(), Vector3(120, 7, 0)) << "a single anchor must keep the widget's size and y";

  // The first frame counts as a move, so the counter starts again before the quiet frame.
  changes = 0;
  game.RunFrames(1);
  EXPECT_EQ(changes, 0);
  frame->SetWidth(300);
  game.RunFrames(1);
  EXPECT_EQ(inside->Width(), 270);
  EXPECT_EQ(beside->Owner().LocalPosition().x, 170);
  EXPECT_GT(changes, 0);
}

TEST_F(PanelTest, AnchoredWidgetsStayInPlaceWhileScalesGrowFromZero) {
  SceneObject* window = SceneObject::Create("Window", &panel->Owner());
  // At scale zero all corners of a widget fall on one point in the world, so its size cannot be
  // worked out from world positions. The anchors must still give the final layout within the
  // window.
  window->SetLocalScale({0, 0, 1});
  Patch* frame = Make("Frame", {0, 0}, {200, 100}, red, window);
  Patch* all = Make("All", {0, 0}, {10, 10}, green, window);
  all->Owner().SetLocalScale({0, 0, 1});
  all->AnchorTo(&frame->Owner());
  Patch* button = Make("Button", {0, 0}, {40, 20}, blue, window);
  // The button's right edge meets the frame's at 100, which puts its center at 100 - 40 / 2 = 80.
  button->rightAnchor = {&frame->Owner(), 1, 0};
  const auto expectPositions = [&](const char* when) {
    game.RunFrames(1);
    EXPECT_EQ(all->Width(), 200) << when;
    EXPECT_EQ(button->Owner().LocalPosition().x, 80) << when;
  };
  expectPositions("at first");
  window->SetLocalScale({0.5f, 0.5f, 1});
  all->Owner().SetLocalScale({1, 1, 1});
  // The button's own scale must not count: with it, half of the width would be 18 and x would be
  // 82.
  button->Owner().SetLocalScale({0.9f, 0.9f, 1});
  expectPositions("on the way");
}

TEST_F(PanelTest, ReferenceAreaFitsEveryScreen) {
  Patch* all = Make("All", {0, 0}, {1, 1}, red);
  all->AnchorTo(&root->Owner());
  // For 2048 by 1536 the ratio is 4/3. The reference height would give a width of only 1000, so
  // the width stays 1334, and the height is 1334 / (4/3) = 1000.5, cut to 1000.
  const struct {
    int width, height, unitsWide, unitsHigh;
  } cases[] = {{1334, 750, 1334, 750}, {2048, 1536, 1334, 1000}, {2400, 1080, 1667, 750}};  // rounded up from 1666.7
  for (const auto& screen : cases) {
    game.Resize(screen.width, screen.height);
    game.RunFrames(1);
    EXPECT_EQ(all->Width(), screen.unitsWide);
    EXPECT_EQ(all->Height(), screen.unitsHigh);
  }
}

TEST_F(PanelTest, ListsTakeFewBatches) {
  engine::Texture* other = engine::Texture::Black();
  // Differs from Patch in its texture, so the two cannot share a batch.
  struct Mark : Patch {
    engine::Texture* MainTexture() const override { return engine::Texture::Black(); }
  };
  // Rows and marks alternate in the tree, which would take 40 batches in strict order. Rows are 18
  // high and 20 apart, so no mark touches another row, and all marks can be drawn after all rows.
  for (int row = 0; row < 20; ++row) {
    Patch* back = Make("Row", {0, row * 20}, {200, 18}, red);
    WidgetTest::Make<Mark>("Mark", {0, 0}, {10, 10}, &back->Owner());
  }
  game.RunFrames(1);
  EXPECT_EQ(panel->BatchCount(), 2u);
  // The center of row 5, at 5 * 20 = 100.
  EXPECT_EQ(ColorAt({0, 100}), Pixel(0, 0, 0)) << "a mark must be drawn over its row, in the texture " << other->Name();
}

TEST_F(PanelTest, UnchangedScreenAllocatesNothing) {
  Patch* first = Make("First", {0, 0}, {100, 100}, red);
  for (int i = 0; i < 50; ++i) Make("Patch", {i, i}, {50, 50}, green, &first->Owner());
  // Lets the screen settle first, since the first frame has geometry to build.
  game.RunFrames(3);
  const int fills = first->fills;
  const int allocations = engine::CountAllocations([] { Panel::RefreshAll(); });
  EXPECT_EQ(allocations, 0);
  EXPECT_EQ(first->fills, fills);
}

TEST_F(PanelTest, ListenersMayDestroyWidgetsThatChanged) {
  Patch* first = Make("First", {0, 0}, {100, 100}, red);
  Patch* second = Make("Second", {0, 0}, {100, 100}, green);
  // First comes earlier in the tree and destroys itself in its own listener, so this one then runs
  // with a reference to an object that is already gone.
  second->onChange += [object = Ref<SceneObject>(&first->Owner())] { engine::DestroyNow(object); };
  first->onChange += [object = Ref<SceneObject>(&first->Owner())] { engine::DestroyNow(object); };
  game.RunFrames(2);
  EXPECT_EQ(panel->Widgets().size(), 1u);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 255, 0));
}

TEST_F(PanelTest, ListenersMayCloseTheWindowTheyAreIn) {
  SceneObject* window = SceneObject::Create("Window");  // the top of a tree of its own
  window->Add<Panel>();
  SceneObject* inner = SceneObject::Create("Inner", window);
  inner->Add<Panel>();
  Patch* first = Make("First", {0, 0}, {10, 10}, red, inner);
  Make("Second", {0, 0}, {10, 10}, red, inner);
  Make("Third", {0, 200}, {10, 10}, red, window);
  Make("Other", {0, 0}, {100, 100}, green);
  game.RunFrames(1);
  // Runs in the middle of the walk over the tree's members, with Second still ahead in the list
  // although its object is destroyed here.
  first->onChange += [inner = Ref(inner)] { engine::DestroyNow(inner); };
  first->Owner().SetLocalPosition({5, 0, 0});
  game.RunFrames(1);
  // Other belongs to the fixture's panel, which must go on drawing.
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 255, 0));

  Patch* last = Make("Last", {0, 200}, {10, 10}, red, window);
  // A new widget has an empty snapshot, so its first frame counts as a move and calls this
  // listener. This time it destroys the top panel of the tree that is being updated.
  last->onChange += [window = Ref(window)] { engine::DestroyNow(window); };
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 255, 0));
}

TEST_F(PanelTest, FailingWidgetAffectsNoOthers) {
  struct Broken : Patch {
    // The base class goes first, so the widget has its panel before the exception and can fail
    // again in later steps.
    void Start() override { Patch::Start(), throw std::runtime_error("start"); }
    void Fill(Geometry&) override { throw std::runtime_error("fill"); }
  };
  WidgetTest::Make<Broken>("Broken", {0, 0}, {100, 100})->onChange += [] { throw std::runtime_error("change"); };
  Make("Sound", {0, 0}, {100, 100}, green);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 255, 0));
}

TEST_F(PanelTest, StaticPanelShowsNewWidgetsButChangesOnlyOnRequest) {
  panel->widgetsAreStatic = true;
  Patch* patch = Make("Patch", {0, 0}, {100, 100}, red);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(255, 0, 0));
  // Marks the patch as changed, but a static panel does not act on that until its batches are
  // invalidated.
  patch->SetColor(green);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(255, 0, 0));
  panel->InvalidateBatches();
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), Pixel(0, 255, 0));
}

}  // namespace
}  // namespace toolkit
