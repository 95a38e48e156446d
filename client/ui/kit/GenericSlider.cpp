/*
 * Turns touches on a rail into a number between two limits. Initialize sets the number and places
 * the handle without calling OnChange. After that, OnPress and OnDrag work out a position, and
 * MoveHandleTo derives the number and the fill from it and calls OnChange.
 */
#include "client/ui/kit/GenericSlider.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Touch.h"

REGISTER_CLASS(GenericSlider, engine::Component);

void GenericSlider::OnCreate() {
  using Hux::Util::FindComponentUnder;
  m_label = FindComponentUnder<toolkit::Label>(&Owner(), "Label");
  m_value = FindComponentUnder<toolkit::Label>(&Owner(), "Value");
  m_handle = FindComponentUnder<toolkit::Sprite>(&Owner(), "Handle");
  m_fill = FindComponentUnder<toolkit::Sprite>(&Owner(), "Fill");
}

void GenericSlider::Initialize(std::string_view label, float value, float minValue, float maxValue) {
  m_label->SetText(label);
  m_val = value;
  m_minValue = minValue;
  m_maxValue = maxValue;
  // Equal limits would divide by zero, so the handle then goes to the left end. A value of 30
  // between 10 and 50 gives 0.5, which puts the handle at x = 170.
  const float fraction = maxValue == minValue ? 0 : engine::Clamp01((value - minValue) / (maxValue - minValue));
  m_handle->Owner().SetLocalPosition({glm::mix(MIN_X, MAX_X, fraction), 0, 0});
  m_fill->SetFillAmount(fraction);
  ShowValue();
}

void GenericSlider::SetLabelFormat(const std::string& format) {
  m_stringFormat = format;
  ShowValue();
}

void GenericSlider::ShowValue() {
  m_value->SetText(Hux::Localizer::GetCultureInfo().FormatNumber(m_val, m_stringFormat));
}

float GenericSlider::TouchedX() const { return toolkit::CurrentTouch()->PositionIn(Owner()).x; }

void GenericSlider::OnPress(bool isDown) {
  const float x = TouchedX();
  if (isDown) {
    // Remembers where the finger grabbed the handle, so that it doesn't jump on the first drag.
    // With the handle at 170 and a press at 190 the offset is 20, and a drag to 220 moves the
    // handle to 200.
    m_xOffset = x - m_handle->Owner().LocalPosition().x;
    m_handlePressed = std::abs(m_xOffset) < HANDLE_THRESH;
  } else if (!std::exchange(m_handlePressed, false)) {
    // Reached only on a release without a grabbed handle, which counts as a tap on the rail.
    // Releasing a grabbed handle just ends the drag.
    MoveHandleTo(x);
  }
}

void GenericSlider::OnDrag() {
  if (m_handlePressed) MoveHandleTo(TouchedX() - m_xOffset);
}

void GenericSlider::MoveHandleTo(float x) {
  // A finger beyond an end of the rail gives exactly the limit on that side.
  x = std::clamp(x, MIN_X, MAX_X);
  m_handle->Owner().SetLocalPosition({x, 0, 0});
  const float fraction = (x - MIN_X) / (MAX_X - MIN_X);
  m_val = glm::mix(m_minValue, m_maxValue, fraction);
  m_fill->SetFillAmount(fraction);
  ShowValue();
  engine::NotifyAll("GenericSlider.OnChange", OnChange, m_val);
}
