/*
 * Places markers along a bar by mapping zoom values linearly onto its width, centred on zero.
 * Initialize stores the scale that UpdatePos reads; until it has run, markers land at 0.
 */
#include "client/devtools/zoo/ZoomVisualizer.h"

REGISTER_CLASS(ZoomVisualizer, engine::Component);

void ZoomVisualizer::Initialize(float min, float minExtent, float maxExtent, float max, int visualRange) {
  m_zoomMin = min;
  m_visualRange = static_cast<float>(visualRange);
  m_left = -m_visualRange * 0.5f;
  m_zoomRange = max - min;
  if (Bar) Bar->SetWidth(visualRange);
  UpdatePos(min, Min);
  UpdatePos(max, Max);
  UpdatePos(minExtent, MinExtent);
  UpdatePos(maxExtent, MaxExtent);
}

void ZoomVisualizer::UpdatePos(float val, const Mark& marker) const {
  if (!marker || m_zoomRange == 0) return;
  // For a range of 10 to 30 and a width of 200, 15 lands at -100 + 5 / 20 * 200 = -50.
  marker->SetLocalPosition({m_left + (val - m_zoomMin) / m_zoomRange * m_visualRange, 0, 0});
}

void ZoomVisualizer::UpdateState(float anchor, float current, float curved, float target) const {
  UpdatePos(anchor, CurrentAnchor);
  UpdatePos(current, CurrentZoom);
  UpdatePos(curved, CurvedZoom);
  UpdatePos(target, TargetZoom);
}
