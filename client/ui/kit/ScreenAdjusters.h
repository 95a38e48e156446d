#pragma once

#include "engine/scene/Component.h"

// These components fit a part of a screen to the display, at the start and whenever the display changes.

// Keeps a widget out of the side margins that are reserved for display cutouts.
class UIWidgetSafeZoneAdjuster : public engine::Component {
 public:
  enum class SideToAdjust { Left, Right, LeftAndRight };  // sides to keep clear; LeftAndRight narrows the widget
  SideToAdjust sideToAdjust = SideToAdjust::Left;

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { type.field("sideToAdjust", &UIWidgetSafeZoneAdjuster::sideToAdjust).main(); }

 protected:
  void OnUpdate() override;

 private:
  float margin_ = 0;  // currently applied to the widget
};

// On displays narrower than `width` : `height`, the camera on its object leaves bars above and below. On others, the
// camera keeps its own viewport.
class OverrideAspectRatio : public engine::Component {
 public:
  float width = 16, height = 9;

  static void describe(auto& type) { Fields<&OverrideAspectRatio::width, &OverrideAspectRatio::height>(type); }

 protected:
  void OnUpdate() override;

 private:
  bool hasBars_ = false;
};

// Gives an additional widget root, on its object, the size of the main root.
struct RogueUiRootInitializer : engine::Component {
 protected:
  void OnCreate() override;
};

// Scales its object by the ratio of the screen's width to `OrigWidth`.
class UIScaleToFitWidth : public engine::Component {
 public:
  float OrigWidth = 0;

  static void describe(auto& type) { type.field("OrigWidth", &UIScaleToFitWidth::OrigWidth).main(); }

 protected:
  void OnUpdate() override;
};
