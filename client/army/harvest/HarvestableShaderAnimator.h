#pragma once

#include <vector>

#include "engine/anim/Curve.h"
#include "engine/render/Renderer.h"

// Makes a model glow to and fro while it can be harvested, and grey while it cannot. Each value of its materials has one
// at the start of a swing, one at the end, and one for when it was harvested.
class HarvestableShaderAnimator : public engine::Component {
 public:
  using Color = engine::Color;

  engine::Curve AnimCurve = engine::Curve::Linear(0, 0, 1, 1);
  float CycleDuration = 1;  // seconds
  bool Harvestable = true;
  std::vector<engine::Ref<engine::Renderer>> Meshes;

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

  static void describe(auto& type) {
    type.field("AnimCurve", &HarvestableShaderAnimator::AnimCurve);
    type.field("CycleDuration", &HarvestableShaderAnimator::CycleDuration);
    type.field("Harvestable", &HarvestableShaderAnimator::Harvestable);
    type.field("Meshes", &HarvestableShaderAnimator::Meshes);
    type.field("ColorStart", &HarvestableShaderAnimator::ColorStart);
    type.field("ColorEnd", &HarvestableShaderAnimator::ColorEnd);
    type.field("ColorHarvested", &HarvestableShaderAnimator::ColorHarvested);
    type.field("SpecColorStart", &HarvestableShaderAnimator::SpecColorStart);
    type.field("SpecColorEnd", &HarvestableShaderAnimator::SpecColorEnd);
    type.field("SpecColorHarvested", &HarvestableShaderAnimator::SpecColorHarvested);
    type.field("ShininessStart", &HarvestableShaderAnimator::ShininessStart);
    type.field("ShininessEnd", &HarvestableShaderAnimator::ShininessEnd);
    type.field("ShininessHarvested", &HarvestableShaderAnimator::ShininessHarvested);
    type.field("RefColorStart", &HarvestableShaderAnimator::RefColorStart);
    type.field("RefColorEnd", &HarvestableShaderAnimator::RefColorEnd);
    type.field("RefColorHarvested", &HarvestableShaderAnimator::RefColorHarvested);
    type.field("RefPowerStart", &HarvestableShaderAnimator::RefPowerStart);
    type.field("RefPowerEnd", &HarvestableShaderAnimator::RefPowerEnd);
    type.field("RefPowerHarvested", &HarvestableShaderAnimator::RefPowerHarvested);
    type.field("RimColorStart", &HarvestableShaderAnimator::RimColorStart);
    type.field("RimColorEnd", &HarvestableShaderAnimator::RimColorEnd);
    type.field("RimColorHarvested", &HarvestableShaderAnimator::RimColorHarvested);
    type.field("RimMinStart", &HarvestableShaderAnimator::RimMinStart);
    type.field("RimMinEnd", &HarvestableShaderAnimator::RimMinEnd);
    type.field("RimMinHarvested", &HarvestableShaderAnimator::RimMinHarvested);
    type.field("RimMaxStart", &HarvestableShaderAnimator::RimMaxStart);
    type.field("RimMaxEnd", &HarvestableShaderAnimator::RimMaxEnd);
    type.field("RimMaxHarvested", &HarvestableShaderAnimator::RimMaxHarvested);
    type.field("RimFallOffStart", &HarvestableShaderAnimator::RimFallOffStart);
    type.field("RimFallOffEnd", &HarvestableShaderAnimator::RimFallOffEnd);
    type.field("RimFallOffHarvested", &HarvestableShaderAnimator::RimFallOffHarvested);
    type.field("RimBaseStart", &HarvestableShaderAnimator::RimBaseStart);
    type.field("RimBaseEnd", &HarvestableShaderAnimator::RimBaseEnd);
    type.field("RimBaseHarvested", &HarvestableShaderAnimator::RimBaseHarvested);
  }

 protected:
  void OnUpdate() override;

 private:
  void Show(const auto& valueOf);

  bool m_visualUnharvestable = false;  // it is grey
};
