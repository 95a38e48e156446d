#pragma once

#include "engine/core/Time.h"

// Lets a button ignore taps for a moment after its meaning has changed, because the second tap of a double tap was
// meant for the old one:
//
//   m_pause.Begin();                 // when the meaning changes
//   if (m_pause.IsActive()) return;  // when the button is tapped
class TapPause {
 public:
  void Begin(float seconds = 0.5f) { end_ = engine::time::Real() + seconds; }
  bool IsActive() const { return engine::time::Real() < end_; }  // false until the first call of Begin

 private:
  float end_ = 0;  // in engine::time::Real()
};
