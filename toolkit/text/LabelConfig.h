#pragma once

namespace toolkit {

enum class ResizeStrategy { DEFAULT_SHRINK, CUSTOM_SCALE_DOWN };

// Settings for all labels.
struct LabelConfig {
  bool DisableShadowEffects = false;
  bool DisableOutlineEffects = false;                                    // turns Outline8 into a shadow
  ResizeStrategy ActiveResizeStrategy = ResizeStrategy::DEFAULT_SHRINK;  // how text that does not fit gets smaller
};
inline LabelConfig labelConfig;

}  // namespace toolkit
