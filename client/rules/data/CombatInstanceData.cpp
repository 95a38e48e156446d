#include "client/rules/data/CombatInstanceData.h"

#include <algorithm>

#include "engine/core/Class.h"

const CombatInstanceData::Player* CombatInstanceData::GetPlayerByUid(std::int64_t uid) const {
  const auto found = std::ranges::find(Players, uid, &Player::Uid);
  return found == Players.end() ? nullptr : &*found;
}

const CombatInstanceData::Player* CombatInstanceData::GetOpponent(std::int64_t myUID) const {
  const auto found = std::ranges::find_if(
      Players, [myUID](std::int64_t uid) { return uid != myUID && uid != UID_NEUTRAL; }, &Player::Uid);
  return found == Players.end() ? nullptr : &*found;
}

engine::Json ArmyCombatResultData::ToHashtable() const { return engine::WriteRecord(*this); }

engine::Json CombatParticipantResultData::ToHashtable() const { return engine::WriteRecord(*this); }
