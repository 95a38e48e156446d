#pragma once

#include <string>
#include <string_view>

#include "client/progression/tutorial/overlays/NUEBaseViewComponent.h"
#include "engine/core/Text.h"

// Base of the views that mark the target of the step's arrow. Their position is updated at each rendering, and
// whenever the target moves.
class NUEPointer : public NUEBaseViewComponent {
 protected:
  std::string GetAnchorGO() const override;
  void UpdateFromProps() override;
};

// An arrow that points at what the player should touch.
class NUEArrow : public NUEPointer {
 protected:
  std::string GetUIPrefab() const override { return Step().arrowPrefab; }
  std::string_view GetAnchorDirection() const override { return Step().arrowAnchorDir; }
  const Offset& GetAnchorOffset() const override { return Step().arrowOffset; }
  bool WantsClickAndBlock() const override { return Step().type == "Arrow"; }
  bool WantsFollowAnchor() const override { return !engine::ContainsText(Step().type, "StaticArrow"); }
  void OnStepIDChanged() override;
  void UpdatePlacement() override;
};

// Rings that contract around the target, alone or some seconds after the arrow.
class NUERadial : public NUEPointer {
 protected:
  std::string GetUIPrefab() const override { return "vfx_ui_radialPointer"; }
  std::string GetUIPrefabRoot() const override { return ""; }
  std::string_view GetAnchorDirection() const override { return {}; }
  const Offset& GetAnchorOffset() const override;
  bool WantsClickAndBlock() const override { return engine::ContainsText(Step().arrowPrefab, "vfx"); }
  void OnStepIDChanged() override;
  void UpdatePlacement() override;
};

// A ring that expands from the target once.
class NUEPing : public NUEPointer {
 protected:
  std::string GetUIPrefab() const override { return "nue_pointerPing_01_pre"; }
  std::string GetAnchorGO() const override { return Step().arrowGO; }
  std::string_view GetAnchorDirection() const override { return {}; }
  const Offset& GetAnchorOffset() const override;
  bool WantsClickAndBlock() const override { return false; }
  void UpdateClickRegion() override {}
  void OnStepIDChanged() override;
  void UpdatePlacement() override;
};
