/*
 * Checks how the focus and the back key travel between windows. The fixture prepares two windows
 * with one button each, on different layers and on opposite sides. The tests open them, send
 * inputs or taps, and compare the names returned by Focused. They call Settle after opening or
 * closing windows, before they look at the result.
 */
#include "client/ui/window/focus/FocusManager.h"

#include "client/ui/window/focus/UIControlGraph.h"
#include "client/ui/window/WindowTest.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/text/Label.h"

namespace Hux {
namespace {

using engine::SceneObject;
using UIInput = FocusManager::UIInput;

// Uses no input itself, so every input is left to the graph and the manager. It only records
// whether it has the focus.
struct WindowControl : engine::Component, ControllerInputHandler {
  void SetFocus(bool isFocused) override { hasFocus = isFocused; }
  bool HandleInput(UIInput) override { return false; }
  bool IsEnabled() const override { return true; }
  void SetEnabled(bool) override {}
  SceneObject* sceneObject() const override { return &Owner(); }
  bool hasFocus = false;
};
REGISTER_CLASS(WindowControl, engine::Component);

struct FocusManagerTest : WindowTest {
  FocusManagerTest() {
    AddButton(*AddWindow("Popup", "Left"), -300);
    AddButton(*AddWindow("ForegroundOverlay", "Right"), 300);
    Settle();
  }
  static void AddButton(SceneObject& window, float x) {
    SceneObject* button = SceneObject::Create("Button", &window);
    button->SetLocalPosition({x, 0, 0});
    button->Add<WindowControl>();
  }
  // Returns the names of the windows whose button has the focus.
  std::string Focused() const {
    // Joining the names makes a double focus visible: it would give LeftRight instead of one name.
    std::string names;
    for (const WindowInfoPtr& info : {left, right}) {
      if (info && info->screenObject->GetInChildren<WindowControl>()->hasFocus) names += info->name;
    }
    return names;
  }

  FocusManager& focus = *FocusManager::Instance();
  WindowInfoPtr left, right;
};

TEST_F(FocusManagerTest, TheFocusCrossesWindowsUntilTheScreenIsTouched) {
  left = Open("Popup", "Left");
  right = Open("ForegroundOverlay", "Right");
  Settle();
  EXPECT_EQ(Focused(), "") << "no window may have the focus before a controller is used";
  focus.HandleInput(UIInput::Up);
  EXPECT_EQ(Focused(), "Left");
  // The buttons are at -300 and 300, so Right crosses over to the other window. A second Right
  // finds nothing further on and changes nothing.
  focus.HandleInput(UIInput::Right);
  EXPECT_EQ(Focused(), "Right");
  focus.HandleInput(UIInput::Right);
  EXPECT_EQ(Focused(), "Right");
  focus.HandleInput(UIInput::Left);
  EXPECT_EQ(Focused(), "Left");

  game.Tap({5, 5});
  EXPECT_FALSE(focus.ControllerEnabled());
  EXPECT_EQ(Focused(), "");
  // The last move made the layer of Left the preferred one, so the focus returns there after the
  // tap.
  focus.HandleInput(UIInput::Up);
  EXPECT_EQ(Focused(), "Left");
  // The button does not use Back, so the press goes on to the window manager, which closes Left.
  focus.HandleInput(UIInput::Back);
  Settle();
  EXPECT_FALSE(left->window);
}

TEST_F(FocusManagerTest, TheBackKeyClosesWindowsInOrder) {
  AddWindow("Popup", "Above");
  int closeRequests = 0;
  windows->AppWantsCloseNotification = [&] { ++closeRequests; };
  left = Open("Popup", "Left");
  const WindowInfoPtr above = Open("Popup", "Above");
  Settle();
  auto* input = SceneObject::Create("Input", above->screenObject.Get())->Add<toolkit::TextInput>();
  input->label = SceneObject::Create("Label", &input->Owner())->Add<toolkit::Label>();
  input->SetFocus(true);

  game.Tap(engine::Key::Escape);
  EXPECT_FALSE(input->HasFocus());
  Settle();
  EXPECT_TRUE(IsOpen(above)) << "the first press must only end typing";
  // The window opened last closes first, with one press for each.
  for (const WindowInfoPtr& info : {above, left}) {
    game.Tap(engine::Key::Escape);
    Settle();
    EXPECT_FALSE(info->window) << info->name;
  }
  EXPECT_EQ(closeRequests, 0);
  // Only now, with both windows closed, does a press ask to close the app.
  game.Tap(engine::Key::Escape);
  EXPECT_EQ(closeRequests, 1);
}

TEST_F(FocusManagerTest, OrdinaryLayersShareTheFocusWithPersistentOnesAbove) {
  const auto group = [](std::string_view name) {
    std::string names;
    for (const WindowLayer* layer : FocusManager::GetFocusCompatibleLayers(Layer(name))) names += layer->Name + " ";
    return names;
  };
  // Both members of this group must give the same answer, whichever of them has the focus.
  EXPECT_EQ(group("Screen"), "Screen GameplayOverlay ");
  EXPECT_EQ(group("GameplayOverlay"), "Screen GameplayOverlay ");
  EXPECT_EQ(group("Popup"), "Popup Overlay ForegroundOverlay ");
  EXPECT_EQ(group("Loading"), "");
}

}  // namespace
}  // namespace Hux
