#pragma once

#include "toolkit/core/Root.h"

// The space in which screens are laid out: at least 1334 by 750 units, extended horizontally or vertically to fill the
// display. On displays wider than 2:1, a margin at either side is reserved for cutouts. Points in this space are in
// units from its center, screen points in pixels from the bottom left corner.
//
// All values follow the current screen size.
class ScreenRatioManager : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  float standardWidth = toolkit::Root::kReferenceWidth, standardHeight = toolkit::Root::kReferenceHeight;

  static ScreenRatioManager& Instance();  // the latest one; created if no scene has one

  // Gives the root the size of this space, and keeps it up to date.
  static void Initialize(toolkit::Root& root) { root.manualWidth = root.manualHeight = 0; }

  float ScreenRatio() const;  // width / height
  // ---- Size, and margins beyond the standard size
  float uiWidth() const;
  float uiHeight() const;
  float uiHalfWidth() const { return uiWidth() / 2; }
  float uiHalfHeight() const { return uiHeight() / 2; }
  Vector3 uiTopRight() const { return {uiHalfWidth(), uiHalfHeight(), 0}; }
  Vector3 uiBottomLeft() const { return -uiTopRight(); }
  float HorizontalMargin() const { return (uiWidth() - standardWidth) / 2; }
  float VerticalMargin() const { return (uiHeight() - standardHeight) / 2; }

  // ---- Edges
  float Left() const { return -uiHalfWidth(); }
  float Right() const { return uiHalfWidth(); }
  float Top() const { return uiHalfHeight(); }
  float Bottom() const { return -uiHalfHeight(); }
  float LeftWithSafeZone() const { return Left() + LeftMarginPixels(); }
  float RightWithSafeZone() const { return Right() - RightMarginPixels(); }

  // ---- Margins for cutouts, as a fraction of the width and in units
  float LeftMarginPercent() const;
  float RightMarginPercent() const { return LeftMarginPercent(); }
  float LeftMarginPixels() const { return LeftMarginPercent() * uiWidth(); }
  float RightMarginPixels() const { return LeftMarginPixels(); }

  // ---- Units and pixels
  float uiToScreenWidthRatio() const;  // units for each pixel
  float uiToScreenHeightRatio() const;
  Vector3 UiToScreenPoint(const Vector3& uiPoint) const;
  Vector3 ScreenToUiPoint(const Vector3& screenPoint) const;

  static void describe(auto& type) {
    Fields<&ScreenRatioManager::standardWidth, &ScreenRatioManager::standardHeight>(type);
  }

 protected:
  void OnCreate() override;

 private:
  float StandardRatio() const { return standardWidth / standardHeight; }
  bool IsStandard() const;  // whether the screen has the standard ratio, with a small tolerance
};
