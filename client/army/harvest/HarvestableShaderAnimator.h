/*
 * Holds the settings and the run state of a model's pulse. OnUpdate polls Harvestable, so other
 * code just sets that field and the look follows on the next update. While it is true, the time
 * within the cycle goes through AnimCurve to blend each start value with its end value; once it
 * turns false, the harvested values are written a single time.
 */
#pragma once

#include <vector>

#include "engine/anim/Curve.h"
#include "engine/render/Renderer.h"

// Makes a model pulse while it can be harvested, and grays it out while it cannot. Each material property has a value
// for the start and the end of a pulse, and one for the harvested state.
class HarvestableShaderAnimator : public engine::Component {
 public:
  using Color = engine::Color;

  // Takes the part of the cycle, from 0 up to 1, and gives the blend between start and end. The
  // default rises evenly and jumps back when a cycle ends; a curve that returns to 0 avoids the
  // jump.
  engine::Curve AnimCurve = engine::Curve::Linear(0, 0, 1, 1);
  float CycleDuration = 1;  // seconds
  bool Harvestable = true;
  std::vector<engine::Ref<engine::Renderer>> Meshes;

  // Start and end are equal by default, here and below, so a property pulses only once one of them
  // is changed.
  Color ColorStart{1}, ColorEnd{1}, ColorHarvested{0.5f, 0.5f, 0.5f, 1};
  Color SpecColorStart{1}, SpecColorEnd{1}, SpecColorHarvested{0.5f, 0.5f, 0.5f, 1};
  float ShininessStart = 0.5f, ShininessEnd = 0.5f, ShininessHarvested = 0.5f;
  Color RefColorStart{1}, RefColorEnd{1}, RefColorHarvested{0.5f, 0.5f, 0.5f, 1};
  float RefPowerStart = 0.5f, RefPowerEnd = 0.5f, RefPowerHarvested = 0.5f;
  Color RimColorStart{1}, RimColorEnd{1}, RimColorHarvested{0.5f, 0.5f, 0.5f, 1};
  float RimMinStart = 0.5f, RimMinEnd = 0.5f, RimMinHarvested = 0.5f;
  float RimMaxStart = 0.5f, RimMaxEnd = 0.5f, RimMaxHarvested = 0.5f;
  float RimFallOffStart = 0.5f, RimFallOffEnd = 0.5f, RimFallOffHarvested = 0.5f;
  float RimBaseStart = 0.5f, RimBaseEnd = 0.5f, RimBaseHarvested = 0.5f;

  // Lists the fields that can be set from outside; m_visualUnharvestable is left out because
  // OnUpdate manages it.
  static void describe(auto& type) {
    Fields<&HarvestableShaderAnimator::AnimCurve, &HarvestableShaderAnimator::CycleDuration,
           &HarvestableShaderAnimator::Harvestable, &HarvestableShaderAnimator::Meshes,
           &HarvestableShaderAnimator::ColorStart, &HarvestableShaderAnimator::ColorEnd,
           &HarvestableShaderAnimator::ColorHarvested, &HarvestableShaderAnimator::SpecColorStart,
           &HarvestableShaderAnimator::SpecColorEnd, &HarvestableShaderAnimator::SpecColorHarvested,
           &HarvestableShaderAnimator::ShininessStart, &HarvestableShaderAnimator::ShininessEnd,
           &HarvestableShaderAnimator::ShininessHarvested, &HarvestableShaderAnimator::RefColorStart,
           &HarvestableShaderAnimator::RefColorEnd, &HarvestableShaderAnimator::RefColorHarvested,
           &HarvestableShaderAnimator::RefPowerStart, &HarvestableShaderAnimator::RefPowerEnd,
           &HarvestableShaderAnimator::RefPowerHarvested, &HarvestableShaderAnimator::RimColorStart,
           &HarvestableShaderAnimator::RimColorEnd, &HarvestableShaderAnimator::RimColorHarvested,
           &HarvestableShaderAnimator::RimMinStart, &HarvestableShaderAnimator::RimMinEnd,
           &HarvestableShaderAnimator::RimMinHarvested, &HarvestableShaderAnimator::RimMaxStart,
           &HarvestableShaderAnimator::RimMaxEnd, &HarvestableShaderAnimator::RimMaxHarvested,
           &HarvestableShaderAnimator::RimFallOffStart, &HarvestableShaderAnimator::RimFallOffEnd,
           &HarvestableShaderAnimator::RimFallOffHarvested, &HarvestableShaderAnimator::RimBaseStart,
           &HarvestableShaderAnimator::RimBaseEnd, &HarvestableShaderAnimator::RimBaseHarvested>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  // Defined in the .cpp file, so only code there can call this template.
  void Show(const auto& valueOf);

  // Cleared on each harvestable update, so the next switch to unharvestable writes the gray values
  // again. While it is set, changes to Meshes or to a harvested value are not shown.
  bool m_visualUnharvestable = false;  // already grayed out
};
