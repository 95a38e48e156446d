/*
 * Declares a developers' tool that listens to input from its creation to its destruction and keeps
 * the latest events as text. OnCreate starts the listening through Initialize, OnDestroy ends it,
 * and Draw shows the lines that DebugLog has collected.
 */
#pragma once

#include <cstddef>
#include <deque>
#include <string>

#include "client/world/input/InputListening.h"
#include "engine/gui/DevTool.h"

// Reports all touch and mouse wheel events of the scene, in the log and in a panel.
class TestInputHandler : public engine::DevTool, public InputListening {
 public:
  engine::Ref<::InputManager> InputManager;  // null: the game's own

  void Initialize();
  void DebugLog(const std::string& text);
  // This is the live list, not a copy: it changes with the next event and ends with this object.
  const std::deque<std::string>& Lines() const { return m_debugLogLines; }  // the oldest first

  static void describe(auto& type) { Fields<&TestInputHandler::InputManager>(type); }

 protected:
  void OnCreate() override { Initialize(); }
  void OnDestroy() override { StopListening(); }

 private:
  static constexpr std::size_t MAX_LINES = 60;
  using Vector2 = engine::Vector2;

  void Draw() override;
  void OnTap(Vector2 pos);
  void OnPress(Vector2 pos);
  void OnRelease(Vector2 pos);
  void OnDragStart(Vector2 start, Vector2 current);
  void OnDrag(Vector2 previous, Vector2 current);
  void OnDragEnd(Vector2 previous, Vector2 end);
  void OnTwoPress(Vector2 p1, Vector2 p2);
  void OnTwoRelease(Vector2 p1, Vector2 p2);
  void OnTwoTap(Vector2 p1, Vector2 p2);
  void OnTwoDragStart(Vector2 start1, Vector2 current1, Vector2 start2, Vector2 current2);
  void OnTwoDrag(Vector2 previous1, Vector2 current1, Vector2 previous2, Vector2 current2);
  void OnTwoDragEnd(Vector2 previous1, Vector2 end1, Vector2 previous2, Vector2 end2);
  void OnMouseWheel(float delta, Vector2 pos);

  // A deque, because lines enter at the back and leave at the front once there are more than
  // MAX_LINES.
  std::deque<std::string> m_debugLogLines;
};
