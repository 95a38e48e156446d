/*
 * Moves or fades a scene object with a single toolkit tween and reports the end through the
 * callback given to Run. Run stores the callback, lets Start pick and begin the tween, and then
 * either ends at once or hooks Stop to the tween's end. Stop is the way out on both paths.
 */
#include "client/ui/window/transitions/HuxUI_Transition.h"

#include "engine/core/Screen.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

namespace Hux {

using toolkit::Tween;

REGISTER_CLASS(HuxUI_Transition, engine::Component);
REGISTER_CLASS(HuxUI_TransitionInfo, engine::Component);

namespace {

// How each slide of TransitionTypes moves, in the same order, beginning with SlideIn_FromLeft.
struct Slide {
  engine::Vector2 away;  // position off the screen, in widths and heights of the screen
  bool isIntro = true;
  Tween::Method method = Tween::Method::EaseOut;
};
constexpr Slide kSlides[] = {
    {{-1, 0}},        {{0, 1}},        {{1, 0}},        {{0, -1}},
    {{-1, 0}, false}, {{0, 1}, false}, {{1, 0}, false}, {{0, -1}, false},
    {{-1, 0}},        {{0, 1}},        {{1, 0}},        {{0, -1}, true, Tween::Method::BounceOut},
};

// The resting place is the local origin: x and y are overwritten and z is kept. On a screen 1000
// wide, an `away` of {-1, 0} becomes x = -1000.
Tween* BeginSlide(engine::SceneObject& object, const Slide& slide, float duration) {
  const float z = object.LocalPosition().z;
  const engine::Vector3 home(0, 0, z);
  const engine::Vector3 away(slide.away.x * engine::screen::Width(), slide.away.y * engine::screen::Height(), z);
  // Placed at once, so that a part with a delay waits at its starting point.
  object.SetLocalPosition(slide.isIntro ? away : home);
  Tween* tween = toolkit::PositionTween::Begin(object, duration, slide.isIntro ? home : away);
  tween->method = slide.method;
  return tween;
}

Tween* BeginFade(engine::SceneObject& object, bool isIntro, float duration) {
  auto* tween = toolkit::AlphaTween::Begin(object, duration, isIntro ? 1 : 0);
  if (isIntro && duration > 0) tween->SetValue(tween->from = 0);
  return tween;
}

}  // namespace

void HuxUI_Transition::Run(const TransitionPropertyInfo& info, const Action<>& callback) {
  callback_ = callback;
  Tween* tween = Start(info);
  // The duration is tested after Start, so a slide has already placed its object by then.
  if (!tween || info.duration <= 0) return Stop();
  tween->delay = info.delay;
  tween->onFinished += Action<>(this, &HuxUI_Transition::Stop);
}

Tween* HuxUI_Transition::Start(const TransitionPropertyInfo& info) {
  switch (info.transitionType) {
    case TransitionTypes::None: return nullptr;
    case TransitionTypes::Intro_AlphaFromZero: return BeginFade(Owner(), /*isIntro=*/true, info.duration);
    case TransitionTypes::Outro_AlphaToZero: return BeginFade(Owner(), /*isIntro=*/false, info.duration);
    default: break;
  }
  // SlideIn_FromLeft is 1 and gets row 0; BounceIn_FromBottom is 12 and gets row 11. An unknown
  // value such as 99 gives 98, fails the bound check and moves nothing.
  const std::size_t slide = static_cast<std::size_t>(info.transitionType) - 1;
  return slide < std::size(kSlides) ? BeginSlide(Owner(), kSlides[slide], info.duration) : nullptr;
}

void HuxUI_Transition::Stop() {
  engine::Destroy(this);
  callback_();
}

}  // namespace Hux
