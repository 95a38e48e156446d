/*
 * Checks that a controller's action and a touch have the same effect on a button, and that
 * disabling it stops both. The fixture loads a template with one button inside another, and a
 * counter for each shows which of them was clicked.
 */
#include "client/ui/window/focus/BasicInputHandler.h"

#include "engine/assets/ContentTest.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::SceneObject;
using UIInput = FocusManager::UIInput;

struct Market : engine::Component {
  int bought = 0, sold = 0;
  void OnBuy() { ++bought; }
  void OnSell() { ++sold; }
  static void describe(auto& type) {
    type.method("OnBuy", &Market::OnBuy);
    type.method("OnSell", &Market::OnSell);
  }
};
REGISTER_CLASS(Market, engine::Component);

// Sell is a child of Buy, placed 200 away from it, and can be clicked too. A listener search that
// went past Buy would therefore raise sold instead of bought.
struct BasicInputHandlerTest : toolkit::WidgetTest, engine::OwnContentForTest {
  BasicInputHandlerTest() {
    Write("templates/Market.json", R"({ "Market": {}, "kids": {
      "Buy": { "size": 100, "tap": true, "on": { "click": "OnBuy" }, "BasicInputHandler": {}, "kids": {
        "ActivateWhenFocused": { "size": 110 },
        "Sell": { "pos": [0, 200], "tap": true, "Listener": {}, "Button": {}, "on": { "click": "OnSell" } } } } } })");
    engine::resources::Reload();
    SceneObject* marketObject = engine::resources::LoadTemplate("Market")->Instantiate(&panel->Owner());
    market = marketObject->Get<Market>();
    buy = marketObject->Find("Buy")->Get<BasicInputHandler>();
    mark = marketObject->Find("Buy/ActivateWhenFocused");
    game.RunFrames(1);
  }
  Market* market;
  BasicInputHandler* buy;
  SceneObject* mark;
};

TEST_F(BasicInputHandlerTest, AControllerClicksWhatATouchWouldClick) {
  EXPECT_FALSE(mark->IsActive());
  buy->SetFocus(true);
  EXPECT_TRUE(mark->IsActive());
  EXPECT_FALSE(buy->HandleInput(UIInput::Right)) << "a button must not use directions, which move the focus";
  EXPECT_TRUE(buy->HandleInput(UIInput::Action));
  // The action above made the first click and this tap makes the second, hence 2.
  game.Tap(PixelAt({0, 0}));
  EXPECT_EQ(market->bought, 2);
  EXPECT_EQ(market->sold, 0) << "a click on the focused button must not reach a button inside it";

  // Disabling blocks both ways in, so the count stays at 2.
  buy->SetEnabled(false);
  EXPECT_FALSE(buy->HandleInput(UIInput::Action));
  game.Tap(PixelAt({0, 0}));
  EXPECT_EQ(market->bought, 2);
}

}  // namespace
}  // namespace Hux
