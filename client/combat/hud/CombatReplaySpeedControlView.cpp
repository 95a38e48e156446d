/*
 * Draws the speed button of a replay and applies the chosen speed to the game's clock. A tap moves
 * `m_speed` to the next entry, sets the time scale, and requests a render.
 */
#include "client/combat/hud/CombatReplaySpeedControlView.h"

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"

ReactiveViewLayer::ElementPtr CombatReplaySpeedControlView::Render() {
  constexpr float kFromRight = 140, kAboveEdge = 60;
  const engine::Vector3 position(screen->RightWithSafeZone() - kFromRight, screen->Bottom() + kAboveEdge, 0);
  auto button = Prefab("SpeedControl", "UI/SpeedControl",
                       GOP().SetLocalPosition(position).SetOnClick(this, &CombatReplaySpeedControlView::onClick));
  constexpr const char* kMarkers[] = {"Speed100", "Speed200", "Speed400"};
  // Markers and speeds share an index, so both lists need the same length and order.
  for (std::size_t i = 0; i < m_speeds.size(); ++i) button->Add(Bind(kMarkers[i], GOP().SetActive(i == m_speed)));
  return button;
}

void CombatReplaySpeedControlView::ComponentWillUnmount() {
  // The time scale is global and would outlast this view.
  m_speed = 0;
  updateState();
}

void CombatReplaySpeedControlView::onClick() {
  AudioClick::Play();
  m_speed = (m_speed + 1) % m_speeds.size();
  updateState();
  MarkDirty();
}

void CombatReplaySpeedControlView::updateState() { Hux::Time::SetTimeScale(m_speeds[m_speed]); }
