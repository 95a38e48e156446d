/*
 * Tests the template keys for widgets from the JSON text to the finished objects. Most tests write
 * a template, reload the content, place an instance under the panel and run a frame before they
 * compare sides, sizes or calls. The color test looks at loaded templates without placing them,
 * and the last test expects loading to fail with a certain message. The log is part of the
 * fixture, so warnings can be checked as well.
 */
#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"
#include "engine/core/LogForTest.h"
#include "engine/physics/Collider.h"
#include "toolkit/controls/Button.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/input/Listener.h"

namespace toolkit {
namespace {

using engine::resources::LoadTemplate;

// Receives the forwarded clicks. OnClick and OnBuy both run the same function, so `bought` counts
// the calls under either name.
struct Shop : Component {
  int bought = 0;
  Ref<Widget> counter;
  void OnBuy() { ++bought; }
  static void describe(auto& type) {
    Fields<&Shop::counter>(type);
    type.method("OnBuy", &Shop::OnBuy);
    type.method("OnClick", &Shop::OnBuy);
  }
};
REGISTER_CLASS(Shop, Component);

struct WidgetKeysTest : WidgetTest, engine::OwnContentForTest {
  SceneObject* Show(const std::string& text) {
    Write("templates/Shown.json", text);
    // The file has just been written, so the content must be read again before the template can be
    // loaded.
    engine::resources::Reload();
    const SceneObject* loaded = LoadTemplate("Shown");
    // Puts the logged reason into the failure of the test, which would otherwise stop at a null
    // pointer.
    if (!loaded) throw std::runtime_error(log.TakeText());
    SceneObject* instance = loaded->Instantiate(&panel->Owner());
    // Gives anchors and stacks a frame to take effect before anything is measured.
    game.RunFrames(1);
    return instance;
  }
  // Returns the left, bottom, right and top of a widget on the screen.
  static Vector4 WorldSides(const SceneObject* object) {
    // Corners 0 and 2 lie diagonally opposite: bottom left and top right.
    const auto corners = object->Get<Widget>()->WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x, corners[2].y};
  }

  engine::LogForTest log;
};

TEST_F(WidgetKeysTest, PlaceWidgetsBySizeFillAndAnchor) {
  const SceneObject* top = Show(R"({"fill": 0, "kids": {
    "Frame": {"size": [400, 200], "pos": [100, 0], "kids": {
      "Inside": {"fill": [10, 20, 30, 40]},
      "Bar": {"fill": [0, null, 0, 0], "size": [null, 50]},
      "Close": {"anchor": "TopRight", "pos": [-5, -5], "size": 20},
      "Beside": {"anchor": {"left": ["Close", 1, 8], "top": [0.5, 10]}, "size": [30, 10]},
      "Cover": {"tap": true}, "Corner": {"pivot": "BottomLeft", "size": [7, 9]}}}}})");
  const SceneObject* frame = top->Find("Frame");
  // Frame reaches from -100, -100 to 300, 100. "Beside" starts 8 units right of "Close", at 295 +
  // 8 = 303, and its top is 10 above the middle of Frame. "Cover" has neither size nor content and
  // so fills Frame. "Corner" has its bottom left corner at Frame's center, 100, 0.
  const struct {
    const char* name;
    Vector4 sides;
  } cases[] = {{"Inside", {-90, -80, 270, 60}}, {"Bar", {-100, 50, 300, 100}},     {"Close", {275, 75, 295, 95}},
               {"Beside", {303, 0, 333, 10}},   {"Cover", {-100, -100, 300, 100}}, {"Corner", {100, 0, 107, 9}}};
  EXPECT_EQ(WorldSides(top), Vector4(-667, -375, 667, 375));
  for (const auto& [name, sides] : cases) EXPECT_EQ(WorldSides(frame->Find(name)), sides) << name;
  EXPECT_EQ(frame->Find("Cover")->Get<engine::BoxCollider>()->Size(), Vector3(400, 200, 1));
  EXPECT_EQ(log.TakeText(), "");
}

TEST_F(WidgetKeysTest, ArrangeChildrenInRowsColumnsAndGrids) {
  const SceneObject* top = Show(R"({"col": {"gap": 10, "pad": [1, 2, 3, 4], "align": "Left"}, "kids": {
    "Back": {"fill": 0},
    "Row": {"row": 6, "kids": {"A": {"size": [10, 20]}, "B": {"size": [30, 10], "pivot": "Left"}}},
    "Off": {"size": 500, "off": true},
    "Grid": {"grid": {"cols": 2, "cell": [50, 20], "gap": [4, 2]}, "kids": {
      "A": {"size": 10}, "B": {"size": 10}, "C": {"size": 10}}}}})");
  SceneObject* row = top->Find("Row");
  SceneObject* grid = top->Find("Grid");
  const auto size = [](const SceneObject* object) {
    return Vector2(object->Get<Widget>()->Width(), object->Get<Widget>()->Height());
  };
  // The row is 10 + 6 + 30 = 46 wide and as high as its highest child.
  EXPECT_EQ(size(row), Vector2(46, 20));
  // Three children in two columns need two lines: 2 * 50 + 4 = 104 wide and 2 * 20 + 2 = 42 high.
  EXPECT_EQ(size(grid), Vector2(104, 42));
  // The wider child and the padding give 104 + 1 + 3 = 108; the height is 20 + 10 + 42 + 2 + 4 =
  // 78. "Back", which fills the column, and "Off", which is inactive, do not count.
  EXPECT_EQ(size(top), Vector2(108, 78));
  EXPECT_EQ(WorldSides(top->Find("Back")), WorldSides(top));
  // The column reaches from -54 to 54 and up to 39. The padding of 1 on the left and 4 at the top
  // puts the row's upper left corner at -53, 35.
  EXPECT_EQ(WorldSides(row), Vector4(-53, 15, -7, 35));
  EXPECT_EQ(WorldSides(row->Find("B")), Vector4(-37, 20, -7, 30));
  EXPECT_EQ(grid->Find("C")->LocalPosition(), Vector3(-27, -11, 0));

  // Everything is arranged again when something is resized, added or removed.
  row->Find("A")->Get<Widget>()->SetWidth(110);
  game.RunFrames(1);
  // The row is now 110 + 6 + 30 = 146 wide, more than the grid, and the padding adds 4.
  EXPECT_EQ(size(top), Vector2(150, 78));
  grid->SetActive(false);
  game.RunFrames(1);
  // Without the grid its gap goes too, which leaves 20 + 2 + 4 = 26.
  EXPECT_EQ(size(top), Vector2(150, 26));
}

