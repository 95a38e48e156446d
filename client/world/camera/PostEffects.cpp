/*
 * Advances the phase of each running shake and sums their swings around y, weighted by the share
 * of LifeTime that is left.
 */
#include "client/world/camera/PostEffects.h"

#include <cmath>

engine::Vector3 PostEffects::update(float frameTime) {
  engine::Vector3 rotation(0);
  std::erase_if(m_shakes, [&](Shake& shake) {
    shake.Timeout -= frameTime;
    // Leaves before the division below, so a shake with a LifeTime of 0 can't divide by zero.
    if (shake.Timeout <= 0) return true;
    shake.m_angles += shake.Axis * frameTime * shake.Frequency;
    rotation.y += engine::Clamp01(shake.Timeout / shake.LifeTime) * shake.Amplitude * std::sin(shake.m_angles.y);
    return false;
  });
  return rotation;
}
