#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

// How battles stand that others fight, as the battle service tells those who watch from the map.

struct CombatLiveScoreQuery {
  static constexpr std::int32_t LIVESCORE_API_VERSION = 1;

  std::int32_t verLiveScoreApi = LIVESCORE_API_VERSION;
  std::string cidContinent;
  std::vector<std::string> listUuidBattleKnobIds;

  static void describe(auto& type) {
    type.field("verLiveScoreApi", &CombatLiveScoreQuery::verLiveScoreApi);
    type.field("cidContinent", &CombatLiveScoreQuery::cidContinent);
    type.field("listUuidBattleKnobIds", &CombatLiveScoreQuery::listUuidBattleKnobIds);
  }
};

struct CombatLiveScoreEntry {
  struct IdentityInfo {
    std::string cidContinent;
    std::string uuidBattleKnobId;

    static void describe(auto& type) {
      type.field("cidContinent", &IdentityInfo::cidContinent);
      type.field("uuidBattleKnobId", &IdentityInfo::uuidBattleKnobId);
    }
  };
  enum class enDeetStatus : std::int32_t { DEETSTAT_Newborn, DEETSTAT_Pending, DEETSTAT_Running, DEETSTAT_Complete };
  struct HeaderInfo {
    static constexpr std::int32_t SCORECARD_VERSION = 2;

    std::int32_t verScorecard = SCORECARD_VERSION;
    enDeetStatus statusScorecard = enDeetStatus::DEETSTAT_Newborn;
    std::int64_t utcScorecardUpdatedMillis = 0;
    std::int32_t idxSequence = 0;

    static void describe(auto& type) {
      type.field("verScorecard", &HeaderInfo::verScorecard);
      type.field("statusScorecard", &HeaderInfo::statusScorecard);
      type.field("utcScorecardUpdatedMillis", &HeaderInfo::utcScorecardUpdatedMillis);
      type.field("idxSequence", &HeaderInfo::idxSequence);
    }
  };
  using eCombatPhase = SimBridge::eCombatPhase;
  struct CombatOverview {
    std::int64_t utcMayhemBegunMillis = 0;
    float timeRemainingSecs = 0;
    eCombatPhase combatPhase = eCombatPhase::kCP_Uninitialized;

    static void describe(auto& type) {
      type.field("utcMayhemBegunMillis", &CombatOverview::utcMayhemBegunMillis);
      type.field("timeRemainingSecs", &CombatOverview::timeRemainingSecs);
      type.field("combatPhase", &CombatOverview::combatPhase);
    }
  };
  struct PlayerEntry {
    std::string uidPlayer;  // a number
    bool isPlayerHuman = false;
    float commanderHealth = 0;
    std::int32_t numStars = 0;

    static void describe(auto& type) {
      type.field("uidPlayer", &PlayerEntry::uidPlayer);
      type.field("isPlayerHuman", &PlayerEntry::isPlayerHuman);
      type.field("commanderHealth", &PlayerEntry::commanderHealth);
      type.field("numStars", &PlayerEntry::numStars);
    }
  };

  IdentityInfo identityInfo;
  HeaderInfo headerInfo;
  CombatOverview combatOverview;
  std::vector<PlayerEntry> combatantStatus;

  static void describe(auto& type) {
    type.field("identityInfo", &CombatLiveScoreEntry::identityInfo);
    type.field("headerInfo", &CombatLiveScoreEntry::headerInfo);
    type.field("combatOverview", &CombatLiveScoreEntry::combatOverview);
    type.field("combatantStatus", &CombatLiveScoreEntry::combatantStatus);
  }
};

struct CombatLiveScoreReply {
  std::int32_t verLiveScoreApi = CombatLiveScoreQuery::LIVESCORE_API_VERSION;
  std::vector<std::string> listUuidBattleKnobIds;
  std::vector<std::optional<std::string>> listLiveScoreJson;

  // One for each text, in order; null where it is missing, broken or of another version.
  std::vector<std::shared_ptr<CombatLiveScoreEntry>> GetLiveScoreEntries() const;

  static void describe(auto& type) {
    type.field("verLiveScoreApi", &CombatLiveScoreReply::verLiveScoreApi);
    type.field("listUuidBattleKnobIds", &CombatLiveScoreReply::listUuidBattleKnobIds);
    type.field("listLiveScoreJson", &CombatLiveScoreReply::listLiveScoreJson);
  }
};
