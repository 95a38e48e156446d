#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// Settings of a camera over the ground. Lengths are in world units, angles in degrees. The zoom goes from 0 at
// MinDistance to 1 at MaxDistance.
struct GroundCameraSettings {
  float DefaultFieldOfView = 50;
  float MinDistance = 80, MaxDistance = 200;  // distance from the point that the camera looks at
  float MaxDistanceBonus = 700;               // how much further automatic moves can go
  // Distances at which the map changes its level of detail
  int IconDistanceThreshold = 0, TreeDistanceThreshold = 0, CloudDistanceThreshold = 0;
  int ObjectStratDistanceThreshold = 0, ObjectOverviewDistanceThreshold = 0;

  float MinAngle = 45, MaxAngle = 60;  // how steeply it looks down at both ends of the zoom
  engine::Curve AngleCurve = engine::Curve::Linear(0, 0, 1, 1);
  float ZoomInPenDistance = 0, ZoomOutPenDistance = 0;  // how far a pinch can go beyond the ends until it is released
  float ZoomDistancePerDelta = 50;
  engine::Curve ZoomDistanceCurve = engine::Curve::Linear(0, 0, 1, 1);
  bool LevelOutZoomExtents = false;  // beyond the ends, tilts towards LevelOutMinAngle or LevelOutMaxAngle
  bool UseDistanceCurveForZoomExtents = false;
  float LevelOutMinAngle = 5, LevelOutMaxAngle = 15;
  float m_zoomLerpFactor = 0.4f;  // fraction of the remaining distance that the zoom covers per frame

  float GlideDampener = 0.85f;  // 1: a glide never slows down
  float MaxGlideSpeed = 25;     // per frame
  float GlideDeadZone = 0;      // speed below which GlideDeadZoneDampener applies
  float GlideDeadZoneDampener = 0.85f;
  float m_swivel = 0;  // horizontal angle from the look-at point to the camera

  float ElasticClampFactor = 0.25f, ElasticClampRange = 100;
  float ReturnToBoundsFactor = 0.2f, OutOfBoundsGlideDampener = 0.165f;
  float BoundRotation = 0;
  float XMin = -300, XMax = 300, YMin = -300, YMax = 300;
  float CornerRadius0 = 0, CornerRadius1 = 0, CornerRadius2 = 0, CornerRadius3 = 0;
  engine::Vector2 BoundPosition{0};
  bool UpdateBoundsEveryFrame = false;

  engine::Vector3 InitialLookAtPosition{0};
  float InitialZoom = 0.5f;
  float DragGlideThreshold = 0;  // speed of a flick below which its glide ends sooner
  engine::Curve DragGlideThresholdCurve = engine::Curve::Linear(0, 0, 1, 1);

  static void describeSettings(auto& type) {
    using Settings = GroundCameraSettings;
    Fields<&Settings::DefaultFieldOfView, &Settings::MinDistance, &Settings::MaxDistance, &Settings::MaxDistanceBonus,
           &Settings::IconDistanceThreshold, &Settings::TreeDistanceThreshold, &Settings::CloudDistanceThreshold,
           &Settings::ObjectStratDistanceThreshold, &Settings::ObjectOverviewDistanceThreshold, &Settings::MinAngle,
           &Settings::MaxAngle, &Settings::AngleCurve, &Settings::ZoomInPenDistance, &Settings::ZoomOutPenDistance,
           &Settings::ZoomDistancePerDelta, &Settings::ZoomDistanceCurve, &Settings::LevelOutZoomExtents,
           &Settings::UseDistanceCurveForZoomExtents, &Settings::LevelOutMinAngle, &Settings::LevelOutMaxAngle,
           &Settings::m_zoomLerpFactor, &Settings::GlideDampener, &Settings::MaxGlideSpeed, &Settings::GlideDeadZone,
           &Settings::GlideDeadZoneDampener, &Settings::m_swivel, &Settings::ElasticClampFactor,
           &Settings::ElasticClampRange, &Settings::ReturnToBoundsFactor, &Settings::OutOfBoundsGlideDampener,
           &Settings::BoundRotation, &Settings::XMin, &Settings::XMax, &Settings::YMin, &Settings::YMax,
           &Settings::CornerRadius0, &Settings::CornerRadius1, &Settings::CornerRadius2, &Settings::CornerRadius3,
           &Settings::BoundPosition, &Settings::UpdateBoundsEveryFrame, &Settings::InitialLookAtPosition,
           &Settings::InitialZoom, &Settings::DragGlideThreshold, &Settings::DragGlideThresholdCurve>(type);
  }
};

// The settings of one scene, as an asset.
struct GroundCameraConfig : engine::Asset, GroundCameraSettings {
  // Only for battles: CameraToggle reads these settings, the director ignores them.
  engine::Vector3 BoundsPosition{0}, MinBounds{0}, MaxBounds{0}, Rotation{0};
  float PerspectiveFOV = 0;
  int AngleRange = 0;
  float ZoomStart = 0, ZoomRage = 0;
  engine::Vector2 ZoomExtends{0};           // how far a pinch can go beyond the near and the far end
  int NearClipPlane = 0, FarClipPlane = 0;  // 0: keeps the value of the camera

  static void describe(auto& type) {
    using Config = GroundCameraConfig;
    describeSettings(type);
    Fields<&Config::BoundsPosition, &Config::MinBounds, &Config::MaxBounds, &Config::Rotation, &Config::PerspectiveFOV,
           &Config::AngleRange, &Config::ZoomStart, &Config::ZoomRage, &Config::ZoomExtends, &Config::NearClipPlane,
           &Config::FarClipPlane>(type);
  }
};
