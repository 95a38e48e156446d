/*
 * Defines the records that describe lobbies to the client, and the types that the client derives
 * from them for its list and for the choice of an army. A lobby nests its squads and parties as
 * optional values, while an element of the list has just slot counts. The describe methods name
 * the fields that make up a record. A party that is absent and a default FrayPartyData both stand
 * for a free slot, so code that reads a lobby has to handle both.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/FieldType.h"

// The backend's data about battle lobbies, in which two squads of three meet for a battle.
namespace Vivu {

// The zero value belongs to no side, so a slot that has not been set up yet can't be mistaken for
// one of the left squad.
enum enFraySquad : std::int32_t { SQUAD_Unassigned, SQUAD_Left_Eastmarch, SQUAD_Right_Westmarch };

// The values count up from 0 to 5 in this order, and the records carry them. Adding a state in the
// middle would renumber those after it.
enum enFrayLifecycle : std::int32_t {
  FRAYLIFE_Forming,
  FRAYLIFE_Starting,
  FRAYLIFE_Mayhem,
  FRAYLIFE_Finished,
  FRAYLIFE_Rejected,
  FRAYLIFE_Cancelled,
};

struct FrayConstants {
  // Records with other versions are ignored.
  static constexpr std::int32_t VERSION_LobbyFormat = 15;
  static constexpr std::int32_t VERSION_SummaryFormat = 6;

  // Values of a free slot. Its commander and deck are empty.
  static constexpr std::int32_t UNASSIGNED_PlayerUid = -1;
  static constexpr std::int32_t UNASSIGNED_CommanderLevel = -1;

  static std::string_view GetStringForFrayLifecycle(enFrayLifecycle status);
};

// ---- A lobby

struct FrayPartyData {
  std::int64_t uidPlayer = FrayConstants::UNASSIGNED_PlayerUid;
  std::string playerName;
  std::string commanderId;
  std::string armyDeckId;
  std::int32_t commanderLevel = FrayConstants::UNASSIGNED_CommanderLevel;
  bool flagIsReady = false;

  // Only -1 means a free slot; a uid of 0 would count as a player.
  bool HasPlayer() const { return uidPlayer != FrayConstants::UNASSIGNED_PlayerUid; }
  // Needs all parts of an army. Level 0 is enough, while the default of -1 is not, so a player who
  // has joined without choosing an army yields false.
  bool HasArmy() const { return HasPlayer() && !commanderId.empty() && !armyDeckId.empty() && commanderLevel >= 0; }
  std::string ToString() const;
  // Compares each field, so a change of the ready flag alone makes two parties differ.
  bool operator==(const FrayPartyData&) const = default;

  // A new member has to be added to this list as well, or it is not part of the described record.
  static void describe(auto& type) {
    Fields<&FrayPartyData::uidPlayer, &FrayPartyData::playerName, &FrayPartyData::commanderId,
           &FrayPartyData::armyDeckId, &FrayPartyData::commanderLevel, &FrayPartyData::flagIsReady>(type);
  }
};

struct FraySquadData {
  // The order A, B, C is also the order of the slots from top index 0 to 2 in the popup.
  std::optional<FrayPartyData> partyA, partyB, partyC;

  std::string ToString() const;

  static void describe(auto& type) {
    Fields<&FraySquadData::partyA, &FraySquadData::partyB, &FraySquadData::partyC>(type);
  }
};

struct FrayLobbyData {
  std::int32_t verLobby = FrayConstants::VERSION_LobbyFormat;
  std::string uuidFrayId;  // also the id of its battle
  std::int64_t uidSponsor = 0;
  std::string cidContinent;
  // Milliseconds since 1970 in UTC, despite their names.
  std::int64_t tymCreatedEpochSecs = 0, tymAcquiredEpochSecs = 0, tymCompletedEpochSecs = 0;
  bool flagAcquireTimedout = false;
  bool flagAllianceOnly = false;
  std::string biomeRootName;
  // Either squad may be absent, which reads as three free slots.
  std::optional<FraySquadData> squadEastmarch, squadWestmarch;
  enFrayLifecycle frayLifecycle = FRAYLIFE_Forming;
  std::string uuidSimAppID, uuidBattleKnobId, blobCombatInitData;

  std::string ToString() const;

  static void describe(auto& type) {
    Fields<&FrayLobbyData::verLobby, &FrayLobbyData::uuidFrayId, &FrayLobbyData::uidSponsor,
           &FrayLobbyData::cidContinent, &FrayLobbyData::tymCreatedEpochSecs, &FrayLobbyData::tymAcquiredEpochSecs,
           &FrayLobbyData::tymCompletedEpochSecs, &FrayLobbyData::flagAcquireTimedout, &FrayLobbyData::flagAllianceOnly,
           &FrayLobbyData::biomeRootName, &FrayLobbyData::squadEastmarch, &FrayLobbyData::squadWestmarch,
           &FrayLobbyData::frayLifecycle, &FrayLobbyData::uuidSimAppID, &FrayLobbyData::uuidBattleKnobId,
           &FrayLobbyData::blobCombatInitData>(type);
  }
};

struct SvrParse_FrayLobbyRoot {
  // Optional, so that an answer without a lobby differs from one with a default lobby.
  std::optional<FrayLobbyData> lobbyInfo;

  static void describe(auto& type) { Fields<&SvrParse_FrayLobbyRoot::lobbyInfo>(type); }
};

// ---- The list of lobbies

struct SvrParse_FraySummaryElement {
  std::int32_t verSummary = FrayConstants::VERSION_SummaryFormat;
  std::string uuidFrayId;
  std::int64_t uidSponsor = 0;
  std::string nameSponsor;
  enFrayLifecycle frayLifecycle = FRAYLIFE_Forming;
  // The finish time stays 0 unless the record sets it. FraySummaryEntry relies on this when it
  // takes the later of the two times.
  std::int64_t tymCreatedEpochSecs = 0, tymFinishedEpochSecs = 0;  // in milliseconds, as in FrayLobbyData
  std::int32_t numSlotsInUse = 0, numSlotsTotal = 0;
  bool isAllianceOnly = false;
  std::string mapSelected;

  static void describe(auto& type) {
    using Row = SvrParse_FraySummaryElement;
    Fields<&Row::verSummary, &Row::uuidFrayId, &Row::uidSponsor, &Row::nameSponsor, &Row::frayLifecycle,
           &Row::tymCreatedEpochSecs, &Row::tymFinishedEpochSecs, &Row::numSlotsInUse, &Row::numSlotsTotal,
           &Row::isAllianceOnly, &Row::mapSelected>(type);
  }
};

struct SvrParse_FetchListResponseData {
  std::vector<SvrParse_FraySummaryElement> listFraySummary;

  static void describe(auto& type) { Fields<&SvrParse_FetchListResponseData::listFraySummary>(type); }
};

// An entry of the lobby list, prepared for display.
struct FraySummaryEntry {
  // Takes the element by value, so a caller can move it in. The texts are not updated if
  // serverSummary changes later.
  explicit FraySummaryEntry(SvrParse_FraySummaryElement summary);

  SvrParse_FraySummaryElement serverSummary;
  std::string strDate;  // when the lobby was created or finished, in local time
  // The sponsor's name, or the uid as text if the name is empty: uid 42 without a name gives "42".
  std::string strSponsorNameAndAlliance;
};

// Keeps the latest list along with the time at which it was stored. The time is 0 until the first
// update.
struct FrayDataBrowseSummaryList {
  std::vector<FraySummaryEntry> listSummaryItems;
  std::int64_t tymLastUpdated = 0;  // milliseconds of the battle clock

  void UpdateFrayListWithServerResults(std::vector<FraySummaryEntry> listReplacementData);
  // The reference stays bound to the member, so its contents change with the next update.
  const std::vector<FraySummaryEntry>& GetCurrentSummaryList() const { return listSummaryItems; }
  // The pointer leads into listSummaryItems. Don't keep it across UpdateFrayListWithServerResults,
  // which replaces the entries.
  const FraySummaryEntry* GetSummaryItem(std::string_view uuidFrayId) const;  // null: none
};

// An action: the player has chosen the army to send.
struct SelectedFrayWarPartyInfo {
  // Values that are sent for test bots.
  static constexpr const char* FAKERY_FakeCommanderId = "botFake_commanderId";
  static constexpr const char* FAKERY_FakeArmyDeckId = "botFake_armyDeckId";
  static constexpr std::int32_t FAKERY_FakeCommanderLevel = FrayConstants::UNASSIGNED_CommanderLevel;

  // Looks up the commander's level unless the id is FAKERY_FakeCommanderId.
  SelectedFrayWarPartyInfo(std::string cmdrId, std::string deckId);
  std::string ToString() const;

  std::string commanderId, armyDeckId;
  // The constructor relies on this default, since it leaves the level alone for a bot.
  std::int32_t commanderLevel = FAKERY_FakeCommanderLevel;
};

}  // namespace Vivu
