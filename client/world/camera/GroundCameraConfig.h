#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

// How a camera over the ground moves. Lengths are those of the world, angles are in degrees. Zoom goes from 0, at
// MinDistance, to 1, at MaxDistance.
struct GroundCameraSettings {
  float DefaultFieldOfView = 50;
  float MinDistance = 80, MaxDistance = 200;  // from the point that it looks at
  float MaxDistanceBonus = 700;               // by how much further it may go by itself
  // From where on the map changes how it shows things
  int IconDistanceThreshold = 0, TreeDistanceThreshold = 0, CloudDistanceThreshold = 0;
  int ObjectStratDistanceThreshold = 0, ObjectOverviewDistanceThreshold = 0;

  float MinAngle = 45, MaxAngle = 60;  // how steeply it looks down at both ends of the zoom
  engine::Curve AngleCurve = engine::Curve::Linear(0, 0, 1, 1);
  float ZoomInPenDistance = 0, ZoomOutPenDistance = 0;  // how far fingers get beyond the ends, until they let go
  float ZoomDistancePerDelta = 50;
  engine::Curve ZoomDistanceCurve = engine::Curve::Linear(0, 0, 1, 1);
  bool LevelOutZoomExtents = false;  // beyond the ends it tilts towards the next two
  bool UseDistanceCurveForZoomExtents = false;
  float LevelOutMinAngle = 5, LevelOutMaxAngle = 15;
  float m_zoomLerpFactor = 0.4f;  // the share of its way that the zoom covers in a frame

  float GlideDampener = 0.85f;  // 1: a glide never slows down
  float MaxGlideSpeed = 25;     // in a frame
  float GlideDeadZone = 0;      // the speed below which the next one holds
  float GlideDeadZoneDampener = 0.85f;
  float m_swivel = 0;  // from which side it looks

  float ElasticClampFactor = 0.25f, ElasticClampRange = 100;
  float ReturnToBoundsFactor = 0.2f, OutOfBoundsGlideDampener = 0.165f;
  float BoundRotation = 0;
  float XMin = -300, XMax = 300, YMin = -300, YMax = 300;
  float CornerRadius0 = 0, CornerRadius1 = 0, CornerRadius2 = 0, CornerRadius3 = 0;
  engine::Vector2 BoundPosition{0};
  bool UpdateBoundsEveryFrame = false;

  engine::Vector3 InitialLookAtPosition{0};
  float InitialZoom = 0.5f;
  float DragGlideThreshold = 0;  // slower flicks end sooner
  engine::Curve DragGlideThresholdCurve = engine::Curve::Linear(0, 0, 1, 1);

  static void describeSettings(auto& type) {
    using Settings = GroundCameraSettings;
    type.field("DefaultFieldOfView", &Settings::DefaultFieldOfView);
    type.field("MinDistance", &Settings::MinDistance);
    type.field("MaxDistance", &Settings::MaxDistance);
    type.field("MaxDistanceBonus", &Settings::MaxDistanceBonus);
    type.field("IconDistanceThreshold", &Settings::IconDistanceThreshold);
    type.field("TreeDistanceThreshold", &Settings::TreeDistanceThreshold);
    type.field("CloudDistanceThreshold", &Settings::CloudDistanceThreshold);
    type.field("ObjectStratDistanceThreshold", &Settings::ObjectStratDistanceThreshold);
    type.field("ObjectOverviewDistanceThreshold", &Settings::ObjectOverviewDistanceThreshold);
    type.field("MinAngle", &Settings::MinAngle);
    type.field("MaxAngle", &Settings::MaxAngle);
    type.field("AngleCurve", &Settings::AngleCurve);
    type.field("ZoomInPenDistance", &Settings::ZoomInPenDistance);
    type.field("ZoomOutPenDistance", &Settings::ZoomOutPenDistance);
    type.field("ZoomDistancePerDelta", &Settings::ZoomDistancePerDelta);
    type.field("ZoomDistanceCurve", &Settings::ZoomDistanceCurve);
    type.field("LevelOutZoomExtents", &Settings::LevelOutZoomExtents);
    type.field("UseDistanceCurveForZoomExtents", &Settings::UseDistanceCurveForZoomExtents);
    type.field("LevelOutMinAngle", &Settings::LevelOutMinAngle);
    type.field("LevelOutMaxAngle", &Settings::LevelOutMaxAngle);
    type.field("m_zoomLerpFactor", &Settings::m_zoomLerpFactor);
    type.field("GlideDampener", &Settings::GlideDampener);
    type.field("MaxGlideSpeed", &Settings::MaxGlideSpeed);
    type.field("GlideDeadZone", &Settings::GlideDeadZone);
    type.field("GlideDeadZoneDampener", &Settings::GlideDeadZoneDampener);
    type.field("m_swivel", &Settings::m_swivel);
    type.field("ElasticClampFactor", &Settings::ElasticClampFactor);
    type.field("ElasticClampRange", &Settings::ElasticClampRange);
    type.field("ReturnToBoundsFactor", &Settings::ReturnToBoundsFactor);
    type.field("OutOfBoundsGlideDampener", &Settings::OutOfBoundsGlideDampener);
    type.field("BoundRotation", &Settings::BoundRotation);
    type.field("XMin", &Settings::XMin);
    type.field("XMax", &Settings::XMax);
    type.field("YMin", &Settings::YMin);
    type.field("YMax", &Settings::YMax);
    type.field("CornerRadius0", &Settings::CornerRadius0);
    type.field("CornerRadius1", &Settings::CornerRadius1);
    type.field("CornerRadius2", &Settings::CornerRadius2);
    type.field("CornerRadius3", &Settings::CornerRadius3);
    type.field("BoundPosition", &Settings::BoundPosition);
    type.field("UpdateBoundsEveryFrame", &Settings::UpdateBoundsEveryFrame);
    type.field("InitialLookAtPosition", &Settings::InitialLookAtPosition);
    type.field("InitialZoom", &Settings::InitialZoom);
    type.field("DragGlideThreshold", &Settings::DragGlideThreshold);
    type.field("DragGlideThresholdCurve", &Settings::DragGlideThresholdCurve);
  }
};

// These settings for one scene, as it ships.
struct GroundCameraConfig : engine::Asset, GroundCameraSettings {
  // Where a battle places its camera; the director itself has no use for them
  engine::Vector3 BoundsPosition{0}, MinBounds{0}, MaxBounds{0}, Rotation{0};
  float PerspectiveFOV = 0;
  int AngleRange = 0;
  float ZoomStart = 0, ZoomRage = 0;
  engine::Vector2 ZoomExtends{0};           // how far fingers get beyond the near end, and beyond the far one
  int NearClipPlane = 0, FarClipPlane = 0;  // 0: as the camera has them

  static void describe(auto& type) {
    using Config = GroundCameraConfig;
    describeSettings(type);
    type.field("BoundsPosition", &Config::BoundsPosition);
    type.field("MinBounds", &Config::MinBounds);
    type.field("MaxBounds", &Config::MaxBounds);
    type.field("Rotation", &Config::Rotation);
    type.field("PerspectiveFOV", &Config::PerspectiveFOV);
    type.field("AngleRange", &Config::AngleRange);
    type.field("ZoomStart", &Config::ZoomStart);
    type.field("ZoomRage", &Config::ZoomRage);
    type.field("ZoomExtends", &Config::ZoomExtends);
    type.field("NearClipPlane", &Config::NearClipPlane);
    type.field("FarClipPlane", &Config::FarClipPlane);
  }
};
