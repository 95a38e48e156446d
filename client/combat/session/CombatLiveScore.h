/*
 * Defines the records exchanged with the battle service about live scores. A query names battles
 * by their ids, and the reply holds each score as a separate JSON text, which GetLiveScoreEntries
 * turns into CombatLiveScoreEntry objects. Every record that is sent or read has a static
 * `describe` that lists its fields for the engine's record reader and writer, so a new field must
 * be added there too.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

// Scores of battles between other players. The battle service sends them to players who watch from the map.

struct CombatLiveScoreQuery {
  static constexpr std::int32_t LIVESCORE_API_VERSION = 1;

  std::int32_t verLiveScoreApi = LIVESCORE_API_VERSION;
  std::string cidContinent;
  std::vector<std::string> listUuidBattleKnobIds;

  // A template, so that one list of fields serves whatever kind of `type` the engine passes in.
  static void describe(auto& type) {
    Fields<&CombatLiveScoreQuery::verLiveScoreApi, &CombatLiveScoreQuery::cidContinent,
           &CombatLiveScoreQuery::listUuidBattleKnobIds>(type);
  }
};

struct CombatLiveScoreEntry {
  struct IdentityInfo {
    std::string cidContinent;
    std::string uuidBattleKnobId;

    static void describe(auto& type) { Fields<&IdentityInfo::cidContinent, &IdentityInfo::uuidBattleKnobId>(type); }
  };
  // The enumerators count from 0 to 3 in this order, so inserting one in the middle changes the
  // numbers of those after it.
  enum class enDeetStatus : std::int32_t { DEETSTAT_Newborn, DEETSTAT_Pending, DEETSTAT_Running, DEETSTAT_Complete };
  struct HeaderInfo {
    // GetLiveScoreEntries gives null for a score with any other number. Raising this therefore
    // drops scores still written with the old one.
    static constexpr std::int32_t SCORECARD_VERSION = 2;

    std::int32_t verScorecard = SCORECARD_VERSION;
    enDeetStatus statusScorecard = enDeetStatus::DEETSTAT_Newborn;
    std::int64_t utcScorecardUpdatedMillis = 0;
    std::int32_t idxSequence = 0;

    static void describe(auto& type) {
      Fields<&HeaderInfo::verScorecard, &HeaderInfo::statusScorecard, &HeaderInfo::utcScorecardUpdatedMillis,
             &HeaderInfo::idxSequence>(type);
    }
  };
  using eCombatPhase = SimBridge::eCombatPhase;
  struct CombatOverview {
    std::int64_t utcMayhemBegunMillis = 0;
    float timeRemainingSecs = 0;
    eCombatPhase combatPhase = eCombatPhase::kCP_Uninitialized;

    static void describe(auto& type) {
      Fields<&CombatOverview::utcMayhemBegunMillis, &CombatOverview::timeRemainingSecs, &CombatOverview::combatPhase>(
          type);
    }
  };
  struct PlayerEntry {
    std::string uidPlayer;  // a number as a string
    bool isPlayerHuman = false;
    float commanderHealth = 0;
    std::int32_t numStars = 0;

    static void describe(auto& type) {
      Fields<&PlayerEntry::uidPlayer, &PlayerEntry::isPlayerHuman, &PlayerEntry::commanderHealth,
             &PlayerEntry::numStars>(type);
    }
  };

  IdentityInfo identityInfo;
  HeaderInfo headerInfo;
  CombatOverview combatOverview;
  std::vector<PlayerEntry> combatantStatus;

  // Lists only the four parts; the fields inside each are listed by that part's own `describe`.
  static void describe(auto& type) {
    Fields<&CombatLiveScoreEntry::identityInfo, &CombatLiveScoreEntry::headerInfo,
           &CombatLiveScoreEntry::combatOverview, &CombatLiveScoreEntry::combatantStatus>(type);
  }
};

struct CombatLiveScoreReply {
  // Shares the query's constant, so both sides of the exchange start from the same version.
  std::int32_t verLiveScoreApi = CombatLiveScoreQuery::LIVESCORE_API_VERSION;
  std::vector<std::string> listUuidBattleKnobIds;
  // Each score is a text of its own, so one that cannot be parsed leaves the rest readable. An
  // element without a value stands for a missing score and keeps its place in the list.
  std::vector<std::optional<std::string>> listLiveScoreJson;

  // Returns one entry for each element of listLiveScoreJson; null if the element is missing, invalid or of another
  // version.
  std::vector<std::shared_ptr<CombatLiveScoreEntry>> GetLiveScoreEntries() const;

  static void describe(auto& type) {
    Fields<&CombatLiveScoreReply::verLiveScoreApi, &CombatLiveScoreReply::listUuidBattleKnobIds,
           &CombatLiveScoreReply::listLiveScoreJson>(type);
  }
};
