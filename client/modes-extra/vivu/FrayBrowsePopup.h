/*
 * Declares the window that lists lobbies and the component for one of its rows. The describe
 * functions tie the fields and click handlers to names, through which the window's layout can
 * reach them. Handlers and callbacks change the selection, the pending flags and the dirty flag;
 * OnUpdate turns these into what is on screen. The window borrows its manager, which may be null,
 * and subscribes to it between SetupWindow and TeardownWindow.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/modes-extra/vivu/FrayManager.h"
#include "client/modes-extra/vivu/FrayRows.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

namespace Vivu {

struct FrayBrowseFrayListScrollItem : engine::Component {
  engine::Ref<toolkit::Label> LabelSponsorName, LabelDateCreated, LabelFrayID, LabelStatus, LabelMap, LabelPartyFill;
  engine::Ref<engine::SceneObject> SelectionBorder;

  static void describe(auto& type) {
    using Item = FrayBrowseFrayListScrollItem;
    Fields<&Item::LabelSponsorName, &Item::LabelDateCreated, &Item::LabelFrayID, &Item::LabelStatus, &Item::LabelMap,
           &Item::LabelPartyFill, &Item::SelectionBorder>(type);
  }
};

// Lists the battle lobbies. The player can look into one, or open a new one.
class FrayBrowsePopup : public NoxPopup {
 public:
  static Hux::WindowInfoPtr Open() { return Show<FrayBrowsePopup>(); }

  void SetupWindow() override;
  void TeardownWindow() override;
  void ClosePopup();
  // Covers both kinds of request. Each flag is set just before its request and cleared in its
  // callback, whether or not the request succeeded.
  bool HavePendingNetOps() const { return flagPendingListRefresh || flagPendingSponsorRequest; }

  static void describe(auto& type) {
    using Popup = FrayBrowsePopup;
    Fields<&Popup::GridFrayListItems, &Popup::SpinnerNetOps, &Popup::RowTemplate, &Popup::ButtonSponsorFray,
           &Popup::ButtonViewFray, &Popup::ButtonRefreshList>(type);
    // The handlers are bound by these strings, so renaming a method must leave its string as it is
    // or change its users too.
    type.method("OnClickSponsorFray", &Popup::OnClickSponsorFray);
    type.method("OnClickViewFrayLobby", &Popup::OnClickViewFrayLobby);
    type.method("OnClickRequestLatest", &Popup::OnClickRequestLatest);
  }

 protected:
  void OnUpdate() override;

 private:
  // Interval of the automatic refresh in ms. FindSponsored uses a shorter one of its own and does
  // not move this timer.
  static constexpr std::int64_t FETCH_DELAY_MILLIS = 31000;

  // A lobby that the player has opened, and that is not in the list yet.
  struct UnlistedLobby {
    std::string uuidFrayId;
    std::int64_t nextFetch = 0;  // time of the next refresh, in ms
    std::int64_t deadline = 0;   // for refreshes, in ms
  };

  void OnClickSponsorFray();
  void OnClickViewFrayLobby();
  // Forcing skips the timer but not the check for pending requests, and it puts off the next
  // automatic refresh.
  void OnClickRequestLatest() { DoAutoListRefreshIfNeeded(true); }
  void OnFraySelectClick(engine::SceneObject* row);

  void DoAutoListRefreshIfNeeded(bool force);
  void RequestList();
  void OnListFetched(bool hasSucceeded);
  void OnSummaryListChanged(const FrayDataBrowseSummaryList& browseData);
  void OnSponsored(bool hasSucceeded);
  void FindSponsored();

  void RebuildFrayScrollList();
  void FreshenButtonState();

  engine::Ref<engine::SceneObject> GridFrayListItems, SpinnerNetOps;
  engine::Held<engine::SceneObject> RowTemplate;
  engine::Ref<toolkit::Button> ButtonSponsorFray, ButtonViewFray, ButtonRefreshList;

  // Null until SetupWindow, and afterwards too if no game is running.
  FrayManager* mgrFray = nullptr;
  // Optional because it needs the grid and the row template, which are put to use only in
  // SetupWindow.
  std::optional<FrayRows<FrayBrowseFrayListScrollItem>> rows;
  // Guards OnUpdate, which would otherwise use the manager and the rows before they are set.
  bool flagSetupComplete = false;
  bool flagFrayListDirty = false;
  std::int64_t tymNextRefreshFetch = -1;  // in milliseconds
  // An id rather than an index, so the selection survives sorting and refreshes.
  std::string selectedFrayId;             // empty: none
  // Empty when no new lobby is awaited. It is set after a successful sponsor request and reset
  // once the lobby shows up in the list.
  std::optional<UnlistedLobby> sponsoredFrayUuidNeedFetchSummary;
  bool flagPendingListRefresh = false;
  bool flagPendingSponsorRequest = false;
};

}  // namespace Vivu
