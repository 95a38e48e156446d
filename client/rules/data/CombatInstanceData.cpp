#include "client/rules/data/CombatInstanceData.h"

#include <algorithm>

#include "engine/core/Class.h"

std::size_t CombatInstanceData::CountFighters() const {
  return static_cast<std::size_t>(std::ranges::count_if(
      Players, [](std::int64_t uid) { return uid != UID_NEUTRAL; }, &Player::Uid));
}

const CombatInstanceData::Player* CombatInstanceData::GetPlayerByUid(std::int64_t uid) const {
  const auto found = std::ranges::find(Players, uid, &Player::Uid);
  return found == Players.end() ? nullptr : &*found;
}

const CombatInstanceData::Player* CombatInstanceData::GetOpponent(std::int64_t myUID) const {
  const Player* own = IsBetweenTeams() ? GetPlayerByUid(myUID) : nullptr;
  const auto found = std::ranges::find_if(Players, [&](const Player& player) {
    return player.Uid != myUID && player.Uid != UID_NEUTRAL &&
           player.Type != static_cast<int>(CombatPlayerType::PLAYER_TYPE_NEUTRAL) && (!own || player.Side != own->Side);
  });
  return found == Players.end() ? nullptr : &*found;
}

engine::Json ArmyCombatResultData::ToHashtable() const { return engine::WriteRecord(*this); }

engine::Json CombatParticipantResultData::ToHashtable() const { return engine::WriteRecord(*this); }
