/*
 * Provides one shared set of motion settings and creates it on first use. Instance returns the
 * object that curveManager refers to; if there is none, it instantiates the template or, failing
 * that, adds the component to a new object. Either way the component stores itself in curveManager
 * through OnCreate, which also keeps it across scenes and passes the scroll strength on to the
 * scroll views.
 */
#include "client/fx/CurveManager.h"

#include "engine/assets/Resources.h"
#include "toolkit/scroll/ScrollView.h"

// Hands the settings to the type description as member pointers. A new setting in the header needs
// an entry here too; a field that isn't listed is unknown to the description and keeps its
// default. Since this is a template with its body in this file, code in another file that needed
// it would fail to link.
void CurveManager::describe(auto& type) {
  Fields<
      &CurveManager::ZoomInToTarget, &CurveManager::ZoomOutFromTarget, &CurveManager::ZoomInPopToTarget,
      &CurveManager::ZoomOutPopToTarget, &CurveManager::ZoomInCrossfadeCurve, &CurveManager::ZoomOutCrossfadeCurve,
      &CurveManager::AutoPanMotionCurve, &CurveManager::AutoPanZoomCurve, &CurveManager::SacredSiteZoomCurve,
      &CurveManager::SacredSiteMoveCurve, &CurveManager::ZoomInDuration, &CurveManager::ZoomOutDuration,
      &CurveManager::ZoomInPopDuration, &CurveManager::ZoomOutPopDuration, &CurveManager::ZoomInCrossfadeDuration,
      &CurveManager::ZoomOutCrossfadeDuration, &CurveManager::ZoomInCrossfadeCamMotionDuration,
      &CurveManager::ZoomOutCrossfadeCamMotionDuration, &CurveManager::GoThereDelay, &CurveManager::CraftZoomSouth,
      &CurveManager::CraftZoomLookAt, &CurveManager::CraftZoomMount, &CurveManager::DefaultBuildingZoomLookAt,
      &CurveManager::DefaultBuildingZoomMount, &CurveManager::BgColor, &CurveManager::FadePercent,
      &CurveManager::FadeOutPercent, &CurveManager::FadeHoldPercent, &CurveManager::FadeInPercent,
      &CurveManager::QuickFadeDuration, &CurveManager::UpAndDownCurve, &CurveManager::BounceSelect,
      &CurveManager::OutBack, &CurveManager::CardIntroCurve, &CurveManager::CardIntroAlphaCurve,
      &CurveManager::BuildingIntroCurve, &CurveManager::BuildingOutroCurve, &CurveManager::EnergyTotalScaleCurve,
      &CurveManager::AspirationalUnlockIntroCurve, &CurveManager::CardIntroDuration, &CurveManager::CardOutroDuration,
      &CurveManager::CardIntroDelayStart, &CurveManager::CardIntroDelay, &CurveManager::CardOutroDelay,
      &CurveManager::CardBuildingScaleDelay, &CurveManager::CardIntroOffset, &CurveManager::CardOutroOffset,
      &CurveManager::Phase1, &CurveManager::Phase2, &CurveManager::Phase3, &CurveManager::BuildingPlacementEdgePanSpeed,
      &CurveManager::BuildingPlacementEdgeFactorPerSec, &CurveManager::dr_sitDelay,
      &CurveManager::dr_freeFallDurationMin, &CurveManager::dr_freeFallDurationMax, &CurveManager::dr_freeFallDampen,
      &CurveManager::dr_baseSpeed, &CurveManager::dr_speedByFreefall, &CurveManager::dr_speedByFreefallVariance,
      &CurveManager::dr_minHoming, &CurveManager::dr_maxHoming, &CurveManager::dr_dooberGravity,
      &CurveManager::dr_anglePerItem, &CurveManager::dr_angleRange, &CurveManager::dr_velocityFadeRate,
      &CurveManager::dr_explosionDurationFudge, &CurveManager::dr_movementDurationFudge, &CurveManager::dr_scaleSmall,
      &CurveManager::dr_scaleMedium, &CurveManager::dr_scaleLarge, &CurveManager::dr_scaleVariance,
      &CurveManager::dr_collection_vfx_scale_range, &CurveManager::cr_introDelay, &CurveManager::cr_stateStartScale,
      &CurveManager::cr_stateIntroDuration, &CurveManager::cr_centerPanelFadeDelay,
      &CurveManager::cr_centerPanelFadeDuration, &CurveManager::cr_introCurve, &CurveManager::cr_outroCurve,
      &CurveManager::cr_costItemFlyDuration, &CurveManager::cr_costMotionScale, &CurveManager::cr_costMotionYOffset,
      &CurveManager::cr_costMotionAlpha, &CurveManager::cr_costMotionPosition, &CurveManager::cr_costMotionScaleMin,
      &CurveManager::cr_costMotionScaleMax, &CurveManager::cr_costMotionYOffsetMax,
      &CurveManager::cr_costMotionPositionVariance, &CurveManager::cr_burstDelay, &CurveManager::cr_burstDelayVariance,
      &CurveManager::cr_costItemsPerDoober, &CurveManager::cr_costItemsMax, &CurveManager::cr_selectionDuration,
      &CurveManager::cr_selected_scale, &CurveManager::cr_unselected_scale, &CurveManager::cr_selectionMotionCurve,
      &CurveManager::cr_pulseCurve, &CurveManager::cr_pulse_duration, &CurveManager::cr_pulse_delay,
      &CurveManager::cr_pulse_scale, &CurveManager::cr_craftingJiggle, &CurveManager::cr_iconOffsetSelected,
      &CurveManager::cr_iconOffsetUnselected, &CurveManager::cr_MinSpinDuration, &CurveManager::cr_SpinDurationPerIndex,
      &CurveManager::cr_SpinDurationVariance, &CurveManager::cr_MinAlphaDuration,
      &CurveManager::cr_AlphaDurationPerIndex, &CurveManager::cr_AlphaDurationVariance,
      &CurveManager::cr_SpinGroupRotationVariance, &CurveManager::cr_SpinGroupScaleVariance,
      &CurveManager::cr_SpinGroupScaleBase, &CurveManager::TestIterations, &CurveManager::BlurAntiAliasing,
      &CurveManager::BlurResolution, &CurveManager::BlurIterations, &CurveManager::BlurResolutionFactor,
      &CurveManager::BlurHijackBuildButton, &CurveManager::BlurUseCameraRender, &CurveManager::CommanderLevelUp,
      &CurveManager::CombatOutro, &CurveManager::CombatCampaignOutro, &CurveManager::CombatDooberMotion,
      &CurveManager::globalScrollViewDampenStrength>(type);
}

