/*
 * Checks which objects receive touches, mouse and wheel input, by comparing a string of the
 * callbacks that ran. Clicks and Drags append their object's name and a sign to the shared
 * `events`: + and - for press and release, ! for a click, ( and ) around a drag. Tap and Drag
 * empty that string, play a gesture between positions in units and return what was added. Tests
 * that press, move and release by themselves run frames in between, and compare `events` directly.
 */
#include "toolkit/input/Touch.h"

#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/input/Listener.h"

namespace toolkit {
namespace {

std::string events;  // the events that objects received, in order
// Puts a space before each entry but the first, so a tap on A reads "A+ A- A!".
void Note(const Component& who, const std::string& what) {
  events += (events.empty() ? "" : " ") + who.ObjectName() + what;
}

// Receives touches by the names of its methods.
struct Clicks : Component {
  void OnPress(bool isDown) { Note(*this, isDown ? "+" : "-"); }
  void OnClick() { Note(*this, "!"); }
  static void describe(auto& type) {
    type.method("OnPress", &Clicks::OnPress);
    type.method("OnClick", &Clicks::OnClick);
  }
};
REGISTER_CLASS(Clicks, Component);

// Adds dragging and scrolling to Clicks. It is registered with Component as its base, so its
// describe calls Clicks::describe to list OnPress and OnClick as well.
struct Drags : Clicks {
  Vector2 dragged{0};
  void OnDragStart() { Note(*this, "("); }
  void OnDrag(Vector2 delta) { dragged += delta; }
  void OnDragEnd() { Note(*this, ")"); }
  void OnScroll(float notches) { Note(*this, fmt::format("~{:.0f}", notches)); }
  static void describe(auto& type) {
    Clicks::describe(type);
    type.method("OnDragStart", &Drags::OnDragStart);
    type.method("OnDrag", &Drags::OnDrag);
    type.method("OnDragEnd", &Drags::OnDragEnd);
    type.method("OnScroll", &Drags::OnScroll);
  }
};
REGISTER_CLASS(Drags, Component);

struct TouchTest : WidgetTest {
  // The string outlives a test, so it has to be emptied before the next one.
  TouchTest() { events.clear(); }

