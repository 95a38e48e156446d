/*
 * Shows how full a cover is, marks a cover that could be entered, and hands out places for the
 * units inside. The indicators must be created before they can be updated, since an update only
 * switches their child objects on and off. The arrow is made when it is first needed, and then
 * moved in each update.
 */
#include "client/combat/scene/entity/Covers.h"

#include <cmath>
#include <numbers>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using engine::Vector3;
using WylGameplay::PlayerManager;
using WylGameplay::SimEntityManager;

REGISTER_CLASS(CoverComponent, engine::Component);
REGISTER_CLASS(WillCoverComponent, engine::Component);
REGISTER_CLASS(CoveredVisualPosition, engine::Component);

constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

void CoverComponent::CreateIndicators(const Entity& entity) {
  if (!m_indicatorPrefab) return;
  const float radius = m_offsetObj ? glm::length(m_offsetObj->LocalPosition()) : 1;
  const float yaw = glm::radians(engine::ToEuler(Owner().Rotation()).y);
  const int capacity = entity.Config()->Capacity;
  for (int i = 0; i < capacity; ++i) {
    // Spreads the slots evenly around the circle, starting at the owner's yaw: a capacity of 4
    // gives steps of 90 degrees. With a capacity of 0 the loop doesn't run, so nothing is divided
    // by zero.
    const float angle = yaw + kFullTurn * static_cast<float>(i) / static_cast<float>(capacity);
    const Vector3 position = Owner().Position() + Vector3(std::cos(angle), 0, std::sin(angle)) * radius;
    m_indicators.push_back(m_indicatorPrefab->Instantiate(position, engine::kNoRotation, &Owner()));
  }
}

void CoverComponent::UpdateIndicators(const Entity& entity, int occupants) {
  const PlayerManager& players = *PlayerManager::GetInstance();
  const SimBridge::Side side = players.GetPlayerSideByIndex(*entity.SimKnob(), entity.PlayerIndex());
  const bool isFriend = side == players.GetPlayerSideByIndex(*entity.SimKnob(), players.LocalPlayerIndex());
  const auto show = [](const SceneObject& indicator, std::string_view name, bool isShown) {
    if (SceneObject* child = indicator.Find(name)) child->SetActive(isShown);
  };
  int index = 0;
  for (const auto& indicator : m_indicators) {
    // Counts before the null check, so that a lost indicator still takes up its slot. With 2
    // occupants, indexes 0 and 1 are on.
    const bool isOn = index++ < occupants;
    if (!indicator) continue;
    show(*indicator, "Empty", !isOn);
    show(*indicator, "Friend", isOn && isFriend);
    // An occupied slot whose side is out of range shows none of the three children.
    show(*indicator, "Enemy", isOn && !isFriend && side < SimBridge::Side_NUM);
  }
}

void WillCoverComponent::SetWillCover(bool willCover) {
  // Hiding an arrow that was never made creates nothing.
  if (willCover && !m_arrowObj) {
    if (SceneObject* arrow = SimEntityManager::GetInstance()->Assets().get("ent_neu_willCoverArrow_01_pre")) {
      m_arrowObj = arrow->Instantiate(&Owner());
    }
  }
  if (!m_arrowObj) return;
  m_arrowObj->SetActive(willCover);
  m_arrowObj->SetRotation(engine::AngleAxis(90, {0, 1, 0}));
  m_arrowObj->SetLocalPosition({0, 6, 0});
}

// Uses real time, so that all arrows bounce in sync.
void WillCoverComponent::OnUpdate() {
  if (!m_arrowObj) return;
  const float time = std::fmod(engine::time::Real(), m_bounceTime) / m_bounceTime;
  // Height goes from 0 to 1 and back in one period. With a bounce time of 2 seconds it peaks at
  // 0.75 seconds, where the arrow is full size at y = 8, and is lowest at 1.75, where it is half
  // size at y = 4.
  const float height = (std::sin(kFullTurn * time - std::numbers::pi_v<float> / 4) + 1) * 0.5f;
  m_arrowObj->SetLocalScale(engine::Lerp(Vector3(0.5f), Vector3(1), height));
  m_arrowObj->SetLocalPosition(engine::Lerp(Vector3(0, 4, 0), Vector3(0, 8, 0), height));
}

SceneObject* CoveredVisualPosition::GetTransformOverride() {
  if (m_positions.empty()) return nullptr;
  // With three positions, successive calls give 0, 1, 2 and then 0 again.
  return m_positions[m_index++ % m_positions.size()].Get();
}
