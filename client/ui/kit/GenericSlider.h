#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A slider that sets a number. The player drags its handle, or taps the rail.
class GenericSlider : public engine::Component {
 public:
  static constexpr float MIN_X = 20, MAX_X = 320;  // ends of the rail, in local coordinates
  static constexpr float HANDLE_THRESH = 50;       // maximum distance at which a press grabs the handle

  Hux::Action<float> OnChange;  // called when the player changes the number

  void Initialize(std::string_view label, float value, float minValue, float maxValue);
  void SetLabelFormat(const std::string& format);  // number format, as for engine::Format
  float GetValue() const { return m_val; }

  void OnPress(bool isDown);
  void OnDrag();

  void Remember(engine::InitialState& initialState) override {
    Component::Remember(initialState);
    initialState.Keep(OnChange, m_minValue, m_maxValue, m_val, m_handlePressed, m_stringFormat);
  }

  static void describe(auto& type) {
    type.method("OnPress", &GenericSlider::OnPress);
    type.method("OnDrag", &GenericSlider::OnDrag);
  }

 protected:
  void OnCreate() override;

 private:
  float TouchedX() const;
  void MoveHandleTo(float x);
  void ShowValue();

  engine::Ref<toolkit::Label> m_label, m_value;
  engine::Ref<toolkit::Sprite> m_handle, m_fill;
  float m_minValue = 0, m_maxValue = 1, m_val = 0;
  float m_xOffset = 0;  // distance from the handle to the finger
  bool m_handlePressed = false;
  std::string m_stringFormat = "##.##0";
};