  // Gives the collider the size of the widget, so that the area that can be hit is the area of the
  // widget. The returned component leads to the other ones through Owner().
  template <class T = Clicks>
  T* MakeTouched(std::string name, Vector2 at, Vector2 size, SceneObject* parent = nullptr) {
    Widget* widget = Make(std::move(name), at, size, parent);
    widget->Owner().Add<engine::BoxCollider>()->SetSize({size, 1});
    return widget->Owner().Add<T>();
  }
  std::string Tap(Vector2 at) {
    events.clear();
    game.Tap(PixelAt(at));
    return events;
  }
  std::string Drag(Vector2 from, Vector2 to) {
    events.clear();
    game.Drag(PixelAt(from), PixelAt(to));
    return events;
  }
};

TEST_F(TouchTest, TouchesReachTheObjectDrawnLast) {
  // A covers x from -50 to 50 and B from -30 to 70. So 0 is on both, and -40 is on A alone.
  Clicks* a = MakeTouched("A", {0, 0}, {100, 100});
  Clicks* b = MakeTouched("B", {20, 0}, {100, 100});
  EXPECT_EQ(Tap({0, 0}), "B+ B- B!");
  EXPECT_EQ(Tap({-40, 0}), "A+ A- A!");
  EXPECT_EQ(Tap({300, 0}), "");
  EXPECT_TRUE(IsOverUI(PixelAt({0, 0})));
  EXPECT_FALSE(IsOverUI(PixelAt({300, 0})));

  a->Owner().Get<Widget>()->SetDepth(1);
  EXPECT_EQ(Tap({0, 0}), "A+ A- A!");
  // The blocker has a panel of its own, so the depth of that panel decides whether it lies behind
  // or in front of A and B, whatever the depths of their widgets are.
  auto* blocker = MakeTouched("Blocker", {0, 0}, {500, 500}, &root->Owner())->Owner().Add<Panel>();
  blocker->depth = -1;
  EXPECT_EQ(Tap({0, 0}), "A+ A- A!");
  blocker->depth = 1;
  EXPECT_EQ(Tap({0, 0}), "Blocker+ Blocker- Blocker!");
  // With the blocker's collider off and A inactive, B is the only one left at this point.
  blocker->Owner().Get<engine::BoxCollider>()->SetEnabled(false);
  a->Owner().SetActive(false);
  EXPECT_EQ(Tap({0, 0}), "B+ B- B!");
  b->Owner().SetLayer(5);
  // Clears bit 5 of the mask, the layer that B has just moved to.
  root->camera->cullingMask = ~(1u << 5);
  EXPECT_EQ(Tap({0, 0}), "") << "an object hidden from the camera must not be touched";
}

TEST_F(TouchTest, ClippedPartsAreNotTouched) {
  panel->clipping = Panel::Clipping::SoftClip;
  panel->baseClipRegion = {0, 0, 100, 100};
  // The row reaches from -200 to 200, but the clip region ends at 50. The tap at 60 is therefore
  // on the collider and still must not count.
  MakeTouched("Row", {0, 0}, {400, 50});
  EXPECT_EQ(Tap({40, 0}), "Row+ Row- Row!");
  EXPECT_EQ(Tap({60, 0}), "");
}

TEST_F(TouchTest, FadedObjectsAreNotTouched) {
  Clicks* sheet = MakeTouched("Sheet", {0, 0}, {300, 300});
  Widget* group = Make("Group", {0, 0}, {300, 300});
  Clicks* button = MakeTouched("Button", {0, 0}, {100, 100}, &group->Owner());
  // Its visibility can only come from the group above it, which shows that the alpha of a parent
  // counts too.
  SceneObject* bare = SceneObject::Create("Bare", &group->Owner());  // without a widget of its own
  bare->SetLocalPosition({100, 0, 0});
  bare->Add<engine::BoxCollider>()->SetSize({50, 50, 1});
  bare->Add<Clicks>();
  EXPECT_EQ(Tap({100, 0}), "Bare+ Bare- Bare!");
  group->SetAlpha(0);
  // Both taps now fall through to the sheet behind. Tap empties the string each time, so there is
  // no space where the two results meet.
  EXPECT_EQ(Tap({0, 0}) + Tap({100, 0}), "Sheet+ Sheet- Sheet!Sheet+ Sheet- Sheet!");
  group->SetAlpha(0.01f);
  EXPECT_EQ(Tap({0, 0}), "Button+ Button- Button!") << "a button that is faintly visible must take the touch";
  button->Owner().Get<Widget>()->SetAlpha(0);
  sheet->Owner().Get<Widget>()->SetAlpha(0);
  EXPECT_FALSE(IsOverUI(PixelAt({0, 0})));
}

// Row and Alone have no drag methods, List has. A gesture that starts on Row is thus split: Row
// gets the press and release, while its parent List gets the drag.
TEST_F(TouchTest, DragMovesTheNearestDraggableObjectAndDoesNotClick) {
  auto* list = MakeTouched<Drags>("List", {0, 0}, {300, 300});
  MakeTouched("Row", {0, 0}, {300, 50}, &list->Owner());
  MakeTouched("Alone", {400, 0}, {100, 100});
  EXPECT_EQ(Drag({0, 0}, {0, 100}), "Row+ List( Row- List)");
  EXPECT_NEAR(list->dragged.y, 100, 11) << "only the drag threshold may be lost";
  EXPECT_EQ(Drag({0, 0}, {0, 6}), "Row+ Row- Row!") << "a small movement must still be a tap";
  // Row only covers y from -25 to 25, so this gesture presses List itself. Even then a drag must
  // not end in a click.
  EXPECT_EQ(Drag({0, 100}, {0, 130}), "List+ List( List- List)");
  EXPECT_EQ(Drag({400, 0}, {420, 0}), "Alone+ Alone- Alone!") << "a tap may move further where nothing can be dragged";
  EXPECT_EQ(Drag({400, 0}, {470, 0}), "Alone+ Alone-");
  events.clear();
  // Row lies under the mouse but has no OnScroll, so the notches go to List.
  game.TurnWheel(-2, PixelAt({0, 0}));
  EXPECT_EQ(events, "List~-2");

  list->dragged = Vector2(0);
  // Twice as many pixels now show the same number of units, so a move of 200 pixels has to arrive
  // as 100. The gesture starts at the new centre of the screen.
  game.Resize(kWidth * 2, kHeight * 2);
  game.Drag({kWidth, kHeight}, {kWidth, kHeight + 200}, 1);
  EXPECT_EQ(list->dragged.y, 100) << "a drag must be reported in units, not in pixels";
}

TEST_F(TouchTest, ObjectsReactOnlyToTheirFirstFinger) {
  auto* list = MakeTouched<Drags>("List", {0, 0}, {300, 300});
  MakeTouched("A", {0, 100}, {300, 50}, &list->Owner());
  MakeTouched("B", {0, -100}, {300, 50}, &list->Owner());
  const Vector2 a = PixelAt({0, 100});
  const Vector2 b = PixelAt({0, -100});
  game.Press(a, 0);
  game.Press(b, 1);
  // Finger 2 lands on B while finger 1 still holds it.
  game.Press(b, 2);
  game.RunFrames(1);
  EXPECT_EQ(events, "A+ B+") << "a second finger on B must not press it again";
  events.clear();
  // Both fingers move by 50, and both A and B are children of List. If List followed both, it
  // would report 100.
  game.Move(a + Vector2(0, 50), 0);
  game.Move(b + Vector2(0, 50), 1);
  game.RunFrames(1);
  EXPECT_EQ(list->dragged.y, 50) << "two fingers must not scroll twice as far";
  // B gets no click, although finger 1 is lifted where it pressed, as it had moved 50 away in
  // between.
  for (const int finger : {0, 1, 2}) game.Release(b, finger);
  game.RunFrames(1);
  EXPECT_EQ(events, "List( A- List) B-");
}

TEST_F(TouchTest, CancelledTouchDoesNotClick) {
  MakeTouched("A", {0, 0}, {100, 100});
  game.Press(PixelAt({0, 0}));
  game.RunFrames(1);
  // The finger is still on A and has not moved, so a normal release here would have clicked.
  engine::input::Post({engine::input::Event::Kind::TouchCancel, 0, PixelAt({0, 0})});
  game.RunFrames(1);
  EXPECT_EQ(events, "A+ A-");
}

// Detaches the row, and with it the button below it, at two moments. Between press and release,
// the button hears nothing more. During the release, it still gets its "-" but no click.
TEST_F(TouchTest, ReusedObjectIsNotClickedByAnEarlierTouch) {
  auto* row = MakeTouched("Row", {0, 0}, {200, 100});
  auto* button = MakeTouched("Button", {0, 0}, {100, 100}, &row->Owner());
  for (const bool isWhileLifted : {false, true}) {
    events.clear();
    Listener::Get(button->Owner()).onPress = [row, isWhileLifted](SceneObject*, bool isDown) {
      if (isWhileLifted && !isDown) DetachFromTouches(row->Owner());
    };
    game.Press(PixelAt({0, 0}));
    game.RunFrames(1);
    if (!isWhileLifted) DetachFromTouches(row->Owner());
    game.Release(PixelAt({0, 0}));
    game.RunFrames(1);
    EXPECT_EQ(events, isWhileLifted ? "Button+ Button-" : "Button+");
  }
}

TEST_F(TouchTest, HandlersMayDestroyTheTouchedObject) {
  using Handler = void (*)(SceneObject*);
  // The ways to pull the object away during its own callback: at once, later, along with its
  // parent, by hiding the parent, or by clearing the very callback that is running.
  const Handler handlers[] = {
      [](SceneObject* object) { engine::DestroyNow(object); },
      [](SceneObject* object) { engine::Destroy(object); },
      [](SceneObject* object) { engine::DestroyNow(object->Parent()); },
      [](SceneObject* object) { object->Parent()->SetActive(false); },
      [](SceneObject* object) { Listener::Get(*object).onClick = nullptr; },
  };
  for (const Handler handler : handlers) {
    for (const bool whilePressed : {false, true}) {
      // One of the handlers destroys the window before the end of the loop does so again, hence a
      // Ref and not a plain pointer.
      const Ref<SceneObject> window = SceneObject::Create("Window", &panel->Owner());
      auto* button = MakeTouched<Drags>("Button", {0, 0}, {100, 100}, window.Get());
      Listener& listener = Listener::Get(button->Owner());
      if (whilePressed) {
        listener.onPress = [handler](SceneObject* object, bool isDown) {
          if (isDown) handler(object);
        };
      } else {
        listener.onClick = handler;
      }
      // What follows the press depends on the handler, so only the start is compared. The drag
      // afterwards has no expected result: it must merely get through, whether or not the button
      // still exists.
      EXPECT_TRUE(Tap({0, 0}).starts_with("Button+"));
      Drag({0, 0}, {0, 80});
      engine::DestroyNow(window);
    }
  }
}

TEST_F(TouchTest, OnlyTheMouseHovers) {
  auto* a = MakeTouched("A", {0, 0}, {100, 100});
  // Writes without Note, so the expected string starts with a space and has no names. The second
  // position is still on A and must add nothing.
  Listener::Get(a->Owner()).onHover = [](SceneObject*, bool isOver) { events += isOver ? " over" : " left"; };
  game.Hover(PixelAt({0, 0}));
  game.Hover(PixelAt({10, 0}));
  game.Hover(PixelAt({200, 0}));
  EXPECT_EQ(events, " over left");
  EXPECT_EQ(LastEventPosition(), PixelAt({200, 0}));
  EXPECT_EQ(Tap({0, 0}), "A+ A- A!") << "a finger must not hover";
}

TEST_F(TouchTest, HandlersCanReadTheTouchAndRestoreAnEarlierOne) {
  auto* a = MakeTouched("A", {0, 0}, {100, 100});
  std::shared_ptr<Touch> kept;
  // Runs for the press and for the release, so the touch must still know its object and position
  // while it is being lifted.
  Listener::Get(a->Owner()).onPress = [&](SceneObject* object, bool isDown) {
    EXPECT_EQ(CurrentTouch()->pressed, object);
    EXPECT_EQ(CurrentTouch()->position, PixelAt({20, 0}));
    EXPECT_EQ(CurrentCamera(), root->camera.Get());
    if (isDown) kept = CurrentTouch();
  };
  Tap({20, 0});
  // Hits nothing, which leaves a current touch without a pressed object. The kept one must not be
  // changed by that.
  Tap({200, 0});
  EXPECT_EQ(CurrentTouch()->pressed, nullptr);
  SetCurrentTouch(kept);
  EXPECT_EQ(CurrentTouch()->pressed, &a->Owner());
  EXPECT_EQ(LastEventPosition(), PixelAt({20, 0}));
}

}  // namespace
}  // namespace toolkit
