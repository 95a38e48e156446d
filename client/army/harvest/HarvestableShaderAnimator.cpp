/*
 * Drives colors and numbers of mesh materials from member fields. Two tables tie each material
 * property to the fields with its start, end and harvested value; Show walks them and asks a
 * callable what to write. While harvestable, the callable blends start and end by the game time;
 * otherwise the harvested values are written once and the materials are then left alone.
 */
#include "client/army/harvest/HarvestableShaderAnimator.h"

#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Time.h"

REGISTER_CLASS(HarvestableShaderAnimator, engine::Component);

namespace {

using Animator = HarvestableShaderAnimator;

// Pointers to members let one table serve all animator instances; a new property needs a row here
// and three fields in the class.
template <class Value>
struct AnimatedProperty {
  engine::Property property;
  Value Animator::*start, Animator::*end, Animator::*harvested;
};

const AnimatedProperty<engine::Color> kAnimatedColors[] = {
    {"_Color", &Animator::ColorStart, &Animator::ColorEnd, &Animator::ColorHarvested},
    {"_SpecColor", &Animator::SpecColorStart, &Animator::SpecColorEnd, &Animator::SpecColorHarvested},
    {"_RefColor", &Animator::RefColorStart, &Animator::RefColorEnd, &Animator::RefColorHarvested},
    {"_RimColor", &Animator::RimColorStart, &Animator::RimColorEnd, &Animator::RimColorHarvested}};

const AnimatedProperty<float> kAnimatedNumbers[] = {
    {"_Shininess", &Animator::ShininessStart, &Animator::ShininessEnd, &Animator::ShininessHarvested},
    {"_RefPower", &Animator::RefPowerStart, &Animator::RefPowerEnd, &Animator::RefPowerHarvested},
    {"_RimMin", &Animator::RimMinStart, &Animator::RimMinEnd, &Animator::RimMinHarvested},
    {"_RimMax", &Animator::RimMaxStart, &Animator::RimMaxEnd, &Animator::RimMaxHarvested},
    {"_RimFallOff", &Animator::RimFallOffStart, &Animator::RimFallOffEnd, &Animator::RimFallOffHarvested},
    {"_RimBase", &Animator::RimBaseStart, &Animator::RimBaseEnd, &Animator::RimBaseHarvested}};

}  // namespace

// `valueOf` is called with rows of both tables, so it must handle colors and floats alike.
void HarvestableShaderAnimator::Show(const auto& valueOf) {
  for (const auto& mesh : Meshes) {
    if (!mesh) continue;
    for (const auto& material : mesh->OwnMaterials()) {
      for (const auto& animated : kAnimatedColors) material->SetColor(animated.property, valueOf(animated));
      for (const auto& animated : kAnimatedNumbers) material->SetFloat(animated.property, valueOf(animated));
    }
  }
}

void HarvestableShaderAnimator::OnUpdate() {
  if (Harvestable) {
    m_visualUnharvestable = false;
    // At 2.5 s with a cycle of 2 s, the part is 0.5 / 2 = 0.25. A duration of zero or less skips
    // the division and holds the pulse at the curve's value for 0.
    const float part = CycleDuration > 0 ? std::fmod(engine::time::Game(), CycleDuration) / CycleDuration : 0;
    const float progress = AnimCurve.At(part);
    Show([&](const auto& animated) { return engine::Lerp(this->*animated.start, this->*animated.end, progress); });
  } else if (!std::exchange(m_visualUnharvestable, true)) {
    // Reached only on the first update after the change, as the exchange has already set the flag.
    Show([&](const auto& animated) { return this->*animated.harvested; });
  }
}
