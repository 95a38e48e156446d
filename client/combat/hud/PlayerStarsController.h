#pragma once

#include <cstdint>

#include "client/core/simulation/FrameRecord.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// Shows a player's number of stars on the HUD of a battle. It may run ahead of the simulation: each star that flies
// here counts when it lands.
class PlayerStarsController : public engine::Component {
 public:
  void Initialize(engine::SceneObject& parent, std::int32_t playerIndex);  // `parent` holds its "Label"
  void UpdateStars(const WylCombatSim::PlayerInfo* players);               // indexed by player; may be null
  void ClientScoreIncrease(float delay);                                   // counts one more star after `delay` seconds

  std::int32_t PlayerIndex() const { return m_playerIndex; }
  const toolkit::Label* Label() const { return m_label.Get(); }

 private:
  static constexpr std::uint32_t kNoneSeen = UINT32_MAX;

  engine::Routine Count(std::uint32_t stars, float delay);

  engine::Ref<toolkit::Label> m_label;
  std::int32_t m_playerIndex = INT32_MIN;
  std::uint32_t m_lastStarsSeen = kNoneSeen;  // number of stars in the simulation
  std::uint32_t m_previewStar = 0;            // number of stars, including stars in flight
  int m_pendingCount = 0;                     // stars in flight
};
