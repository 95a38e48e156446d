/*
 * Moves a picture along a straight line in a routine that advances once per frame. Each new drag
 * stops the previous routine, so only one at a time moves the picture.
 */
#include "client/progression/tutorial/overlays/DragTeacherAnim.h"

#include "engine/core/Time.h"
#include "engine/scene/Routine.h"

REGISTER_CLASS(DragTeacherAnim, engine::Component);

void DragTeacherAnim::AnimateDrag(const std::string& texturePath, const engine::Vector3& fromSpot,
                                  const engine::Vector3& toSpot) {
  IconTexture->SetBaseTexturePath(texturePath);
  m_from = fromSpot;
  m_to = toSpot;
  StopAnimation();
  m_routine = StartRoutine(Animate());
}

void DragTeacherAnim::StopAnimation() {
  StopRoutine(m_routine);
  // A stopped routine never reaches its own last line, so the picture is hidden here too.
  IconContainer->SetActive(false);
}

engine::Routine DragTeacherAnim::Animate() {
  IconContainer->SetActive(true);
  float time = 0;
  for (int passes = 0; passes < RepeatCount; co_await engine::NextFrame()) {
    time += engine::time::FrameTime();
    // Without a positive duration, each pass takes a single frame, which shows the end position.
    const float progress = TravelDuration > 0 ? engine::Clamp01(time / TravelDuration) : 1;
    IconContainer->SetLocalPosition(glm::mix(m_from, m_to, MotionCurve.At(progress)));
    IconTexture->SetAlpha(AlphaCurve.At(progress));
    if (progress < 1) continue;
    ++passes;
    // Every pass starts at zero; time beyond the duration is dropped.
    time = 0;
  }
  IconContainer->SetActive(false);
}
