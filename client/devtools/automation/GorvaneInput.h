#pragma once

#include <string>

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace Vardel::Gorvane {

// The input of the current frame, for tools that only need buttons and positions. engine::input has the rest.
class IGorvaneInput {
 public:
  virtual ~IGorvaneInput() = default;
  virtual bool GetMouseButton(int button) const = 0;  // 0 left, 1 right, 2 middle
  virtual bool GetMouseButtonUp(int button) const = 0;
  virtual bool GetMouseButtonDown(int button) const = 0;
  virtual engine::Vector2 mousePosition() const = 0;
  virtual int touchCount() const = 0;
  virtual engine::Vector2 GetTouchPosition(int index) const = 0;  // throws if there is no such touch
};

// The engine's input, from the player or from a script.
class GorvaneInputUnautomated : public IGorvaneInput {
 public:
  bool GetMouseButton(int button) const override;
  bool GetMouseButtonUp(int button) const override;
  bool GetMouseButtonDown(int button) const override;
  engine::Vector2 mousePosition() const override;
  int touchCount() const override;
  engine::Vector2 GetTouchPosition(int index) const override;
};

struct GorvaneInput {
  static inline const GorvaneInputUnautomated UnautomatedInput;

  static bool GetMouseButton(int button) { return UnautomatedInput.GetMouseButton(button); }
  static bool GetMouseButtonUp(int button) { return UnautomatedInput.GetMouseButtonUp(button); }
  static bool GetMouseButtonDown(int button) { return UnautomatedInput.GetMouseButtonDown(button); }
  static engine::Vector2 mousePosition() { return UnautomatedInput.mousePosition(); }
  static int touchCount() { return UnautomatedInput.touchCount(); }
  static engine::Vector2 GetTouchPosition(int index) { return UnautomatedInput.GetTouchPosition(index); }
};

// Templates can have this component. It does nothing, because the recorder uses the engine's input.
struct GorvaneRecorderInputModule : engine::Component {
  std::string m_HorizontalAxis = "Horizontal", m_VerticalAxis = "Vertical";
  std::string m_SubmitButton = "Submit", m_CancelButton = "Cancel";
  float m_InputActionsPerSecond = 10, m_RepeatDelay = 0.5f;
  bool m_ForceModuleActive = false;

  static void describe(auto& type) {
    using Module = GorvaneRecorderInputModule;
    Fields<&Module::m_HorizontalAxis, &Module::m_VerticalAxis, &Module::m_SubmitButton, &Module::m_CancelButton,
           &Module::m_InputActionsPerSecond, &Module::m_RepeatDelay, &Module::m_ForceModuleActive>(type);
  }
};
// Templates can have this component. It does nothing, because the test runner uses the engine's input.
struct GorvaneRunnerInputModule : engine::Component {};

}  // namespace Vardel::Gorvane
