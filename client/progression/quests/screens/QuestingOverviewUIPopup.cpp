/*
 * Shows the player's active quests as rows built from a template, with up to four requirements in
 * a row and a button that leads to the quest giver. SetupWindow unpacks the data that Open packed,
 * loads the template and lets Refresh fill the grid. Taps and navigation end in ClosePopup, which
 * plays the opening tween backwards; OnCloseFinished then runs the caller's callback and closes
 * the window. The navigation handlers start this closing first and send the map to its target
 * while the list is still sliding out.
 */
#include "client/progression/quests/screens/QuestingOverviewUIPopup.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/progression/events/EventsPopup.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(QuestGoToButton, engine::Component);
REGISTER_CLASS(QuestingOverviewUIPopup, NoxPopup);

void QuestingOverviewUIPopup::Open(const Hux::Action<>& onConfirm) {
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  // SetupWindow asks for exactly this type, a shared_ptr to InitInfo, so the two places must
  // change together.
  info->data = std::make_shared<InitInfo>(InitInfo{onConfirm});
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), NAME, info);
}

void QuestingOverviewUIPopup::SetupWindow() {
  NoxPopup::SetupWindow();
  const auto windowInfo = Hux::Window::InitInfo();
  const auto* data = windowInfo ? windowInfo->data.GetIf<std::shared_ptr<InitInfo>>() : nullptr;
  if (!windowInfo) engine::log::Error("QuestingOverviewUIPopup > SetupWindow > initData is missing.");
  if (windowInfo && !data)
    engine::log::Error("QuestingOverviewUIPopup > SetupWindow > initInfo data structure missing.");
  // Attached before the check for data, so that a popup opened without data can still be closed by
  // a tap.
  toolkit::Listener::Get(*panelTarget).onClick = {this, &QuestingOverviewUIPopup::HandleAnyClick};
  toolkit::Listener::Get(*tab).onClick = {this, &QuestingOverviewUIPopup::HandleAnyClick};
  eventList->from.x -= ScreenRatioManager::Instance().LeftMarginPixels();
  if (!data) return;
  initInfo = *data;
  questItem = BundleManager::Load("UI/Popups/QuestOverviewItem");
  Refresh();
}

void QuestingOverviewUIPopup::Refresh() {
  // Clearing first keeps a second call from doubling the rows. Without player data the grid stays
  // empty.
  UIHelper::DestroyChildren(eventGrid);
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return;
  for (const QuestData& quest : player->qLog.active) InitQuestItem(quest);
  eventScroll->ResetPosition();
}

void QuestingOverviewUIPopup::InitQuestItem(const QuestData& quest) {
  constexpr std::size_t kSlots = 4;
  const QuestsConfig* config = QuestUtils::ConfigOf(quest.questId);
  // Quests without a config, or with "Temp" anywhere in their id, get no row.
  if (!config || engine::ContainsText(quest.questId, "Temp")) return;
  engine::SceneObject* item = UIHelper::AddChild(eventGrid, questItem);
  Hux::Util::FindComponent<toolkit::Label>(item, "QuestName")->SetText(config->FlavorName());
  for (std::size_t i = 0; i < kSlots; ++i) {
    // The template numbers its slots from 1, so item 0 goes to "QuestReqRow1". A quest with two
    // items shows slots 1 and 2 and hides 3 and 4; a fifth item would not be shown.
    engine::SceneObject* slot = Hux::Util::GetObjectExactMatch(item, fmt::format("QuestReqRow{}", i + 1));
    slot->SetActive(i < config->items.size());
    if (i >= config->items.size()) continue;
    auto* row = slot->Get<QuestReqRow>();
    // An item without an entry in the requirements counts as progress 0.
    const std::int32_t* have = quest.requirements.Find(config->items[i]);
    row->Initialize(config->items[i], i < config->itemCount.size() ? config->itemCount[i] : 0, config->type,
                    static_cast<int>(i), have ? *have : 0, quest,
                    i < config->overrideItemIcons.size() ? config->overrideItemIcons[i] : "");
    row->OnClickFind += {this, &QuestingOverviewUIPopup::OnClickFind};
  }
  engine::SceneObject* goTo = Hux::Util::GetObjectExactMatch(item, "GoToButton");
  // The click handler receives just the tapped object, so the button itself has to carry the quest
  // id.
  goTo->GetOrAdd<QuestGoToButton>().QuestId = quest.questId;
  toolkit::Listener::Get(*goTo).onClick = {this, &QuestingOverviewUIPopup::OnGoTo};
}

// ---- Closing

void QuestingOverviewUIPopup::ClosePopup() {
  // A second tap during the slide stops here; otherwise OnCloseFinished would be registered twice
  // and the callback would run twice.
  if (std::exchange(isClosing_, true)) return;
  eventList->onFinished += {this, &QuestingOverviewUIPopup::OnCloseFinished};
  eventList->PlayReverse();
}

void QuestingOverviewUIPopup::OnCloseFinished() {
  const auto answer = std::make_shared<Hux::WindowInitInfo>();
  answer->data = true;
  if (initInfo && initInfo->confirmationCallback) initInfo->confirmationCallback();
  CloseWindow(answer);
}

// ---- Navigation

void QuestingOverviewUIPopup::OnGoTo(engine::SceneObject* tapped) {
  const auto* button = tapped->Get<QuestGoToButton>();
  if (!button) return engine::log::Info("No QuestGoToButton component");
  ClosePopup();
  std::string giver = button->GiverId;
  // A giver set on the button wins; otherwise the log, as it is at the time of the tap, supplies
  // the quest's giver.
  const QuestData* quest = QuestUtils::GetActiveQuestData(LocalPlayerUtils::QuestLog(), button->QuestId);
  if (giver.empty() && quest) giver = quest->giverId;
  HomeMapController::RegionFindItem(giver, "MeetGiver");
}

void QuestingOverviewUIPopup::OnClickFind(QuestReqRow* row) {
  const QuestsConfig* config = QuestUtils::ConfigOf(row->QuestData.questId);
  const auto index = static_cast<std::size_t>(row->ReqIndex());
  ClosePopup();
  QuestViewUtils::FindQuestItem(nullptr, config, index);
}

void QuestingOverviewUIPopup::OnGoToDisplayable(const std::string& id) {
  ClosePopup();
  HomeMapController::RegionFindItem(id, "Collect");
}

// ---- Events

std::int32_t QuestingOverviewUIPopup::GetRank(const Hux::Zentro::EventsEvent& event) {
  return EventsPopup::GetRank(event);
}
