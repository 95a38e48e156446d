/*
 * Shows the manager's list of lobbies and keeps it fresh while the window is open. Events and
 * replies do not redraw anything themselves: they set flagFrayListDirty, and OnUpdate rebuilds the
 * rows and buttons once in the next frame. Fetches come from a timer, from the refresh button and,
 * after the player has opened a lobby, from FindSponsored. The two pending flags keep list and
 * sponsor requests from overlapping.
 */
#include "client/modes-extra/vivu/FrayBrowsePopup.h"

#include <algorithm>
#include <tuple>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/modes-extra/vivu/FrayLobbyPopup.h"
#include "client/ui/window/MakeClosingData.h"
#include "client/world/map/MenuAction.h"

namespace Vivu {

REGISTER_CLASS(FrayBrowseFrayListScrollItem, engine::Component);
REGISTER_CLASS(FrayBrowsePopup, NoxPopup);

static const MenuAction browse(FrayManager::FRAY_UI_NAMETAG_FRAYBROWSE,
                               [](const MenuTap&) { FrayBrowsePopup::Open(); });

void FrayBrowsePopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, "");
  NoxPopup::SetupWindow();
  // The buttons stay off until the first OnUpdate after a complete setup. If there is no manager,
  // the early return leaves flagSetupComplete false, so they are not enabled and mgrFray is not
  // used by OnUpdate.
  for (const auto& button : {ButtonSponsorFray, ButtonViewFray, ButtonRefreshList}) button->SetEnabled(false);
  mgrFray = FrayManager::GetInstance();
  if (!mgrFray) return;  // no game is running
  mgrFray->onSummaryListChanged += {this, &FrayBrowsePopup::OnSummaryListChanged};
  rows.emplace(*GridFrayListItems, RowTemplate,
               Hux::Action<engine::SceneObject*>(this, &FrayBrowsePopup::OnFraySelectClick));
  flagSetupComplete = flagFrayListDirty = true;
  DoAutoListRefreshIfNeeded(/*force=*/true);
}

void FrayBrowsePopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  if (mgrFray) mgrFray->onSummaryListChanged -= {this, &FrayBrowsePopup::OnSummaryListChanged};
}

void FrayBrowsePopup::ClosePopup() { CloseWindow(Hux::MakeClosingData(true)); }

void FrayBrowsePopup::OnUpdate() {
  if (!flagSetupComplete) return;
  // The flag is cleared before the rebuild, so a change reported during it is kept for the next
  // frame.
  if (std::exchange(flagFrayListDirty, false)) {
    RebuildFrayScrollList();
    FreshenButtonState();
  }
  DoAutoListRefreshIfNeeded(/*force=*/false);
  FindSponsored();
  // Comes last so that a request started by either of the two calls above shows the spinner in the
  // same frame.
  SpinnerNetOps->SetActive(HavePendingNetOps());
}

// ---- The list

void FrayBrowsePopup::DoAutoListRefreshIfNeeded(bool force) {
  const std::int64_t now = Hux::Time::NowMS();
  if (!force && now < tymNextRefreshFetch) return;
  // The timer moves on before the check for pending requests. A busy attempt thus also waits a
  // full interval, and the automatic refresh does not repeat its toast each frame. At 100000 ms
  // the next one is due at 131000.
  tymNextRefreshFetch = now + FETCH_DELAY_MILLIS;
  if (HavePendingNetOps()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_NetBusyTryLater);
  RequestList();
}

void FrayBrowsePopup::RequestList() {
  // Set before the request goes out, so that a callback that came at once would clear it rather
  // than be overwritten.
  flagPendingListRefresh = true;
  FreshenButtonState();
  mgrFray->RequestUpdatedFrayList({this, &FrayBrowsePopup::OnListFetched});
}

// The result is ignored: a failed fetch must also end the wait, or the spinner would stay and no
// further request could start.
void FrayBrowsePopup::OnListFetched(bool) {
  flagPendingListRefresh = false;
  flagFrayListDirty = true;
}

void FrayBrowsePopup::OnSummaryListChanged(const FrayDataBrowseSummaryList& browseData) {
  // A lobby that has left the list can't stay selected, or the view button would open one that is
  // gone.
  if (!browseData.GetSummaryItem(selectedFrayId)) selectedFrayId.clear();
  flagFrayListDirty = true;
}

static auto SortKey(const FraySummaryEntry& entry) {
  const SvrParse_FraySummaryElement& row = entry.serverSummary;
  // The tuple holds references into the entry and is meant only for comparing during the sort. The
  // id comes last to give lobbies that agree in all else a fixed order, so rows don't jump between
  // refreshes.
  return std::tie(row.frayLifecycle, row.nameSponsor, row.tymCreatedEpochSecs, row.uuidFrayId);
}

