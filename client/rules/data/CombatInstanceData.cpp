/*
 * Finds players in a battle's list and turns battle results into JSON. GetOpponent builds on the
 * other lookups: the number of fighters decides whether sides matter, and the caller's own entry
 * supplies the side to compare with. The pointers lead into Players, so they hold only until that
 * vector changes.
 */
#include "client/rules/data/CombatInstanceData.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Find.h"

std::size_t CombatInstanceData::CountFighters() const {
  return static_cast<std::size_t>(std::ranges::count_if(
      Players, [](std::int64_t uid) { return uid != UID_NEUTRAL; }, &Player::Uid));
}

const CombatInstanceData::Player* CombatInstanceData::GetPlayerByUid(std::int64_t uid) const {
  return engine::Find(Players, uid, &Player::Uid);
}

const CombatInstanceData::Player* CombatInstanceData::GetOpponent(std::int64_t myUID) const {
  const auto isOther = [&](const Player& player) {
    return player.Uid != myUID && player.Uid != UID_NEUTRAL &&
           player.Type != static_cast<int>(CombatPlayerType::PLAYER_TYPE_NEUTRAL);
  };
  // With two fighters the sides are ignored, so uids 7 and 1 find each other even if both have
  // side 0.
  const Player* ownPlayer = IsBetweenTeams() ? GetPlayerByUid(myUID) : nullptr;
  const Player* enemy =
      ownPlayer ? engine::FindIf(
                      Players, [&](const Player& player) { return isOther(player) && player.Side != ownPlayer->Side; })
                : nullptr;
  return enemy ? enemy : engine::FindIf(Players, isOther);  // any other player, in duels or if the sides are not set
}

engine::Json ArmyCombatResultData::ToHashtable() const { return engine::WriteRecord(*this); }

engine::Json CombatParticipantResultData::ToHashtable() const { return engine::WriteRecord(*this); }
