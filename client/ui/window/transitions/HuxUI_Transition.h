#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"
#include "toolkit/motion/Tween.h"

namespace Hux {

// Animates one part of a window onto or off the screen. The component is added to the part for a single animation, and
// destroys itself at its end.
class HuxUI_Transition : public engine::Component {
 public:
  // clang-format off
  enum class TransitionTypes : std::uint8_t {
    None,
    SlideIn_FromLeft, SlideIn_FromTop, SlideIn_FromRight, SlideIn_FromBottom,
    SlideOut_ToLeft, SlideOut_ToTop, SlideOut_ToRight, SlideOut_ToBottom,
    BounceIn_FromLeft, BounceIn_FromTop, BounceIn_FromRight, BounceIn_FromBottom,
    Intro_AlphaFromZero, Outro_AlphaToZero,
  };
  // clang-format on

  struct TransitionPropertyInfo {
    TransitionTypes transitionType = TransitionTypes::None;
    float duration = 0.5f, delay = 0;  // in seconds

    static void describe(auto& type) {
      type.field("transitionType", &TransitionPropertyInfo::transitionType).main();
      Fields<&TransitionPropertyInfo::duration, &TransitionPropertyInfo::delay>(type);
    }
  };

  // Starts the animation. Calls back once at its end; immediately if there is no type or no duration.
  void Run(const TransitionPropertyInfo& info, const Action<>& callback);

 private:
  toolkit::Tween* Start(const TransitionPropertyInfo& info);  // null if there is nothing to move
  void Stop();

  Action<> callback_;
};

// Says how its part of a window appears when the window opens, and disappears when it closes.
struct HuxUI_TransitionInfo : engine::Component {
  HuxUI_Transition::TransitionPropertyInfo transition_intro, transition_outro;

  static void describe(auto& type) {
    Fields<&HuxUI_TransitionInfo::transition_intro, &HuxUI_TransitionInfo::transition_outro>(type);
  }
};

}  // namespace Hux
