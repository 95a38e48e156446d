/*
 * Turns the input events it listens to into lines of text, which go to the engine's log and to a
 * panel. Initialize picks the input manager and ties each event to a handler; the handlers only
 * format their values and pass the text to DebugLog. DebugLog keeps the latest lines in
 * m_debugLogLines, from which Draw fills the panel.
 */
#include "client/devtools/debug/TestInputHandler.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include "client/devtools/OpenOrClose.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"

using engine::DevGui;

REGISTER_CLASS(TestInputHandler, engine::Component);

static const engine::DevMenu gestures("Show/Gestures", OpenOrClose<TestInputHandler>);

// Rounds to one decimal, so that (12.34, 5) becomes "(12.3, 5.0)".
static std::string TextOf(engine::Vector2 position) { return fmt::format("({:.1f}, {:.1f})", position.x, position.y); }

void TestInputHandler::Initialize() {
  // A manager that is already set in the field is kept. The leading :: names the class, which the
  // field of the same name hides here.
  if (!InputManager) InputManager = ::InputManager::Instance();
  UseInputManager(InputManager.Get());
  using Input = InputEventDispatcher;
  using Self = TestInputHandler;
  // A further event takes a line here and a handler whose parameters fit it. OnDestroy ends the
  // listening.
  Listen(&Input::OnTap, &Self::OnTap);
  Listen(&Input::OnDragStart, &Self::OnDragStart);
  Listen(&Input::OnDrag, &Self::OnDrag);
  Listen(&Input::OnDragEnd, &Self::OnDragEnd);
  Listen(&Input::OnPress, &Self::OnPress);
  Listen(&Input::OnRelease, &Self::OnRelease);
  Listen(&Input::OnTwoDragStart, &Self::OnTwoDragStart);
  Listen(&Input::OnTwoDrag, &Self::OnTwoDrag);
  Listen(&Input::OnTwoDragEnd, &Self::OnTwoDragEnd);
  Listen(&Input::OnTwoPress, &Self::OnTwoPress);
  Listen(&Input::OnTwoRelease, &Self::OnTwoRelease);
  Listen(&Input::OnTwoTap, &Self::OnTwoTap);
  Listen(&Input::OnMouseWheel, &Self::OnMouseWheel);
}

// ---- Log

void TestInputHandler::DebugLog(const std::string& text) {
  engine::log::Info("{}", text);
  m_debugLogLines.push_back(text);
  // Each call adds one line, so removing one is enough: the 61st line pushes out the first, and 60
  // remain.
  if (m_debugLogLines.size() > MAX_LINES) m_debugLogLines.pop_front();
}

void TestInputHandler::Draw() {
  const DevGui::Panel panel("Gestures", {16, 460});
  ImGui::BeginChild("Lines", {620, 260});
  for (const std::string& line : m_debugLogLines) DevGui::Text(line);
  // Coming right after the last line, this aligns that line with the bottom of the view, so the
  // newest event stays visible. It must run before EndChild, or it would scroll the outer panel
  // instead.
  ImGui::SetScrollHereY(1);
  ImGui::EndChild();
}

void TestInputHandler::OnTap(Vector2 pos) { DebugLog("InputEventDispatcher_OnTap, pos: " + TextOf(pos)); }
void TestInputHandler::OnPress(Vector2 pos) { DebugLog("InputEventDispatcher_OnPress, pos: " + TextOf(pos)); }
void TestInputHandler::OnRelease(Vector2 pos) { DebugLog("InputEventDispatcher_OnRelease, pos: " + TextOf(pos)); }
void TestInputHandler::OnDragStart(Vector2 start, Vector2 current) {
  DebugLog("InputEventDispatcher_OnDragStart, startPos: " + TextOf(start) + ", curPos: " + TextOf(current));
}
// Gets the previous position, not the start of the drag, so each line in the log shows one step of
// the movement.
void TestInputHandler::OnDrag(Vector2 previous, Vector2 current) {
  DebugLog("InputEventDispatcher_OnDrag, prevPos: " + TextOf(previous) + ", curPos: " + TextOf(current));
}
void TestInputHandler::OnDragEnd(Vector2 previous, Vector2 end) {
  DebugLog("InputEventDispatcher_OnDragEnd, prevPos: " + TextOf(previous) + ", endPos: " + TextOf(end));
}
void TestInputHandler::OnTwoPress(Vector2 p1, Vector2 p2) {
  DebugLog("InputEventDispatcher_OnTwoPress, p1: " + TextOf(p1) + ", p2: " + TextOf(p2));
}
void TestInputHandler::OnTwoRelease(Vector2 p1, Vector2 p2) {
  DebugLog("InputEventDispatcher_OnTwoRelease, p1: " + TextOf(p1) + ", p2: " + TextOf(p2));
}
void TestInputHandler::OnTwoTap(Vector2 p1, Vector2 p2) {
  DebugLog("InputEventDispatcher_OnTwoTap, p1: " + TextOf(p1) + ", p2: " + TextOf(p2));
}
// The parameters are grouped by finger: both positions of the first, then both of the second. All
// four have the same type, so a swapped pair would still compile and show only as wrong text.
void TestInputHandler::OnTwoDragStart(Vector2 start1, Vector2 current1, Vector2 start2, Vector2 current2) {
  DebugLog("InputEventDispatcher_OnTwoDragStart, startP1: " + TextOf(start1) + ", curP1: " + TextOf(current1) +
           ", startP2: " + TextOf(start2) + ", curP2: " + TextOf(current2));
}
void TestInputHandler::OnTwoDrag(Vector2 previous1, Vector2 current1, Vector2 previous2, Vector2 current2) {
  DebugLog("InputEventDispatcher_OnTwoDrag, prevP1: " + TextOf(previous1) + ", curP1: " + TextOf(current1) +
           ", prevP2: " + TextOf(previous2) + ", curP2: " + TextOf(current2));
}
void TestInputHandler::OnTwoDragEnd(Vector2 previous1, Vector2 end1, Vector2 previous2, Vector2 end2) {
  DebugLog("InputEventDispatcher_OnTwoDragEnd, prevP1: " + TextOf(previous1) + ", endP1: " + TextOf(end1) +
           ", prevP2: " + TextOf(previous2) + ", endP2: " + TextOf(end2));
}
// The delta is written unrounded, unlike the position.
void TestInputHandler::OnMouseWheel(float delta, Vector2 pos) {
  DebugLog(fmt::format("InputEventDispatcher_OnMouseWheel, delta: {}, pos: {}", delta, TextOf(pos)));
}