TEST_F(WidgetKeysTest, TakeColorsByNameOrByNumbers) {
  Write("templates/Named.json", R"({"color": ["ink", 0.5]})");
  Write("templates/Grey.json", R"({"use": "Named", "color": [1, 1, 1, 0.25]})");
  engine::resources::Reload();
  const Widget& named = *LoadTemplate("Named")->Get<Widget>();
  const Widget& grey = *LoadTemplate("Grey")->Get<Widget>();
  EXPECT_EQ(named.ColorLookupName(), "ink");
  EXPECT_EQ(named.Alpha(), 0.5f);
  // The name from the base must be gone, or it would compete with the color given in numbers.
  EXPECT_EQ(grey.ColorLookupName(), "");
  EXPECT_EQ(grey.Alpha(), 0.25f);
}

TEST_F(WidgetKeysTest, ConnectEventsToMethodsAndWidgetsToFields) {
  const SceneObject* top = Show(R"({"Shop": {}, "kids": {"Counter": {"fill": 0, "kids": {
    "Buy": {"size": 80, "on": {"click": "OnBuy"}}}}}})");
  SceneObject* buy = top->Find("Counter/Buy");
  // The button has no OnBuy itself, so the call climbs past "Counter" to the shop.
  buy->Send("OnClick");
  EXPECT_EQ(top->Get<Shop>()->bought, 1);
  Listener::Get(*buy).onClick = {};  // clearing a listener must not affect `on`
  buy->Send("OnClick");
  EXPECT_EQ(top->Get<Shop>()->bought, 2);
  // The template does not mention this field; it is filled with the widget of the child that has
  // the same name.
  EXPECT_EQ(top->Get<Shop>()->counter, top->Find("Counter")->Get<Widget>());
}

TEST_F(WidgetKeysTest, ForwardAClickToAMethodThatIsAlsoCalledOnClick) {
  const SceneObject* top =
      Show(R"({"Shop": {}, "kids": {"Buy": {"size": 80, "Button": {}, "on": {"click": "OnClick"}}}})");
  int clicks = 0;
  top->Find("Buy")->Get<Button>()->onClick += [&] { ++clicks; };
  top->Find("Buy")->Send("OnClick");
  // The button gets the click directly and the relay skips it. Without the skip the button would
  // count two clicks and the shop none.
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(top->Get<Shop>()->bought, 1);
}

TEST_F(WidgetKeysTest, ReportMistakesInTemplates) {
  // Each message starts with the node and the key. A value that a setter refuses reads "cannot
  // be"; a thrown error adds its own text. `size` is blamed for the lone "Top" because it is
  // determined even if the key is absent.
  const struct {
    const char* text;
    const char* message;
  } cases[] = {
      {R"({"size": [1, 2, 3]})", "A: size cannot be [1,2,3]"},
      {R"({"size": -1})", "A: size cannot be -1"},
      {R"({"size": [5, null]})", "A: size: a size is required here"},
      {R"({"anchor": "Top"})", "A: size: a size is required here"},
      {R"({"anchor": "Above"})", "A: anchor cannot be"},
      {R"({"anchor": {"left": ["B", 0, 0]}})", "A: anchor: cannot find \"B\" beside or around it"},
      {R"({"anchor": {"lef": 0}})", "A: anchor: unknown side lef"},
      {R"({"row": {"gaps": 1}})", "A: row: unknown key gaps"},
      {R"({"col": {"gap": "wide"}})", "A: col: gap cannot be \"wide\""},
      {R"({"on": {"clack": "OnBuy"}})", "A: on: unknown event clack"},
      {R"({"on": {"click": "OnBuyy"}})", "A: on: no component has a method \"OnBuyy\""},
      {R"({"Panel": {}, "size": 5})", "A: size: only panels that clip have a size"},
  };
  for (const auto& [text, message] : cases) {
    Write("templates/Broken.json", R"({"kids": {"A": )" + std::string(text) + "}}");
    engine::resources::Reload();
    EXPECT_FALSE(LoadTemplate("Broken")) << text;
    EXPECT_THAT(log.TakeText(), testing::HasSubstr(message));
  }
}

}  // namespace
}  // namespace toolkit
