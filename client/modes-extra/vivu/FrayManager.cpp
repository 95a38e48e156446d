/*
 * Keeps the client's picture of the lobbies in step with the backend. Ticks first wait for the
 * hub, its API endpoint and the portal manager, then for a login delay, and after that fetch the
 * list periodically if frays are enabled. Operations build a query and hand it to Send, which
 * posts it and lets an optional reader store the reply before the caller hears the result. Changes
 * to the list and to known lobbies are announced through events. The choice of a war party runs
 * separately, from the builder window through the dispatcher to a pending callback.
 */
#include "client/modes-extra/vivu/FrayManager.h"

#include <algorithm>
#include <utility>

#include "client/kernel/WylLogger.h"
#include "client/modes-extra/vivu/FrayBuilderControllerView.h"
#include "client/modes-extra/vivu/FrayQueries.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/PortalManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace Vivu {

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;

static constexpr std::size_t kMaxLobbies = 5;

// Defined here and not in the header, because the unique_ptr member needs the complete type of
// FrayApiServices, which the header only declares.
FrayManager::FrayManager() = default;
FrayManager::~FrayManager() = default;

void FrayManager::Cog_Prepare(WylCommon::CogManager&) {
  // Cog_Finish has to undo this with the same object and method.
  Dispatcher::RegisterHandler(this, &FrayManager::HandleSetFrayWarPartyInfo);
}

void FrayManager::Cog_Finish(WylCommon::CogManager&) {
  Dispatcher::UnregisterHandler(this, &FrayManager::HandleSetFrayWarPartyInfo);
}

// ---- Periodic requests

void FrayManager::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  // This state is final: once it is reached, the dependencies and the login delay are not checked
  // again.
  if (state == MGRSTATE_StandardProcessing) return StandardUpdate(dt);
  if (!LocateDependencies()) return;
  // Runs only while the dependencies are present. With ticks of 0.5 s the delay of 60 is used up
  // by the 120th such tick, and normal processing starts with the tick after that.
  tmrDelayForLogin -= dt;
  if (tmrDelayForLogin > 0) return;
  state = MGRSTATE_StandardProcessing;
}

bool FrayManager::LocateDependencies() {
  const Hub* hub = Hub::Instance();
  if (!hub) return false;
  // The service is kept as soon as the endpoint exists, even if the portal manager is still
  // missing. Operations need only this service, so they can work before the login delay is over.
  if (!frayApiServices && hub->ApiEndPoint()) frayApiServices = std::make_unique<FrayApiServices>(*hub->ApiEndPoint());
  return frayApiServices && hub->GetManager<PortalManager>();
}

void FrayManager::StandardUpdate(float dt) {
  // While frays are disabled the list timer stands still. Enabling them therefore brings the first
  // request after the rest of the delay, not at once.
  if (ENABLE_FRAYS) FetchUpdatedFrayList(dt);
}

// Counts `timer` down. Once it is over, restarts it with `delay` and returns true.
static bool CountDown(float& timer, float dt, float delay) {
  // Overshoot is not carried over: with 1 s left and a tick of 3 s the timer falls to -2 and
  // restarts at the full delay. A long pause thus causes one request, not several.
  timer -= dt;
  if (timer > 0) return false;
  timer = delay;
  return true;
}

void FrayManager::FetchUpdatedFrayList(float dt) {
  if (CountDown(tmrFetchList, dt, FETCH_DELAY)) RequestUpdatedFrayList({});
}

void FrayManager::CheckPingJson(float dt) {
  if (CountDown(tmrPingJson, dt, PING_DELAY)) Send(FrayQueryPing(), {});
}

void FrayManager::CheckPingFbs(float dt) {
  if (CountDown(tmrPingFbs, dt, PING_DELAY)) Send(FrayQueryPingFbs(), {}, &FrayManager::ReadMemo<FrayMemos::PingMemo>);
}

// ---- Operations

template <class Memo>
bool FrayManager::ReadMemo(const FrayReply& reply) {
  // Only whether the memo can be read counts; its content is discarded.
  return Memo::Read(reply.replyPayload).has_value();
}