REGISTER_CLASS(CurveManager, engine::Component);

// Set by OnCreate, not by Instance. The Ref turns null when its object is destroyed, so the next
// call of Instance then builds a new one.
static engine::Ref<CurveManager> curveManager;

CurveManager& CurveManager::Instance() {
  if (curveManager) return *curveManager;
  // The result of Instantiate can be ignored because OnCreate stores the new component in
  // curveManager. If LoadTemplate returns null, this step is skipped.
  if (const auto* prefab = engine::resources::LoadTemplate("Prefabs/Shared/CurveManager")) prefab->Instantiate();
  // Still null if there was no template or it holds no CurveManager. The plain object then has the
  // header's values: linear curves and, for example, 2 seconds for ZoomInDuration.
  if (!curveManager) engine::SceneObject::Create("CurveManager")->Add<CurveManager>();
  return *curveManager;
}

void CurveManager::OnCreate() {
  // A component created later replaces the earlier one here, so Instance returns the latest.
  curveManager = this;
  // Without this, a change of scene would destroy the object and the settings would have to be
  // loaded again.
  Owner().KeepAcrossScenes();
  // Copied once, at creation: changing the field afterwards doesn't reach the scroll views. The
  // field must already hold the template's value here, or the default of 2 would be passed on.
  toolkit::ScrollView::globalDampenStrength = globalScrollViewDampenStrength;
}
