/*
 * Moves the focus through small graphs and compares the name of the control that ends up with it.
 * The fixture places simple controls below a window, and After sends inputs straight to the
 * window's graph. The graph finds its controls at the first input or at Initialize, so each test
 * creates them before that. The last test needs no objects and checks the angles of the directions
 * alone.
 */
#include "client/ui/window/focus/UIControlGraph.h"

#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::Json;
using engine::SceneObject;
using engine::Vector2;
using UIInput = FocusManager::UIInput;

// Uses up Action only, so directions are left to the graph.
struct GraphControl : engine::Component, ControllerInputHandler {
  void SetFocus(bool isFocused) override { hasFocus = isFocused; }
  bool HandleInput(UIInput input) override { return input == UIInput::Action; }
  bool IsEnabled() const override { return isOn; }
  void SetEnabled(bool isEnabled) override { isOn = isEnabled; }
  SceneObject* sceneObject() const override { return &Owner(); }
  bool isOn = true, hasFocus = false;
};
REGISTER_CLASS(GraphControl, engine::Component);

struct UIControlGraphTest : toolkit::WidgetTest {
  // The window goes below the camera's object, because GetUiPosition looks for a camera among the
  // graph's parents.
  UIControlGraphTest() : window(SceneObject::Create("Window", &root->camera->Owner())) {
    graph = window->Add<UIControlGraph>();
  }
  GraphControl* MakeControl(const char* name, Vector2 at, SceneObject* parent = nullptr) {
    SceneObject* object = SceneObject::Create(name, parent ? parent : window);
    object->SetLocalPosition({at, 0});
    return object->Add<GraphControl>();
  }
  // Sends the inputs, and returns the name of the focused control.
  std::string After(std::initializer_list<UIInput> inputs) {
    // An empty list sends nothing, so After({}) just reads the current focus.
    for (const UIInput input : inputs) graph->HandleInput(input);
    const auto* control = graph->GetActiveControl();
    return control ? control->sceneObject()->Name() : "";
  }

  SceneObject* window;
  UIControlGraph* graph;
};

TEST_F(UIControlGraphTest, TheFocusGoesToTheNearestControlThatCanTakeIt) {
  MakeControl("A", {0, 0});
  GraphControl* b = MakeControl("B", {100, 0});
  MakeControl("C", {200, 0});
  MakeControl("Above", {10, 100});
  // Lies beyond the edge of the screen and is therefore not collected, which makes C the last
  // control to the right.
  MakeControl("Outside", {900, 0});
  EXPECT_EQ(After({UIInput::Right}), "A") << "the first input must only focus the first control";
  EXPECT_EQ(After({UIInput::Right}), "B");
  EXPECT_TRUE(b->hasFocus);
  b->isOn = false;
  EXPECT_EQ(After({UIInput::Right}), "A") << "the focus must leave a disabled control and start again";
  EXPECT_FALSE(b->hasFocus);
  EXPECT_EQ(After({UIInput::Right}), "C");
  EXPECT_FALSE(graph->HandleInput(UIInput::Right)) << "the focus must not move beyond the last control";
  // B is still disabled, so Left has to pass over it.
  EXPECT_EQ(After({UIInput::Left, UIInput::Up}), "Above");
}

TEST_F(UIControlGraphTest, NestedGraphsCountAsOneControl) {
  MakeControl("A", {0, 0});
  SceneObject* group = SceneObject::Create("Group", window);
  group->SetLocalPosition({100, 0, 0});
  auto* inner = group->Add<UIControlGraph>();
  MakeControl("First", {0, 0}, group);
  MakeControl("Second", {0, -50}, group);
  // Without this call, the inner graph would have no controls when it gets the focus, and the Down
  // below would only select First instead of moving to Second.
  inner->Initialize();
  EXPECT_EQ(After({UIInput::Right, UIInput::Right}), "Group");
  // The two are A and Group; First and Second belong to the inner graph.
  ASSERT_EQ(graph->graphItems().size(), 2u);
  // The outer graph offers Down to the inner one, which moves from First to Second and reports it
  // as handled, so the outer focus stays on Group.
  EXPECT_TRUE(graph->HandleInput(UIInput::Down));
  EXPECT_EQ(After({}), "Group");
  EXPECT_EQ(inner->GetActiveControl()->sceneObject()->Name(), "Second");
}

TEST_F(UIControlGraphTest, StoredLinksMayFormCircles) {
  MakeControl("A", {0, 0});
  GraphControl* b = MakeControl("B", {100, 0});
  GraphControl* c = MakeControl("C", {200, 0});
  graph->Initialize();
  // These pointers may be used only until the second Initialize, which replaces the items.
  const auto items = graph->graphItems();
  using enum UIGraph::Link;
  // Up leads from A to C, from C to B and from B back to C. All three controls have the same
  // height, so positions alone would give no Up links.
  for (const auto& [from, to] : {std::pair(0, 2), {2, 1}, {1, 2}}) graph->AssignLink(*items[from], Up, items[to]);
  graph->defaultInputHandler = c;
  // AssignLink has switched off automatic links, so the data contains the links and Initialize
  // reads them back.
  graph->serializedData = graph->Serialize();

  graph->Initialize();
  // The default control comes before A, the first in the list.
  EXPECT_EQ(After({UIInput::Up}), "C");
  EXPECT_EQ(After({UIInput::Up}), "B");
  b->isOn = c->isOn = false;
  // C has the focus and is the default, but is disabled, so the first enabled control is taken.
  EXPECT_EQ(After({UIInput::Up}), "A");
  EXPECT_FALSE(graph->HandleInput(UIInput::Up)) << "disabled controls that link to each other must not take the focus";
}

TEST(UIGraphTest, DirectionsOverlap) {
  // (1, 1) rises at 45 degrees and matches two directions. (1, 0.17) rises at about 10 degrees,
  // below the limit of 15 for Up. A zero offset matches none.
  const struct {
    Vector2 offset;
    std::string directions;
  } cases[] = {{{0, 1}, "U"}, {{1, 0}, "R"}, {{1, 1}, "UR"}, {{1, 0.17f}, "R"}, {{-0.17f, -1}, "D"}, {{0, 0}, ""}};
  for (const auto& [offset, directions] : cases) {
    std::string found;
    for (int link = 0; link < 4; ++link) {
      // The letters follow the order of the values of Link.
      if (UIGraph::IsInDirection({0.5f, 0.5f}, UIGraph::Link(link), Vector2(0.5f) + offset)) found += "UDLR"[link];
    }
    EXPECT_EQ(found, directions) << offset.x << ", " << offset.y;
  }
}

}  // namespace
}  // namespace Hux
