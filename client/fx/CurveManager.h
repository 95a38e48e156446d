#pragma once

#include "client/army/commanders/CommanderLevelUpConfig.h"
#include "client/combat/scene/effects/CombatDooberMotion.h"
#include "client/combat/scene/field/CombatOutroConfig.h"
#include "engine/anim/Curve.h"

// The settings for all motion, in one place: curves, times and distances. Their values are in
// content/templates/Prefabs/Shared/CurveManager.json. A curve maps the elapsed fraction of the time to the covered
// fraction of the way. Read the values here each time you need them.
class CurveManager : public engine::Component {
  using Curve = engine::Curve;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  using Color = engine::Color;
  static inline const Curve kLinear = Curve::Linear(0, 0, 1, 1);

 public:
  static CurveManager& Instance();  // creates the instance from its template if there is none

  // ---- Camera moves
  Curve ZoomInToTarget = kLinear, ZoomOutFromTarget = kLinear;
  Curve ZoomInPopToTarget = kLinear, ZoomOutPopToTarget = kLinear;
  Curve ZoomInCrossfadeCurve = kLinear, ZoomOutCrossfadeCurve = kLinear;
  Curve AutoPanMotionCurve = kLinear, AutoPanZoomCurve = kLinear;
  Curve SacredSiteZoomCurve = kLinear, SacredSiteMoveCurve = kLinear;
  float ZoomInDuration = 2, ZoomOutDuration = 2;
  float ZoomInPopDuration = 1, ZoomOutPopDuration = 1;
  float ZoomInCrossfadeDuration = 1, ZoomOutCrossfadeDuration = 1;
  float ZoomInCrossfadeCamMotionDuration = 1, ZoomOutCrossfadeCamMotionDuration = 1;
  float GoThereDelay = 0.5f;
  // Relative to a building, with y along CraftZoomSouth and z upwards. Mount: the camera's position; LookAt: the point
  // that the camera looks at.
  Vector3 CraftZoomSouth{-1, 0, -1}, CraftZoomLookAt{0, 1, 0}, CraftZoomMount{0, 18, 26};
  Vector3 DefaultBuildingZoomLookAt{0, 2, 0}, DefaultBuildingZoomMount{0, 40, 40};

  // ---- Fades between two views
  Color BgColor{0, 0, 0, 1};
  // Fractions of the whole duration.
  float FadePercent = 1, FadeOutPercent = 0.33f, FadeHoldPercent = 0.33f, FadeInPercent = 0.33f;
  float QuickFadeDuration = 0.25f;

  // ---- Cards, buildings and selection
  Curve UpAndDownCurve = kLinear, BounceSelect = kLinear, OutBack = kLinear;
  Curve CardIntroCurve = kLinear, CardIntroAlphaCurve = kLinear;
  Curve BuildingIntroCurve = kLinear, BuildingOutroCurve = kLinear;
  Curve EnergyTotalScaleCurve = kLinear, AspirationalUnlockIntroCurve = kLinear;
  float CardIntroDuration = 0.4f, CardOutroDuration = 0.4f;
  float CardIntroDelayStart = 0.2f, CardIntroDelay = 0.05f, CardOutroDelay = 0.02f, CardBuildingScaleDelay = 0.1f;
  Vector3 CardIntroOffset{0}, CardOutroOffset{0};
  float Phase1 = 0.25f, Phase2 = 0.25f, Phase3 = 0.25f;
  float BuildingPlacementEdgePanSpeed = 1, BuildingPlacementEdgeFactorPerSec = 1;

  // ---- Rewards that fly to their counters
  float dr_sitDelay = 0.05f;
  float dr_freeFallDurationMin = 0.2f, dr_freeFallDurationMax = 0.5f, dr_freeFallDampen = 0.5f;
  float dr_baseSpeed = 100, dr_speedByFreefall = 350, dr_speedByFreefallVariance = 0.5f;
  float dr_minHoming = 1000, dr_maxHoming = 1500;
  Vector3 dr_dooberGravity{0, -1300, 0};
  float dr_anglePerItem = 15, dr_angleRange = 100;
  float dr_velocityFadeRate = 1.75f, dr_explosionDurationFudge = 0.5f, dr_movementDurationFudge = 0.25f;
  float dr_scaleSmall = 0.6f, dr_scaleMedium = 0.85f, dr_scaleLarge = 1.15f, dr_scaleVariance = 0.05f;
  Vector2 dr_collection_vfx_scale_range{0.5f, 1};

  // ---- Crafting
  float cr_introDelay = 0.1f, cr_stateStartScale = 0.75f, cr_stateIntroDuration = 0.3f;
  float cr_centerPanelFadeDelay = 0.2f, cr_centerPanelFadeDuration = 0.4f;
  Curve cr_introCurve = kLinear, cr_outroCurve = kLinear;
  float cr_costItemFlyDuration = 0.5f;
  Curve cr_costMotionScale = kLinear, cr_costMotionYOffset = kLinear, cr_costMotionAlpha = kLinear,
        cr_costMotionPosition = kLinear;
  float cr_costMotionScaleMin = 0.25f, cr_costMotionScaleMax = 1.25f;
  float cr_costMotionYOffsetMax = 25, cr_costMotionPositionVariance = 20;
  float cr_burstDelay = 0.05f, cr_burstDelayVariance = 0.02f;
  int cr_costItemsPerDoober = 2, cr_costItemsMax = 4;
  float cr_selectionDuration = 0.25f, cr_selected_scale = 1.25f, cr_unselected_scale = 1;
  Curve cr_selectionMotionCurve = kLinear, cr_pulseCurve = kLinear;
  float cr_pulse_duration = 0.5f, cr_pulse_delay = 0, cr_pulse_scale = 1.5f;
  float cr_craftingJiggle = 2, cr_iconOffsetSelected = 33.6f, cr_iconOffsetUnselected = -27.6f;
  float cr_MinSpinDuration = 7, cr_SpinDurationPerIndex = 3;
  Vector2 cr_SpinDurationVariance{0.9f, 1.2f};
  float cr_MinAlphaDuration = 3, cr_AlphaDurationPerIndex = 0.5f;
  Vector2 cr_AlphaDurationVariance{0.8f, 1.3f};
  float cr_SpinGroupRotationVariance = 0, cr_SpinGroupScaleVariance = 0, cr_SpinGroupScaleBase = 0;

  // ---- Blurred background of screens
  int TestIterations = 10000;
  int BlurAntiAliasing = 1, BlurResolution = 64, BlurIterations = 0;
  float BlurResolutionFactor = 0.1f;
  bool BlurHijackBuildButton = false;
  bool BlurUseCameraRender = false;  // rendered by the camera instead of copied from the screen

  engine::Held<CommanderLevelUpConfig> CommanderLevelUp;
  engine::Held<CombatOutroConfig> CombatOutro, CombatCampaignOutro;  // how the results of battles are shown
  engine::Held<CombatDooberMotionConfig> CombatDooberMotion;         // how a fallen tower's star flies

  float globalScrollViewDampenStrength = 2;  // how fast a fling slows down, in lists created after this object

  engine::Wait cr_pulseDelayWait() const { return engine::Seconds(cr_pulse_delay); }  // for routines

  static void describe(auto& type);

 protected:
  void OnCreate() override;
};