void FrayBrowsePopup::RebuildFrayScrollList() {
  // A reference, not a copy: the sort reorders the manager's own list.
  std::vector<FraySummaryEntry>& items = mgrFray->browseListData.listSummaryItems;
  std::ranges::sort(items, {}, SortKey);
  rows->Show(items, [this](FrayBrowseFrayListScrollItem& row, const FraySummaryEntry& entry) {
    const SvrParse_FraySummaryElement& summary = entry.serverSummary;
    row.LabelSponsorName->SetText(entry.strSponsorNameAndAlliance);
    row.LabelDateCreated->SetText(entry.strDate);
    row.LabelFrayID->SetText(summary.uuidFrayId);
    row.LabelStatus->SetText(FrayConstants::GetStringForFrayLifecycle(summary.frayLifecycle));
    row.LabelMap->SetText(summary.mapSelected);
    row.LabelPartyFill->SetText(fmt::format("{}/{}", summary.numSlotsInUse, summary.numSlotsTotal));
    row.SelectionBorder->SetActive(summary.uuidFrayId == selectedFrayId);
    return summary.uuidFrayId;
  });
}

void FrayBrowsePopup::FreshenButtonState() {
  // Pending requests do not disable any button. The click handlers check for them and answer with
  // a toast.
  ButtonViewFray->SetEnabled(!selectedFrayId.empty());
  ButtonRefreshList->SetEnabled(true);
  ButtonSponsorFray->SetEnabled(true);
}

// ---- Player actions

void FrayBrowsePopup::OnFraySelectClick(engine::SceneObject* row) {
  const auto* identifier = row->Get<ButtonIdentifier>();
  if (!identifier || identifier->id.empty()) return;
  // The click may come from a row whose lobby has since left the list; that clears the selection.
  // Rows show their border only when rebuilt, hence the dirty flag.
  selectedFrayId = mgrFray->browseListData.GetSummaryItem(identifier->id) ? identifier->id : "";
  flagFrayListDirty = true;
}

void FrayBrowsePopup::OnClickViewFrayLobby() {
  if (!selectedFrayId.empty()) FrayLobbyPopup::Open(selectedFrayId);
}

void FrayBrowsePopup::OnClickSponsorFray() {
  if (HavePendingNetOps()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_QueryPending);
  if (!ClientCommanderUtils::HasFreeMarch()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_NoArmySlots);
  flagPendingSponsorRequest = true;
  FreshenButtonState();
  mgrFray->SponsorFray({this, &FrayBrowsePopup::OnSponsored});
}

void FrayBrowsePopup::OnSponsored(bool hasSucceeded) {
  constexpr std::int64_t kTimeoutMS = 30'000;
  flagPendingSponsorRequest = false;
  flagFrayListDirty = true;
  // Clearing the old selection lets FindSponsored select the new lobby; it leaves a selection made
  // after this point alone.
  selectedFrayId.clear();
  const FrayManager::Lobby lobby = mgrFray->GetLocalUserSponsoredFrayIfAny();
  // A next fetch at 0 is already due, so the first quick refresh starts as soon as no request is
  // pending. The deadline lies 30 seconds ahead.
  if (hasSucceeded && lobby)
    sponsoredFrayUuidNeedFetchSummary = {lobby->uuidFrayId, 0, Hux::Time::NowMS() + kTimeoutMS};
}

// Selects the player's new lobby once it is in the list, unless the player has selected another one. Until the lobby
// appears or its deadline has passed, refreshes the list more often.
void FrayBrowsePopup::FindSponsored() {
  constexpr std::int64_t kFetchIntervalMS = 2000;
  // While a request is pending there is nothing new to look for, and another fetch would overlap
  // with it.
  if (!sponsoredFrayUuidNeedFetchSummary || HavePendingNetOps()) return;
  UnlistedLobby& lobby = *sponsoredFrayUuidNeedFetchSummary;
  const std::int64_t now = Hux::Time::NowMS();
  if (mgrFray->browseListData.GetSummaryItem(lobby.uuidFrayId)) {
    if (selectedFrayId.empty()) selectedFrayId = lobby.uuidFrayId;
    flagFrayListDirty = true;
    sponsoredFrayUuidNeedFetchSummary.reset();
  } else if (now >= lobby.nextFetch && now <= lobby.deadline) {
    // Counted from now, so a slow reply delays later fetches instead of piling them up. With
    // prompt replies they go out at about 0, 2, 4 seconds and so on up to 30. After the deadline
    // the entry is kept, so an ordinary refresh can still find the lobby and select it.
    lobby.nextFetch = now + kFetchIntervalMS;
    RequestList();
  }
}

}  // namespace Vivu