// Sends `query`. The operation succeeds if the server accepts the query and `read` can use the reply.
template <class Query>
void FrayManager::Send(const Query& query, OnQueryComplete onQueryComplete,
                       bool (FrayManager::*read)(const FrayReply&)) {
  if (!onQueryComplete) onQueryComplete = [](bool) {};  // some requests have no callback
  // This failure is reported before Send returns, so callers must cope with a callback that runs
  // inside their own call.
  if (!frayApiServices) return onQueryComplete(false);
  frayApiServices->SendQuery_Post(query, [=, this](const std::string& err, const FrayReply* reply) {
    // The order matters. The reader sees only replies without an error, so a failed query leaves
    // the stored data alone, and it runs before the callback, which can therefore already use the
    // new data.
    onQueryComplete(err.empty() && reply && (!read || (this->*read)(*reply)));
  });
}

void FrayManager::RequestUpdatedFrayList(OnQueryComplete onQueryComplete) {
  Send(FrayQueryFetchList(), std::move(onQueryComplete), &FrayManager::ReadList);
}

void FrayManager::SponsorFray(OnQueryComplete onQueryComplete) {
  Send(FrayQuerySponsorFray{.uidSponsor = LocalPlayerUtils::uid(),
                            .cidContinent = LocalPlayerUtils::cid(),
                            .sponsorPlayerName = LocalPlayerUtils::Name()},
       std::move(onQueryComplete), &FrayManager::ReadSponsored);
}

void FrayManager::SponsorFrayFbs(OnQueryComplete onQueryComplete) {
  Send(FrayQuerySponsorFrayFbs(), std::move(onQueryComplete), &FrayManager::ReadMemo<FrayMemos::LobbyMemo>);
}

void FrayManager::FetchLobby(const std::string& uuidFrayToFetch, OnQueryComplete onQueryComplete) {
  Send(FrayQueryFetchLobby{.uuidFrayId = uuidFrayToFetch}, std::move(onQueryComplete), &FrayManager::ReadLobby);
}

void FrayManager::JoinFray(const std::string& uuidFray, std::int64_t uidPlayer, enFraySquad squadDesired,
                           OnQueryComplete onQueryComplete) {
  // The squad travels as the name of its enumerator, so renaming one changes what the server
  // receives. There is no reader, so success does not update mapFrayLobby; that takes a
  // FetchLobby.
  Send(FrayQueryJoinFray{.uuidFrayId = uuidFray,
                         .uidPlayer = uidPlayer,
                         .playerName = uidPlayer == LocalPlayerUtils::uid() ? LocalPlayerUtils::Name() : "",
                         .squadDesired = std::string(engine::EnumName(squadDesired))},
       std::move(onQueryComplete));
}

void FrayManager::SetArmy(const std::string& uuidFray, std::int64_t uidPlayer,
                          const SelectedFrayWarPartyInfo& infoWarParty, OnQueryComplete onQueryComplete) {
  Send(FrayQuerySetArmy{.uuidFrayId = uuidFray,
                        .uidPlayer = uidPlayer,
                        .idCommander = infoWarParty.commanderId,
                        .commanderLevel = infoWarParty.commanderLevel,
                        .idArmyDeck = infoWarParty.armyDeckId},
       std::move(onQueryComplete));
}

void FrayManager::SetBiomeMap(const std::string& uuidFray, const std::string& mapRootName,
                              OnQueryComplete onQueryComplete) {
  Send(FrayQuerySetBiome{.uuidFrayId = uuidFray, .biomeRootName = mapRootName}, std::move(onQueryComplete));
}

void FrayManager::DropKickFrayer(const std::string& uuidFray, std::int64_t uidPlayer, OnQueryComplete onQueryComplete) {
  Send(FrayQueryDropKickFrayer{.uuidFrayId = uuidFray, .uidPlayer = uidPlayer}, std::move(onQueryComplete));
}

void FrayManager::DisbandFray(const std::string& uuidFray, OnQueryComplete onQueryComplete) {
  Send(FrayQueryDisband{.uuidFrayId = uuidFray}, std::move(onQueryComplete));
}

