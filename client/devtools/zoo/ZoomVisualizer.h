#pragma once

#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// A bar that represents a camera's zoom range, with markers for its limits, its current zoom and its target.
class ZoomVisualizer : public engine::Component {
 public:
  using Mark = engine::Ref<engine::SceneObject>;

  engine::Ref<toolkit::Widget> Bar;
  Mark Min, Max, MinExtent, MaxExtent, CurrentZoom, CurvedZoom, TargetZoom, CurrentAnchor;

  void Initialize(float min, float minExtent, float maxExtent, float max, int visualRange);
  void UpdatePos(float val, const Mark& marker) const;
  void UpdateState(float anchor, float current, float curved, float target) const;

  static void describe(auto& type) {
    using Own = ZoomVisualizer;
    Fields<&Own::Bar, &Own::Min, &Own::Max, &Own::MinExtent, &Own::MaxExtent, &Own::CurrentZoom, &Own::CurvedZoom,
           &Own::TargetZoom, &Own::CurrentAnchor>(type);
  }

 private:
  float m_visualRange = 0, m_left = 0, m_zoomRange = 1, m_zoomMin = 0;
};
