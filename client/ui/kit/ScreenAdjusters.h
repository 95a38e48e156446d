#pragma once

#include "engine/scene/Component.h"

// These fit a part of a screen to the display, as it starts and whenever the display changes.

// Keeps a widget out of what is left to cut-outs at the sides.
class UIWidgetSafeZoneAdjuster : public engine::Component {
 public:
  enum class SideToAdjust { Left, Right, LeftAndRight };  // which it moves away from; both: it becomes narrower
  SideToAdjust sideToAdjust = SideToAdjust::Left;

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) { type.field("sideToAdjust", &UIWidgetSafeZoneAdjuster::sideToAdjust).main(); }

 protected:
  void OnUpdate() override;

 private:
  float margin_ = 0;  // that its widget keeps now
};

// On displays that are narrower than this, the camera beside it leaves bars above and below.
class OverrideAspectRatio : public engine::Component {
 public:
  float width = 16, height = 9;

  static void describe(auto& type) { Fields<&OverrideAspectRatio::width, &OverrideAspectRatio::height>(type); }

 protected:
  void OnUpdate() override;
};

// Stands beside a root of widgets that is not the main one, and gives it the same size.
struct RogueUiRootInitializer : engine::Component {
 protected:
  void OnCreate() override;
};

// Scales its object as the screen is wider than it was made for.
class UIScaleToFitWidth : public engine::Component {
 public:
  float OrigWidth = 0;

  static void describe(auto& type) { type.field("OrigWidth", &UIScaleToFitWidth::OrigWidth).main(); }

 protected:
  void OnUpdate() override;
};
