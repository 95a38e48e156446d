#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/kernel/Cog.h"
#include "client/modes-extra/vivu/FrayData.h"

namespace Vivu {

class FrayApiServices;
struct FrayApiReply_WsPassThru_FindABot;
struct FrayReply;

// Fetches lobbies from the backend, and asks the backend to change them. Each operation calls back once, on the main
// thread, with whether it succeeded. Without a connection to the backend it fails.
class FrayManager : public WylCommon::Cog<FrayManager> {
 public:
  using Lobby = std::shared_ptr<const FrayLobbyData>;
  using OnQueryComplete = Hux::Action<bool>;
  using NoticeSummaryListUpdated = Hux::Action<const FrayDataBrowseSummaryList&>;
  using NoticeFrayLobbyRetrieved = Hux::Action<const std::string&>;
  // Receives an error (empty on success) and the player's choice.
  using WarPartySelectionCallback = Hux::Action<const std::string&, const SelectedFrayWarPartyInfo*>;

  static constexpr const char* FRAY_UI_NAMETAG_FRAYLOBBY = "FrayLobby";    // the feature, which can be switched off
  static constexpr const char* FRAY_UI_NAMETAG_FRAYBROWSE = "FrayBrowse";  // menu item that opens the list of lobbies

  enum enFrayMgrState { MGRSTATE_InitAwaitSystemDeps, MGRSTATE_StandardProcessing };
  enum enFrayToastings {
    FRAYTOAST_QueryPending,
    FRAYTOAST_AlreadyJoined,
    FRAYTOAST_NoArmySlots,
    FRAYTOAST_PlayersNotReady,
    FRAYTOAST_Rejected,
    FRAYTOAST_NotFound,
    FRAYTOAST_NetBusyTryLater,
    FRAYTOAST_OnlySponsorStartsScuffle,
    FRAYTOAST_DropKickExpired,
    FRAYTOAST_NoBotAvailable,
  };

  FrayManager();
  ~FrayManager() override;

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

  // ---- Known lobbies
  FrayDataBrowseSummaryList browseListData;
  NoticeSummaryListUpdated onSummaryListChanged;
  std::map<std::string, Lobby> mapFrayLobby;  // the lobbies fetched last, by id
  NoticeFrayLobbyRetrieved onFrayLobbyChanged;

  Lobby GetLocalUserSponsoredFrayIfAny() const { return lobbyInfoSponsoredFray; }  // the latest one; null: none
  Lobby GetAvailableFrayLobbyIfAny(const std::string& frayId) const;               // null: not known

  // ---- Operations
  void RequestUpdatedFrayList(OnQueryComplete onQueryComplete);
  void SponsorFray(OnQueryComplete onQueryComplete);
  void SponsorFrayFbs(OnQueryComplete onQueryComplete);  // sends and receives a memo; the reply is not stored
  void FetchLobby(const std::string& uuidFrayToFetch, OnQueryComplete onQueryComplete);
  void JoinFray(const std::string& uuidFray, std::int64_t uidPlayer, enFraySquad squadDesired,
                OnQueryComplete onQueryComplete);
  void SetArmy(const std::string& uuidFray, std::int64_t uidPlayer, const SelectedFrayWarPartyInfo& infoWarParty,
               OnQueryComplete onQueryComplete);
  void SetBiomeMap(const std::string& uuidFray, const std::string& mapRootName, OnQueryComplete onQueryComplete);
  void DropKickFrayer(const std::string& uuidFray, std::int64_t uidPlayer, OnQueryComplete onQueryComplete);
  void DisbandFray(const std::string& uuidFray, OnQueryComplete onQueryComplete);
  void EnterScuffle(const std::string& uuidFray, OnQueryComplete onQueryComplete);
  void CheckPlayerHasAvailableMarch(std::int64_t uidPlayer, OnQueryComplete onQueryComplete);
  void RetrieveAvailableBot(Hux::Action<bool, const FrayApiReply_WsPassThru_FindABot*> onQueryComplete);

  // Lets the player choose a war party. The callback of an earlier call that is still pending is dropped.
  void AsyncObtainWarPartySelection(WarPartySelectionCallback cbWarPartySelectCallback);
  static void ShowToast(enFrayToastings type);

  // ---- Periodic requests
  bool ENABLE_FRAYS = false;  // while set, the list is fetched once a minute
  bool ReadyForAction() const { return state == MGRSTATE_StandardProcessing && ENABLE_FRAYS; }
  void StandardUpdate(float dt);
  void CheckPingFbs(float dt);
  void CheckPingJson(float dt);  // call each frame: pings the lobby server every 15 seconds

 private:
  static constexpr float FETCH_DELAY = 60;
  static constexpr float PING_DELAY = 15;

  bool LocateDependencies();
  void FetchUpdatedFrayList(float dt);
  template <class Query>
  void Send(const Query& query, OnQueryComplete onQueryComplete, bool (FrayManager::*read)(const FrayReply&) = nullptr);
  bool ReadList(const FrayReply& reply);
  bool ReadSponsored(const FrayReply& reply);
  bool ReadLobby(const FrayReply& reply);
  template <class Memo>
  bool ReadMemo(const FrayReply& reply);
  void AddUpdateFrayLobbyRecord(const FrayLobbyData& lobby);
  void PurgeOldestFrayLobbyRecord();
  void HandleSetFrayWarPartyInfo(const SelectedFrayWarPartyInfo& action);
  void FinishWarPartySelection(const std::string& err, const SelectedFrayWarPartyInfo* infoWarParty);

  enFrayMgrState state = MGRSTATE_InitAwaitSystemDeps;
  float tmrDelayForLogin = 60;
  std::unique_ptr<FrayApiServices> frayApiServices;
  Lobby lobbyInfoSponsoredFray;
  WarPartySelectionCallback cbWarPartySelected;
  float tmrFetchList = FETCH_DELAY;
  float tmrPingJson = PING_DELAY;
  float tmrPingFbs = PING_DELAY;
};

}  // namespace Vivu