void FrayManager::EnterScuffle(const std::string& uuidFray, OnQueryComplete onQueryComplete) {
  Send(FrayQueryEnterScuffle{.uuidFrayId = uuidFray}, std::move(onQueryComplete));
}

void FrayManager::CheckPlayerHasAvailableMarch(std::int64_t uidPlayer, OnQueryComplete onQueryComplete) {
  // The continent is the local player's, even if uidPlayer is somebody else.
  Send(FrayQueryDoesPlayerHaveMarchSlot{.uidPlayer = uidPlayer, .cidContinent = LocalPlayerUtils::cid()},
       std::move(onQueryComplete));
}

// ---- Replies

template <class Record>
static std::optional<Record> ReadPayload(const FrayReply& reply, const char* errorText) {
  // Turns a payload that cannot be read into an empty result, so that the readers can report
  // failure with a plain false. Exceptions other than RecordError pass through.
  try {
    return ReadFrayRecord<Record>(reply.replyPayload, "lobbies");
  } catch (const engine::RecordError&) {
    WylCommon::WylLogger::GetLogger<FrayManager>().ReportException(std::current_exception(), /*suppressed=*/true,
                                                                   errorText);
    return {};
  }
}

bool FrayManager::ReadList(const FrayReply& reply) {
  // An empty payload clears the list, but counts as a failure and raises no event. A malformed one
  // leaves the list as it was.
  if (reply.replyPayload.empty()) {
    browseListData.UpdateFrayListWithServerResults({});
    return false;
  }
  auto list = ReadPayload<SvrParse_FetchListResponseData>(reply, "bad/malformed fetch fray list response payload");
  if (!list) return false;
  std::vector<FraySummaryEntry> entries;
  for (SvrParse_FraySummaryElement& row : list->listFraySummary) {
    // A row in another format is skipped by itself, and the rest keep the server's order. Rows can
    // be moved from because the parsed list is local and not read again.
    if (row.verSummary == FrayConstants::VERSION_SummaryFormat) entries.emplace_back(std::move(row));
  }
  browseListData.UpdateFrayListWithServerResults(std::move(entries));
  engine::NotifyAll("FrayManager.onSummaryListChanged", onSummaryListChanged, browseListData);
  return true;
}

bool FrayManager::ReadSponsored(const FrayReply& reply) {
  const auto sponsored = ReadPayload<SvrParse_FrayLobbyRoot>(reply, "bad/malformed sponsor response payload");
  if (!sponsored) return false;
  // A readable reply without a lobby still succeeds and resets the stored one to null, so callers
  // have to check the getter's result. Neither mapFrayLobby nor its event is involved.
  lobbyInfoSponsoredFray = sponsored->lobbyInfo ? std::make_shared<FrayLobbyData>(*sponsored->lobbyInfo) : nullptr;
  return true;
}

// True means that a lobby arrived, not that it was stored: one in another format is dropped by
// AddUpdateFrayLobbyRecord.
bool FrayManager::ReadLobby(const FrayReply& reply) {
  if (reply.replyPayload.empty()) return false;
  const auto root = ReadPayload<SvrParse_FrayLobbyRoot>(reply, "bad/malformed lobby payload");
  if (!root || !root->lobbyInfo) return false;
  AddUpdateFrayLobbyRecord(*root->lobbyInfo);
  return true;
}

void FrayManager::AddUpdateFrayLobbyRecord(const FrayLobbyData& lobby) {
  // Checked before the purge, so that a lobby which will not be stored does not push out a known
  // one.
  if (lobby.verLobby != FrayConstants::VERSION_LobbyFormat) return;
  // Runs before the insertion, so the new lobby is not a candidate for removal, even if it was
  // created earliest.
  PurgeOldestFrayLobbyRecord();
  const std::string id = lobby.uuidFrayId;
  // A new object replaces the old one, so whoever still holds the earlier pointer keeps an
  // unchanged snapshot.
  mapFrayLobby[id] = std::make_shared<FrayLobbyData>(lobby);
  engine::NotifyAll("FrayManager.onFrayLobbyChanged", onFrayLobbyChanged, id);
}

