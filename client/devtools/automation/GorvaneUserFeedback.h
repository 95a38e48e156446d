#pragma once

#include <string>

#include "client/devtools/automation/GorvaneTest.h"
#include "engine/gui/DevTool.h"

namespace Vardel::Gorvane {

// Shows the result of a test that was played on this device. The object at which the test failed pulses red until ten
// seconds after the message is closed.
class GorvaneUserFeedback : public engine::DevTool {
 public:
  // Receives the message, in which "<i>" and "</i>" mark italics, and whether it is an error. Listeners replace the
  // built-in panel.
  static inline Hux::Action<const std::string&, bool> OnFeedbackShown;

  void ShowFeedback(const std::string& message, bool isError);
  void Dismiss() { SetVisible(false); }
  bool IsVisible() const { return _isVisible; }
  void SetVisible(bool isVisible);
  engine::Routine HighlightTestFailureObject(engine::Ref<engine::SceneObject> object);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnFailure(GorvaneTest& test, GorvaneCommand& command, int index);
  void OnSuccess(GorvaneTest& test);
  void Draw() override;

  std::string _message;
  bool _isError = false, _isVisible = false;
  float _endHighlightTime = 0;  // negative while the message is open
};

}  // namespace Vardel::Gorvane
