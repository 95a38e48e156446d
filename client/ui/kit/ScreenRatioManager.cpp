/*
 * Derives the layout space from the screen size on each call and stores no results, so values
 * cannot go stale after a resize. The size functions are the base for the margins and for both
 * point conversions.
 */
#include "client/ui/kit/ScreenRatioManager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Screen.h"

REGISTER_CLASS(ScreenRatioManager, engine::Component);

static engine::Ref<ScreenRatioManager> screenRatioManager;

ScreenRatioManager& ScreenRatioManager::Instance() {
  // OnCreate sets the reference while the component is being added, and the next line relies on
  // that.
  if (!screenRatioManager) engine::SceneObject::Create("ScreenRatioManager")->Add<ScreenRatioManager>();
  return *screenRatioManager;
}

void ScreenRatioManager::OnCreate() {
  screenRatioManager = this;
  Owner().KeepAcrossScenes();
}

float ScreenRatioManager::ScreenRatio() const {
  return static_cast<float>(engine::screen::Width()) / static_cast<float>(std::max(engine::screen::Height(), 1));
}

// 1920 by 1080 has a ratio of 1.7778 and the standard size 1.7787. Without the tolerance, such a
// screen would get a height of about 750.4 units.
bool ScreenRatioManager::IsStandard() const { return std::abs(ScreenRatio() - StandardRatio()) < 0.002f; }

float ScreenRatioManager::uiWidth() const {
  return IsStandard() ? standardWidth : std::max(standardWidth, ScreenRatio() * standardHeight);
}

float ScreenRatioManager::uiHeight() const {
  return IsStandard() ? standardHeight : std::max(standardHeight, standardWidth / ScreenRatio());
}

float ScreenRatioManager::LeftMarginPercent() const {
  constexpr float kMaxRatioWithoutCutouts = 2;  // aspect ratio up to which displays have no cutouts
  // At 2340 by 1080, the ratio 2.1667 gives (1 - 0.923) / 2, or about 0.038 for each side.
  return std::max(0.0f, 1 - kMaxRatioWithoutCutouts / ScreenRatio()) / 2;
}

float ScreenRatioManager::uiToScreenWidthRatio() const {
  return uiWidth() / static_cast<float>(std::max(engine::screen::Width(), 1));
}

float ScreenRatioManager::uiToScreenHeightRatio() const {
  return uiHeight() / static_cast<float>(std::max(engine::screen::Height(), 1));
}

engine::Vector3 ScreenRatioManager::UiToScreenPoint(const Vector3& uiPoint) const {
  // Moves the origin from the center to the bottom left corner first, while still in units, and
  // then divides by the units for each pixel.
  return {(uiHalfWidth() + uiPoint.x) / uiToScreenWidthRatio(), (uiHalfHeight() + uiPoint.y) / uiToScreenHeightRatio(),
          uiPoint.z};
}

engine::Vector3 ScreenRatioManager::ScreenToUiPoint(const Vector3& screenPoint) const {
  return {uiToScreenWidthRatio() * screenPoint.x - uiHalfWidth(),
          uiToScreenHeightRatio() * screenPoint.y - uiHalfHeight(), screenPoint.z};
}
