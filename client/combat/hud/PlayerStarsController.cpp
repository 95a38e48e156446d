/*
 * Merges two sources into one label: UpdateStars brings the simulation's number, and
 * ClientScoreIncrease starts a Count routine that shows a predicted number after a delay. While a
 * routine is still waiting, UpdateStars records the new number but leaves the label alone.
 * Initialize has to run first, because it sets the label and the index into the player array.
 */
#include "client/combat/hud/PlayerStarsController.h"

#include <algorithm>

#include "client/fx/AudioManager.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(PlayerStarsController, engine::Component);

using engine::Color;
using engine::Vector3;
using toolkit::Tween;
using WylGameplay::AudioManager;

void PlayerStarsController::Initialize(engine::SceneObject& parent, std::int32_t playerIndex) {
  m_playerIndex = playerIndex;
  // A repeated call changes only the player index and keeps the label's text.
  if (m_label) return;
  m_label = parent.Find("Label")->Get<toolkit::Label>();
  m_label->SetText("0");
}

void PlayerStarsController::UpdateStars(const WylCombatSim::PlayerInfo* players) {
  if (!players) return;
  const std::uint32_t stars = players[m_playerIndex].NumStars;
  if (stars == m_lastStarsSeen) return;
  const bool isFirst = m_lastStarsSeen == kNoneSeen;
  m_lastStarsSeen = stars;
  // Only the first reading seeds the preview. If it is 2, the next star to fly in shows 3.
  if (isFirst) m_previewStar = stars;
  if (m_pendingCount == 0) m_label->SetText(std::to_string(stars));
}

void PlayerStarsController::ClientScoreIncrease(float delay) {
  // While inactive, no star is put in flight, so the label is left to UpdateStars.
  if (!Owner().IsActiveInHierarchy()) return;
  ++m_previewStar;
  ++m_pendingCount;
  // Each routine gets its own number: two stars launched at 1 show 2 and then 3.
  StartRoutine(Count(m_previewStar, delay));
}

engine::Routine PlayerStarsController::Count(std::uint32_t stars, float delay) {
  constexpr float kSeconds = 0.3f, kDrop = 60, kStartScale = 10;
  const Color yellow(1, 0.9215686f, 0.01568628f, 1);
  AudioManager::Play("ui_combat_building_flyover");
  co_await engine::Seconds(delay + 0.1f);
  --m_pendingCount;
  // The simulation may have counted more stars, for towers that fell unseen while the connection was down.
  if (m_pendingCount == 0 && m_lastStarsSeen != kNoneSeen) stars = std::max(stars, m_lastStarsSeen);
  engine::SceneObject& label = m_label->Owner();
  m_label->SetText(std::to_string(stars));
  label.SetLocalPosition({0, -kDrop, 0});
  auto* motion = toolkit::PositionTween::Begin(label, kSeconds, Vector3(0));
  motion->method = Tween::Method::EaseOut;
  motion->onFinished += [] { AudioManager::Play("ui_combat_building_impact"); };
  label.SetLocalScale(Vector3(kStartScale));
  toolkit::ScaleTween::Begin(label, kSeconds, Vector3(1))->method = Tween::Method::EaseOut;
  m_label->SetColor(yellow);
  toolkit::ColorTween::Begin(label, 2 * kSeconds, Color(1))->method = Tween::Method::EaseIn;
}
