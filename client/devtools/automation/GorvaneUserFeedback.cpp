/*
 * Tells the user how a test ended and marks the object at which it failed. The static events of
 * GorvaneTestRunner lead to ShowFeedback, which either hands the message to listeners or leaves it
 * open for Draw. After a failure, a routine also tints the object's widgets. SetVisible links the
 * two: it sets the time at which the highlight ends.
 */
#include "client/devtools/automation/GorvaneUserFeedback.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include <cmath>

#include "client/devtools/automation/GorvaneTestRunner.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/gui/DevGui.h"
#include "toolkit/core/Widget.h"

using engine::Color;
using engine::DevGui;
using toolkit::Widget;

namespace Vardel::Gorvane {
namespace {

const ImVec4 kErrorColor{1, 0.45f, 0.4f, 1}, kDefaultColor{1, 1, 1, 1};

// Tints widgets red, and restores their own colors when it is destroyed.
struct RedHighlight {
  std::vector<std::pair<engine::Ref<Widget>, Color>> originalColors;

  explicit RedHighlight(const engine::SceneObject& object) {
    std::vector<Widget*> widgets;
    // Includes inactive ones, because a window may have hidden the object by now.
    object.GetAllInChildren(widgets, engine::Inactive::Included);
    for (Widget* widget : widgets) originalColors.emplace_back(widget, widget->GetColor());
  }
  // A copy would restore the colors a second time, when it is destroyed.
  RedHighlight(const RedHighlight&) = delete;
  RedHighlight& operator=(const RedHighlight&) = delete;
  ~RedHighlight() { Mix(0); }

  void Mix(float fraction) const {
    for (const auto& [widget, color] : originalColors) {
      if (!widget) continue;
      Color mixed = engine::Lerp(color, {1, 0, 0}, fraction);
      // Only red, green and blue are mixed. Opacity keeps its current value, so a fade that runs
      // during the highlight is neither undone here nor when the colors are restored.
      mixed.a = widget->GetColor().a;
      widget->SetColor(mixed);
    }
  }
};

}  // namespace

void GorvaneUserFeedback::OnEnable() {
  DevTool::OnEnable();
  GorvaneTestRunner::OnTestFailure += {this, &GorvaneUserFeedback::OnFailure};
  GorvaneTestRunner::OnTestSuccess += {this, &GorvaneUserFeedback::OnSuccess};
}
void GorvaneUserFeedback::OnDisable() {
  DevTool::OnDisable();
  // The events are static and may outlive this tool, so each handler added in OnEnable has to be
  // removed here.
  GorvaneTestRunner::OnTestFailure -= {this, &GorvaneUserFeedback::OnFailure};
  GorvaneTestRunner::OnTestSuccess -= {this, &GorvaneUserFeedback::OnSuccess};
}

void GorvaneUserFeedback::OnFailure(GorvaneTest& test, GorvaneCommand& command, int index) {
  // Comes before the highlight starts, because the routine ends at once if the end time is still
  // one that has passed.
  ShowFeedback(fmt::format("Gorvane test \"{}\" failed at step #{} <i>{} {}</i>", test.name, index + 1,
                           command.CommandName(), command.TargetDisplayName()),
               /*isError=*/true);
  // It also has to come before the new highlight, which would otherwise record reddened colors as
  // the original ones.
  StopAllRoutines();  // ends the highlight of an earlier failure
  if (engine::SceneObject* object = command._targetHierarchyPath.Find())
    StartRoutine(HighlightTestFailureObject(object));
}

void GorvaneUserFeedback::OnSuccess(GorvaneTest& test) {
  ShowFeedback(fmt::format("Gorvane test \"{}\" completed successfully.", test.name), /*isError=*/false);
}

void GorvaneUserFeedback::ShowFeedback(const std::string& message, bool isError) {
  _message = message;
  _isError = isError;
  SetVisible(true);
  if (!OnFeedbackShown) return;
  OnFeedbackShown(message, isError);
  // Listeners show the message themselves, so the panel closes at once. Opening and closing it
  // still matters: it sets the end of the highlight to ten seconds from now.
  SetVisible(false);
}

void GorvaneUserFeedback::SetVisible(bool isVisible) {
  constexpr float kSecondsAfterwards = 10;
  // Closing a message that is already closed must not extend the highlight.
  if (!engine::SetIfChanged(_isVisible, isVisible)) return;
  _endHighlightTime = isVisible ? -1 : engine::time::Real() + kSecondsAfterwards;
}

engine::Routine GorvaneUserFeedback::HighlightTestFailureObject(engine::Ref<engine::SceneObject> object) {
  if (!object) co_return;
  // Lives as long as the routine's frame, so the original colors return when the loop ends or the
  // routine is destroyed.
  const RedHighlight widgets(*object);
  const auto isActive = [&] {
    return object && !widgets.originalColors.empty() &&
           (_endHighlightTime < 0 || _endHighlightTime > engine::time::Real());
  };
  for (float seconds = 0; isActive(); seconds += engine::time::UnscaledFrameTime()) {
    // The fraction is 0.25 after 0.25 seconds, 1 after 1, 0.5 after 1.5 and 0 again after 2. The
    // time is unscaled, so the pulse does not depend on the game's speed.
    widgets.Mix(1 - std::abs(1 - std::fmod(seconds, 2.0f)));  // one second to red, one second back
    co_await engine::NextFrame();
  }
}

void GorvaneUserFeedback::Draw() {
  constexpr float kWidth = 500;  // pixels
  if (!_isVisible) return;
  std::string text = _message;
  for (const std::string_view mark : {"<i>", "</i>"}) {  // the panel has no italics
    // Removes the first mark of each kind, which is enough for the single pair that OnFailure
    // writes.
    if (const std::size_t at = text.find(mark); at != std::string::npos) text.erase(at, mark.size());
  }
  const DevGui::Panel panel("Test", {400, 600});
  ImGui::PushStyleColor(ImGuiCol_Text, _isError ? kErrorColor : kDefaultColor);
  ImGui::PushTextWrapPos(kWidth);
  DevGui::Text(text);
  ImGui::PopTextWrapPos();
  ImGui::PopStyleColor();
  if (DevGui::Button("Close")) Dismiss();
}

}  // namespace Vardel::Gorvane
