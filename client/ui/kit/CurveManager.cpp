/*
 * Keeps shared tuning values for animations and effects in one component and creates it on first
 * use. describe ties the fields to names, and Instance finds the component or makes it, from a
 * template if possible and otherwise on an empty object. Either way OnCreate is what records the
 * component as the shared one, keeps it across scenes and passes the scroll damping on to the
 * scroll views.
 */
#include "client/ui/kit/CurveManager.h"

#include "engine/assets/Resources.h"
#include "toolkit/scroll/ScrollView.h"

// Ties each field to a text name. The compiler checks the member pointer but not the string, so a
// renamed member still compiles with its old name here. Changing a string cuts the link to any
// data stored under the old one. A new field that should be reachable by name needs its own line.
void CurveManager::describe(auto& type) {
  type.field("ZoomInToTarget", &CurveManager::ZoomInToTarget);
  type.field("ZoomOutFromTarget", &CurveManager::ZoomOutFromTarget);
  type.field("ZoomInPopToTarget", &CurveManager::ZoomInPopToTarget);
  type.field("ZoomOutPopToTarget", &CurveManager::ZoomOutPopToTarget);
  type.field("ZoomInCrossfadeCurve", &CurveManager::ZoomInCrossfadeCurve);
  type.field("ZoomOutCrossfadeCurve", &CurveManager::ZoomOutCrossfadeCurve);
  type.field("AutoPanMotionCurve", &CurveManager::AutoPanMotionCurve);
  type.field("AutoPanZoomCurve", &CurveManager::AutoPanZoomCurve);
  type.field("SacredSiteZoomCurve", &CurveManager::SacredSiteZoomCurve);
  type.field("SacredSiteMoveCurve", &CurveManager::SacredSiteMoveCurve);
  // Durations are registered apart from the curves above. Nothing here links a curve to its
  // duration, so a change to one leaves the other as it was.
  type.field("ZoomInDuration", &CurveManager::ZoomInDuration);
  type.field("ZoomOutDuration", &CurveManager::ZoomOutDuration);
  type.field("ZoomInPopDuration", &CurveManager::ZoomInPopDuration);
  type.field("ZoomOutPopDuration", &CurveManager::ZoomOutPopDuration);
  type.field("ZoomInCrossfadeDuration", &CurveManager::ZoomInCrossfadeDuration);
  type.field("ZoomOutCrossfadeDuration", &CurveManager::ZoomOutCrossfadeDuration);
  type.field("ZoomInCrossfadeCamMotionDuration", &CurveManager::ZoomInCrossfadeCamMotionDuration);
  type.field("ZoomOutCrossfadeCamMotionDuration", &CurveManager::ZoomOutCrossfadeCamMotionDuration);
  type.field("GoThereDelay", &CurveManager::GoThereDelay);
  type.field("CraftZoomSouth", &CurveManager::CraftZoomSouth);
  type.field("CraftZoomLookAt", &CurveManager::CraftZoomLookAt);
  type.field("CraftZoomMount", &CurveManager::CraftZoomMount);
  type.field("DefaultBuildingZoomLookAt", &CurveManager::DefaultBuildingZoomLookAt);
  type.field("DefaultBuildingZoomMount", &CurveManager::DefaultBuildingZoomMount);
  type.field("BgColor", &CurveManager::BgColor);
  // These are independent entries, and no code here relates them to each other or limits their
  // range.
  type.field("FadePercent", &CurveManager::FadePercent);
  type.field("FadeOutPercent", &CurveManager::FadeOutPercent);
  type.field("FadeHoldPercent", &CurveManager::FadeHoldPercent);
  type.field("FadeInPercent", &CurveManager::FadeInPercent);
  type.field("QuickFadeDuration", &CurveManager::QuickFadeDuration);
  type.field("UpAndDownCurve", &CurveManager::UpAndDownCurve);
  type.field("BounceSelect", &CurveManager::BounceSelect);
  type.field("OutBack", &CurveManager::OutBack);
  type.field("CardIntroCurve", &CurveManager::CardIntroCurve);
  type.field("CardIntroAlphaCurve", &CurveManager::CardIntroAlphaCurve);
  type.field("BuildingIntroCurve", &CurveManager::BuildingIntroCurve);
  type.field("BuildingOutroCurve", &CurveManager::BuildingOutroCurve);
  type.field("EnergyTotalScaleCurve", &CurveManager::EnergyTotalScaleCurve);
  type.field("AspirationalUnlockIntroCurve", &CurveManager::AspirationalUnlockIntroCurve);
  type.field("CardIntroDuration", &CurveManager::CardIntroDuration);
  type.field("CardOutroDuration", &CurveManager::CardOutroDuration);
  type.field("CardIntroDelayStart", &CurveManager::CardIntroDelayStart);
  type.field("CardIntroDelay", &CurveManager::CardIntroDelay);
  type.field("CardOutroDelay", &CurveManager::CardOutroDelay);
  type.field("CardBuildingScaleDelay", &CurveManager::CardBuildingScaleDelay);
  type.field("CardIntroOffset", &CurveManager::CardIntroOffset);
  type.field("CardOutroOffset", &CurveManager::CardOutroOffset);
  type.field("Phase1", &CurveManager::Phase1);
  type.field("Phase2", &CurveManager::Phase2);
  type.field("Phase3", &CurveManager::Phase3);
  type.field("BuildingPlacementEdgePanSpeed", &CurveManager::BuildingPlacementEdgePanSpeed);
  type.field("BuildingPlacementEdgeFactorPerSec", &CurveManager::BuildingPlacementEdgeFactorPerSec);
  // The prefix belongs to the registered name as well as to the member, so it has to stay the same
  // in both when entries are moved or regrouped.
  type.field("dr_sitDelay", &CurveManager::dr_sitDelay);
  // The minimum and maximum are two separate fields, and their order is not checked here. Keep the
  // minimum at or below the maximum when tuning them; the same goes for the other such pairs in
  // this list.
  type.field("dr_freeFallDurationMin", &CurveManager::dr_freeFallDurationMin);
  type.field("dr_freeFallDurationMax", &CurveManager::dr_freeFallDurationMax);
  type.field("dr_freeFallDampen", &CurveManager::dr_freeFallDampen);
  type.field("dr_baseSpeed", &CurveManager::dr_baseSpeed);
  type.field("dr_speedByFreefall", &CurveManager::dr_speedByFreefall);
  type.field("dr_speedByFreefallVariance", &CurveManager::dr_speedByFreefallVariance);
  type.field("dr_minHoming", &CurveManager::dr_minHoming);
  type.field("dr_maxHoming", &CurveManager::dr_maxHoming);
  type.field("dr_dooberGravity", &CurveManager::dr_dooberGravity);
  type.field("dr_anglePerItem", &CurveManager::dr_anglePerItem);
  type.field("dr_angleRange", &CurveManager::dr_angleRange);
  type.field("dr_velocityFadeRate", &CurveManager::dr_velocityFadeRate);
  type.field("dr_explosionDurationFudge", &CurveManager::dr_explosionDurationFudge);
  type.field("dr_movementDurationFudge", &CurveManager::dr_movementDurationFudge);
  type.field("dr_scaleSmall", &CurveManager::dr_scaleSmall);
  type.field("dr_scaleMedium", &CurveManager::dr_scaleMedium);
  type.field("dr_scaleLarge", &CurveManager::dr_scaleLarge);
  type.field("dr_scaleVariance", &CurveManager::dr_scaleVariance);
  // This name is spelled with underscores throughout, unlike its neighbours. The string repeats
  // the member letter by letter, so take the spelling from here when looking the field up by name.
  type.field("dr_collection_vfx_scale_range", &CurveManager::dr_collection_vfx_scale_range);
  type.field("cr_introDelay", &CurveManager::cr_introDelay);
  type.field("cr_stateStartScale", &CurveManager::cr_stateStartScale);
  type.field("cr_stateIntroDuration", &CurveManager::cr_stateIntroDuration);
  type.field("cr_centerPanelFadeDelay", &CurveManager::cr_centerPanelFadeDelay);
  type.field("cr_centerPanelFadeDuration", &CurveManager::cr_centerPanelFadeDuration);
  type.field("cr_introCurve", &CurveManager::cr_introCurve);
  type.field("cr_outroCurve", &CurveManager::cr_outroCurve);
  type.field("cr_costItemFlyDuration", &CurveManager::cr_costItemFlyDuration);
  type.field("cr_costMotionScale", &CurveManager::cr_costMotionScale);
  type.field("cr_costMotionYOffset", &CurveManager::cr_costMotionYOffset);
  type.field("cr_costMotionAlpha", &CurveManager::cr_costMotionAlpha);
  type.field("cr_costMotionPosition", &CurveManager::cr_costMotionPosition);
  type.field("cr_costMotionScaleMin", &CurveManager::cr_costMotionScaleMin);
  type.field("cr_costMotionScaleMax", &CurveManager::cr_costMotionScaleMax);
  type.field("cr_costMotionYOffsetMax", &CurveManager::cr_costMotionYOffsetMax);
  type.field("cr_costMotionPositionVariance", &CurveManager::cr_costMotionPositionVariance);
  type.field("cr_burstDelay", &CurveManager::cr_burstDelay);
  type.field("cr_burstDelayVariance", &CurveManager::cr_burstDelayVariance);
  type.field("cr_costItemsPerDoober", &CurveManager::cr_costItemsPerDoober);
  type.field("cr_costItemsMax", &CurveManager::cr_costItemsMax);
  type.field("cr_selectionDuration", &CurveManager::cr_selectionDuration);
  type.field("cr_selected_scale", &CurveManager::cr_selected_scale);
  type.field("cr_unselected_scale", &CurveManager::cr_unselected_scale);
  type.field("cr_selectionMotionCurve", &CurveManager::cr_selectionMotionCurve);
  type.field("cr_pulseCurve", &CurveManager::cr_pulseCurve);
  type.field("cr_pulse_duration", &CurveManager::cr_pulse_duration);
  type.field("cr_pulse_delay", &CurveManager::cr_pulse_delay);
  type.field("cr_pulse_scale", &CurveManager::cr_pulse_scale);
  type.field("cr_craftingJiggle", &CurveManager::cr_craftingJiggle);
  type.field("cr_iconOffsetSelected", &CurveManager::cr_iconOffsetSelected);
  type.field("cr_iconOffsetUnselected", &CurveManager::cr_iconOffsetUnselected);
  type.field("cr_MinSpinDuration", &CurveManager::cr_MinSpinDuration);
  type.field("cr_SpinDurationPerIndex", &CurveManager::cr_SpinDurationPerIndex);
  type.field("cr_SpinDurationVariance", &CurveManager::cr_SpinDurationVariance);
  type.field("cr_MinAlphaDuration", &CurveManager::cr_MinAlphaDuration);
  type.field("cr_AlphaDurationPerIndex", &CurveManager::cr_AlphaDurationPerIndex);
  type.field("cr_AlphaDurationVariance", &CurveManager::cr_AlphaDurationVariance);
  type.field("cr_SpinGroupRotationVariance", &CurveManager::cr_SpinGroupRotationVariance);
  type.field("cr_SpinGroupScaleVariance", &CurveManager::cr_SpinGroupScaleVariance);
  type.field("cr_SpinGroupScaleBase", &CurveManager::cr_SpinGroupScaleBase);
  type.field("TestIterations", &CurveManager::TestIterations);
  type.field("BlurAntiAliasing", &CurveManager::BlurAntiAliasing);
  type.field("BlurResolution", &CurveManager::BlurResolution);
  type.field("BlurIterations", &CurveManager::BlurIterations);
  type.field("BlurResolutionFactor", &CurveManager::BlurResolutionFactor);
  type.field("BlurHijackBuildButton", &CurveManager::BlurHijackBuildButton);
  type.field("BlurUseCameraRender", &CurveManager::BlurUseCameraRender);
  type.field("CommanderLevelUp", &CurveManager::CommanderLevelUp);
  type.field("CombatOutro", &CurveManager::CombatOutro);
  type.field("CombatCampaignOutro", &CurveManager::CombatCampaignOutro);
  type.field("CombatDooberMotion", &CurveManager::CombatDooberMotion);
  // The one field that this class also uses itself: OnCreate copies it to the scroll views.
  // Changing the field later has no effect on them until the value is copied again.
  type.field("globalScrollViewDampenStrength", &CurveManager::globalScrollViewDampenStrength);
}

