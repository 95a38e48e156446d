/*
 * Opens one screen chosen by name and then ends the tour. The constructor queues an optional trip
 * to the region, a wait of one tick, and the step that opens the screen. That step sends names
 * with "Store" in them to the store's tabs, looks up other names in a table of functions, and
 * falls back to an explaining dialog.
 */
#include "client/progression/tours/BT_OpenUITour.h"

#include <map>

#include "client/army/commanders/CommanderListPopup.h"
#include "client/economy/tradingpost/TradingPostPopup2.h"
#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"
#include "client/progression/dailies/DailyObjectivesWindow.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/region/data/BaseData.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/store/StoreManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

static void OpenTradePost() {
  const auto post = LocalPlayerUtils::HomeBase()->GetBuildingDataByClass(BuildingConfig::ORDER);
  // Without such a building nothing opens, and the tour still ends. The same holds for
  // OpenFirstQuest when no quest is active.
  if (post) TradingPostPopup2::Open(post);
}

static void OpenFirstQuest() {
  const auto& active = LocalPlayerUtils::QuestLog().active;
  if (!active.empty()) QuestingUI::HandleQuestSelection(active.front().questId, {});
}

// Opens the store at the tab in `name`, or at the tab of the store whose id is in `name`: "StoreItems", "Storepvp",
// "pvpStore".
static void OpenStoreNamed(std::string name) {
  constexpr std::string_view kStore = "Store";
  if (name.starts_with(kStore)) {
    name.erase(0, kStore.size());
  } else {
    // The caller passes only names that contain "Store", so the name has at least five characters
    // and the new size cannot drop below zero. "pvpStore" becomes "pvp".
    name.resize(name.size() - kStore.size());
  }
  const StoreTab byStore = StoreManager::GetStoreTabByStoreId(engine::ToLower(name));
  // The name of a tab wins over the id of a store: "StoreItems" leaves "Items", which is tried as
  // a tab as it is spelled. The lowercase id counts only if no tab has that name, and
  // StoreTab::Count as the result leads to the Offers tab.
  const StoreTab tab = engine::ParseEnum<StoreTab>(name).value_or(byStore);
  StoreWindow::Open(/*debugMode=*/false, tab == StoreTab::Count ? StoreTab::Offers : tab);
}

static void ExplainScreen(const std::string& name) {
  const std::string id = "ID_" + engine::ToUpper(name);
  GenericModal::Open({.title = id + "_TITLE", .msg = id + "_DESC"});
}

static void OpenScreenNamed(const std::string& name) {
  // The values are plain function pointers, so a lambda in this table must not capture anything.
  static const std::map<std::string_view, void (*)()> screens = {
      {"store", [] { StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers); }},
      {"ChatUI", &ChatPopup::Open},
      {"AllianceChatUI", &ChatPopup::OpenAtAllianceDefault},
      {"AllianceDonateUI", &ChatPopup::OpenAtAllianceDonate},
      {"AllianceHelpUI", &ChatPopup::OpenAtAllianceHelp},
      {"CommanderUI", [] { CommanderListPopup::Open(); }},
      {"QuestUI", &OpenFirstQuest},
      {"EventCenter", [] { EventCenterPopup::Open(false); }},
      {"DailyObjectives", &DailyObjectivesWindow::Open},
      {"TradePost", &OpenTradePost},
      {"AvE", &AvEBriefingRoomControllerView::Open},
      {"max_build_queues", [] { BuildQueueModal::Open(BuildQueueModal::Style::QueuesFull); }}};
  if (engine::ContainsText(name, "Store")) return OpenStoreNamed(name);
  const auto openScreen = engine::FindByKey(screens, name);
  if (openScreen) return openScreen();
  ExplainScreen(name);
}

namespace {

class BT_OpenUI : public BTBehavior {
 public:
  explicit BT_OpenUI(std::string name) : name_(std::move(name)) {}
  Status Update() override {
    OpenScreenNamed(name_);
    // Ends the tour on the same tick, so the screen is opened only once.
    return Status::Abort;
  }

 private:
  const std::string name_;
};

}  // namespace

BT_OpenUITour::BT_OpenUITour(const std::string& UIName) {
  // Only these two names bring the player to the region first. The other screens open wherever he
  // is.
  if (UIName == "TradePost" || UIName == "QuestUI") Add<BT_AutoGoToRegion>();
  // With a count of 1, the first tick only counts and the second one succeeds, so the screen never
  // opens on the tour's first tick.
  Add<BT_OpenUIWaitTick>(1);
  Add<BT_OpenUI>(UIName);
}