// If mapFrayLobby is full, removes the oldest lobby. This also happens when new data replaces a known lobby, which
// needs no room.
void FrayManager::PurgeOldestFrayLobbyRecord() {
  // Past this check the map cannot be empty, so min_element gives an iterator that erase accepts.
  // Among lobbies created at the same time, the one with the lowest id goes.
  if (mapFrayLobby.size() < kMaxLobbies) return;
  mapFrayLobby.erase(
      std::ranges::min_element(mapFrayLobby, {}, [](const auto& entry) { return entry.second->tymCreatedEpochSecs; }));
}

FrayManager::Lobby FrayManager::GetAvailableFrayLobbyIfAny(const std::string& frayId) const {
  return engine::FindByKey(mapFrayLobby, frayId);
}

// Posts directly instead of through Send, because its callback also receives the parsed reply.
void FrayManager::RetrieveAvailableBot(Hux::Action<bool, const FrayApiReply_WsPassThru_FindABot*> onQueryComplete) {
  if (!frayApiServices) return onQueryComplete(false, nullptr);
  using Search = FrayApiQuery_WsPassThru_FindABot;
  const std::string cid = LocalPlayerUtils::cid();
  frayApiServices->SendQuery_Post(
      FrayQueryWsPassThruRequest{
          .cmdWsAction = Search::CMD_QUERY, .cidContinent = cid, .passthruApiToWs = {.cidContinent = cid}},
      [onQueryComplete](const std::string& err, const FrayReply* reply) {
        // Lives only until the lambda ends, so the callback must copy what it wants to keep from
        // the pointer.
        std::optional<FrayApiReply_WsPassThru_FindABot> found;
        if (err.empty() && reply) {
          found = ReadPayload<FrayApiReply_WsPassThru_FindABot>(*reply, "Parse FindABot reply error");
        }
        // A null pointer means that the query failed or the reply was unreadable. False with a
        // pointer means that the server answered but found no bot.
        onQueryComplete(found && found->foundBot, found ? &*found : nullptr);
      });
}

// ---- War party

void FrayManager::AsyncObtainWarPartySelection(WarPartySelectionCallback cbWarPartySelectCallback) {
  cbWarPartySelected = {};  // first, because closing an earlier window would call it
  FrayBuilderControllerView::PreludeOpeningFrayBuilderView();
  cbWarPartySelected = std::move(cbWarPartySelectCallback);
  FrayBuilderControllerView::Open([this] { FinishWarPartySelection("cancelled", nullptr); });
}

void FrayManager::HandleSetFrayWarPartyInfo(const SelectedFrayWarPartyInfo& action) {
  FinishWarPartySelection({}, &action);
}

// Calls back only once: after a choice the window closes, which would report "cancelled" as well.
void FrayManager::FinishWarPartySelection(const std::string& err, const SelectedFrayWarPartyInfo* infoWarParty) {
  // The member is emptied before the call, so a callback that starts another selection does not
  // have its new callback wiped afterwards.
  if (const auto callback = std::exchange(cbWarPartySelected, {})) callback(err, infoWarParty);
}

void FrayManager::ShowToast(enFrayToastings type) {
  // Indexed by the value of enFrayToastings, so both must keep the same order:
  // FRAYTOAST_NoArmySlots is 2 and selects ID_UI_FRAY_NOMARCH.
  static constexpr const char* kTexts[] = {"ID_UI_FRAY_QUERY_PENDING",    "ID_UI_FRAY_ALREADY_FRAYER",
                                           "ID_UI_FRAY_NOMARCH",          "ID_UI_FRAY_PLAYERS_NOT_READY",
                                           "ID_UI_FRAY_REJECTED",         "ID_UI_FRAY_NOT_FOUND",
                                           "ID_UI_FRAY_NETWORK_BUSY",     "ID_UI_FRAY_SPONSOR_STARTS",
                                           "ID_UI_FRAY_DROPKICK_EXPIRED", "ID_UI_FRAY_LOBBY_NOBOT"};
  // The unsigned type turns a negative value into a huge one, so the single comparison below
  // covers both ends.
  const auto index = static_cast<std::size_t>(type);
  ToasterManager::Toast(index < std::size(kTexts) ? kTexts[index] : "Vivu Error");
}

}  // namespace Vivu