// The auto parameter makes describe a template, and its body is in this file, so the registration
// belongs here too, where that body is visible.
REGISTER_CLASS(CurveManager, engine::Component);

// Set by OnCreate and not by Instance, so a manager that was created in another way is found as
// well. If several are created, the latest one replaces the others here.
static engine::Ref<CurveManager> curveManager;

// Tries three sources in turn: the component already recorded, the template, and a new object with
// the fields' default values. It returns a reference, so callers have no null to check for. The
// first call may load and create objects, which makes it more costly than later ones.
CurveManager& CurveManager::Instance() {
  if (curveManager) return *curveManager;
  // The result of Instantiate is not needed, because OnCreate records the component while the copy
  // is being made. A template that cannot be loaded is skipped.
  if (const auto* prefab = engine::resources::LoadTemplate("Prefabs/Shared/CurveManager")) prefab->Instantiate();
  // Tests the reference again instead of using an else, which covers a missing template as well as
  // one that does not contain this component.
  if (!curveManager) engine::SceneObject::Create("CurveManager")->Add<CurveManager>();
  // Depends on OnCreate having run before Instantiate or Add returned; if it were delayed, the
  // reference would still be null here.
  return *curveManager;
}

void CurveManager::OnCreate() {
  curveManager = this;
  // Without this, the manager would go away with the scene in which it was first needed, together
  // with its values.
  Owner().KeepAcrossScenes();
  // The damping is a static member shared by the scroll views, so one assignment is enough for
  // them all.
  toolkit::ScrollView::globalDampenStrength = globalScrollViewDampenStrength;
}
