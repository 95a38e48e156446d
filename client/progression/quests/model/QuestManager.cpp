/*
 * Keeps a quest running for each giver and tells the player about progress. Most events only set a
 * flag or a timestamp, and Cog_UpdateTickMain acts on them in a later frame: it starts quests,
 * reports changed goods, finds fulfilled quests and leads the player to their givers. These steps
 * share QuestGivers, which RebuildQuestGivers fills and RefreshQuests moves on to new quests.
 * Toasts take another path, from OnQuestProgress through the UI queue to SpawnQuestProgress. The
 * tick does nothing before Init or after a disconnect.
 */
#include "client/progression/quests/model/QuestManager.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/screens/QuestProgressItem.h"
#include "client/progression/tours/BT_CommanderUnlockTour.h"
#include "client/progression/tours/BT_GiverTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/BaseManager.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/RegionActions.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/QuestCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/LoginListener.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/ZindleManager.h"
#include "client/social/chat/views/RequestItemPopup.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

// Badge of the button that leads home: 1 if a quest's reward is waiting there. Updated only when the badge is created,
// which is on each visit to the map.
static int fulfilledQuest = 0;
static const JewelCount claimableQuest(
    NotificationJewel::DisplayValue::QuestClaimable, [] { return fulfilledQuest; },
    [](NotificationJewel&) {
      // Only the quest that GetNextActive picks counts, and only if the player has viewed it. A
      // fulfilled quest that was not viewed leaves the badge at 0.
      const QuestData* next = QuestUtils::GetNextActive();
      const bool isFulfilled =
          next && next->bViewed && QuestUtils::IsQuestFulfilled(LocalPlayerUtils::QuestLog(), next->questId);
      fulfilledQuest = isFulfilled ? 1 : 0;
    });

// ---- Events

QuestManager::~QuestManager() {
  // A newer manager may have replaced this one in its constructor, and its pointer has to survive.
  // The handlers below exist only if Init has run.
  if (instance_ == this) instance_ = nullptr;
  if (!bIsInitialized) return;
  Dispatcher::UnregisterHandler(this, &QuestManager::OnRegionInit);
  Dispatcher::UnregisterHandler(this, &QuestManager::OnRequestItem);
}

void QuestManager::Init() {
  // These two handlers are registered at the first Init and stay until the destructor, while the
  // listeners below are renewed at each Init.
  if (!std::exchange(bIsInitialized, true)) {
    Dispatcher::RegisterHandler(this, &QuestManager::OnRegionInit);
    Dispatcher::RegisterHandler(this, &QuestManager::OnRequestItem);
  }
  StopListening();  // the managers of the previous session may be gone
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &QuestManager::OnInventoryChanged);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestComplete, &QuestManager::OnQuestCompleted);
  Listen<BaseManager>(&BaseManager::onBuildingFinalized, &QuestManager::OnBuildingFinalizedComplete);
  Listen(LoginListener::Instance()->onDisconnected, &QuestManager::OnDisconnected);
  Listen(QuestUtils::OnQuestProgress, &QuestManager::OnQuestProgress);
  Listen(NoxTimeManager::Instance().OnHuxTick, &QuestManager::OncePerSecond);
  bConnected = true;
  // This can send StartQuest commands at once, through UpdateQuestTimer and RefreshQuests, so the
  // listeners have to be attached by now.
  RebuildQuestGivers();
}

void QuestManager::OnBuildingFinalizedComplete(const std::shared_ptr<BuildingData>&) {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return;
  // The order matters, because UpdateQuestTimer reads the log's timestamp to choose between
  // waiting and refreshing at once.
  QuestUtils::RefreshQuestUpdateTimestamp(player->qLog);
  UpdateQuestTimer();
}

void QuestManager::OnRequestItem(const RequestItemHelp&) { QuestUtils::GiveRequestItemCredit(); }

// ---- Quest givers

void QuestManager::RebuildQuestGivers() {
  const auto player = LocalPlayerUtils::PlayerData();
  // Without a faction or player data, the old list stays as it is. Init runs again once a faction
  // is chosen.
  if (LocalPlayerUtils::IsFactionless() || !player) return;
  QuestGivers.clear();
  for (const QuestGiversConfig* giver : RulesFacade::Instance().GetQuestGivers(LocalPlayerUtils::Faction())) {
    const std::string questId = QuestUtils::GetQuestIdForQuestGiver(player->qLog, giver->id);
    // A quest that is already fulfilled starts out marked as such, so CheckFulfilledQuests sees no
    // change and the player isn't led to its giver again after each login.
    QuestGivers.push_back({giver->id, questId, QuestUtils::IsQuestFulfilled(player->qLog, questId)});
  }
  ShowQuestGivers = true;
  UpdateQuestTimer();
}

void QuestManager::UpdateQuestTimer() {
  areQuestsChecked_ = false;
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return;
  // With ts = 1000, the refresh is due at 1009. A call at 1004 leaves it to the tick, which runs
  // it from 1010 on; a call at 1009 or later refreshes right away, as does a log whose ts is 0.
  if (player->qLog.ts != 0) {
    questUpdateTimestamp = player->qLog.ts + kQuestRefreshDelay;
    if (Hux::Time::NowMS() < questUpdateTimestamp) {
      bWantsQuestUpdate = true;
      return;
    }
  }
  RefreshQuests();
}

void QuestManager::RefreshQuests() {
  // Returns without notifying anybody, and the request is not kept. A later event such as
  // OnRegionInit has to ask again.
  if (!WorldManager::PrimaryContinentContext() || !LocalPlayerUtils::PlayerData()) return;
  for (QuestGiverData& giver : QuestGivers) {
    // Fetched anew for each giver, since the command sent for the previous one may have changed
    // the log.
    const QuestLog& log = LocalPlayerUtils::QuestLog();
    if (QuestUtils::IsQuestActive(log, giver.questId)) continue;
    std::string next = QuestUtils::GetNextAvailableQuest(log, giver.giverId);
    // With nothing available, the giver keeps the id of its last quest.
    if (next.empty()) continue;
    // Both fields change before the command is sent, so code that runs in response to it already
    // finds the new quest here.
    giver.questId = std::move(next);
    giver.questFulfilled = false;
    ZindleManager::TryCommand(std::make_shared<Zindle::Quest::StartQuest>(giver.questId, giver.giverId));
  }
  engine::NotifyAll("QuestManager.onQuestsUpdated", onQuestsUpdated);
}

std::string QuestManager::GetQuestIdForGiver(std::string_view giverId) const {
  const QuestGiverData* giver = engine::Find(QuestGivers, giverId, &QuestGiverData::giverId);
  return giver ? giver->questId : std::string();
}

// The pointer leads into QuestGivers and is invalid after RebuildQuestGivers. An empty id matches
// the first giver that has no quest.
QuestGiverData* QuestManager::GetQuestGiverEntityData(std::string_view questId) {
  return engine::Find(QuestGivers, questId, &QuestGiverData::questId);
}

// Counts the flags of the last check and doesn't evaluate the quests again.
std::int32_t QuestManager::GetNumFulfilledQuests() const {
  return static_cast<std::int32_t>(std::ranges::count(QuestGivers, true, &QuestGiverData::questFulfilled));
}

// ---- Notifying views

void QuestManager::ToggleQuestGivers() {
  ShowQuestGivers = !ShowQuestGivers;
  engine::NotifyAll("QuestManager.onToggleQuestGivers", onToggleQuestGivers, ShowQuestGivers);
}

void QuestManager::GiveQuestGiverCameraFocus(const std::string& questId, const std::string& giverId,
                                             const std::string& subgiverId) {
  engine::NotifyAll("QuestManager.OnQuestGiverCameraFocus", OnQuestGiverCameraFocus, questId, giverId, subgiverId);
}

void QuestManager::ReleaseQuestGiverCameraFocus(const std::string& giverId) {
  engine::NotifyAll("QuestManager.OnQuestGiverReleaseFocus", OnQuestGiverReleaseFocus, giverId);
}

// ---- Each frame

void QuestManager::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (!bIsInitialized || !bConnected) return;
  if (bWantsQuestUpdate && questUpdateTimestamp < Hux::Time::NowMS()) {
    // Cleared before the refresh, so that a new request made while it runs is kept for the next
    // frame. The inventory flag below is handled in the same way.
    bWantsQuestUpdate = false;
    RefreshQuests();
  }
  if (std::exchange(bWantsInventoryUpdate, false)) CheckInventoryQuests();
  const auto* tracker = ViewStateTracker::Instance();
  if (!tracker) return;
  // In other views the flag stays false, so the check is postponed and not lost. Quests may be
  // found fulfilled on the world map, but the player is led to the giver only in the region.
  if (!areQuestsChecked_ && (tracker->AtRegion() || tracker->AtWorld())) CheckFulfilledQuests();
  if (tracker->AtRegion() && engine::Contains(QuestGivers, /*value=*/true, &QuestGiverData::bNudgeToMe)) {
    LeadToGivers();
  }
}

void QuestManager::CheckFulfilledQuests() {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return;
  areQuestsChecked_ = true;
  for (QuestGiverData& giver : QuestGivers) {
    // A giver already marked is skipped, so each fulfilled quest sets bNudgeToMe once, although
    // OncePerSecond makes this check run again and again. The mark is removed when RefreshQuests
    // assigns the next quest.
    if (giver.questFulfilled || !QuestUtils::IsQuestAccepted(player->qLog, giver.questId) ||
        !QuestUtils::IsQuestFulfilled(player->qLog, giver.questId)) {
      continue;
    }
    giver.questFulfilled = giver.bNudgeToMe = true;
  }
}

// Leads the player to the givers of completed quests, in place of any other tour. If a celebration or the tutorial is
// running, skips these givers permanently. During BT_CommanderUnlockTour the givers wait, because that tour hides the
// HUD until its last step.
void QuestManager::LeadToGivers() {
  constexpr float kTourDelaySeconds = 1.75f;  // so that the player can read what was completed
  // The flags are still set at this point, so the tick tries again in the next frame until the
  // tour is over and the windows are closed.
  if (BT_CommanderUnlockTour::IsRunning() || UIUtils::AreWindowsOpen()) return;
  const RegionManager* region = RegionManager::Instance();
  const auto* celebration = region ? region->SkyreaverUnlockCelebrationController() : nullptr;
  const bool isBusy = (celebration && celebration->IsPlaying()) || NUEStore::Instance().GetState()->NUEActive();
  for (QuestGiverData& giver : QuestGivers) {
    // SetIfChanged has to come first: it clears the flag even when the player is busy, and that is
    // what drops the giver for good. With the operands swapped, the tour would start as soon as
    // the celebration ended.
    if (!engine::SetIfChanged(giver.bNudgeToMe, /*value=*/false) || isBusy) continue;
    TourManager::Instance().StartTour(std::make_unique<BT_GiverTour>(giver.giverId, kTourDelaySeconds));
  }
}

// ---- Quests that count goods

void QuestManager::OnInventoryChanged(std::string_view item, std::int32_t) {
  areQuestsChecked_ = false;
  const auto player = LocalPlayerUtils::PlayerData();
  // Only a flag is set, so a reward that changes ten items leads to one pass over the quests in
  // the next tick, not ten.
  if (player && QuestUtils::GetQuestWithItemRequirement(player->qLog, item)) bWantsInventoryUpdate = true;
}

void QuestManager::CheckInventoryQuests() {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return;
  const auto& rows = RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction());
  std::vector<std::pair<std::string, std::string>> changed;  // a copy, since commands may change the log
  for (const QuestData& quest : player->qLog.active) {
    const QuestsConfig* config = rows.Find(quest.questId);
    if (!config || config->type != QuestUtils::TYPE_COLLECT) continue;
    for (const auto& [item, count] : quest.requirements) {
      // The log's counter is compared with what the player owns: 12 in the log and 15 in the
      // inventory sends a command, and so does a drop to 9 after goods were spent. Equal numbers
      // send nothing.
      if (count != LocalPlayerUtils::GetInventoryCount(item)) changed.emplace_back(quest.questId, item);
    }
  }
  for (const auto& [questId, item] : changed) {
    ZindleManager::TryCommand(std::make_shared<Zindle::Quest::CompleteQuestRequirement>(questId, item));
  }
}

// ---- Toasts

void QuestManager::OnQuestProgress(const std::string& questId, const std::string& reqName, std::int32_t requirementVal,
                                   std::int32_t delta) {
  constexpr float kToastSeconds = 0.5f;
  // Comes before the check for the queue, so that quests move on even when no toast can be shown.
  UpdateQuestTimer();
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces) return;
  // The struct holds its own copies of the strings, because the queue calls SpawnQuestProgress
  // after the references passed to this method may have ended.
  surfaces->Add({this, &QuestManager::SpawnQuestProgress}, /*triggerDelay=*/0, kToastSeconds,
                SpawnQuestData{questId, reqName, requirementVal, delta},
                UISurfaceQueueManager::TriggerFlags::Immediate);
}

// Windows are recognized by their exact names, so renaming one without changing this list would
// let toasts appear over it. Without a window manager or an open popup, the result is false.
static bool IsQuestWindowOnTop() {
  const auto* windows = Hux::WindowManager::Instance();
  const auto top = windows ? windows->Peek(QueltWindowLayer::Popup()) : nullptr;
  return top && (top->name == "QuestingFlavourUIPopup" || top->name == "QuestsOverviewPopup" ||
                 top->name == "QuestingSummaryUIPopup");
}

void QuestManager::SpawnQuestProgress(const engine::Value& data, const engine::Action<>&) {
  const auto progress = data.As<SpawnQuestData>();
  // The queue makes this call, so player, rules and quest are looked up here and not taken over
  // from OnQuestProgress. If one of them is missing, the toast is dropped.
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player || NUEUtils::IsNUEOnRails() || IsQuestWindowOnTop()) return;
  const QuestsConfig* config =
      RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction()).Find(progress.questId);
  const QuestData* quest = QuestUtils::GetActiveQuestData(std::as_const(player->qLog), progress.questId);
  if (!config || !quest || config->itemCount.empty()) return;
  const std::int32_t* counter = quest->requirements.Find(progress.reqName);
  std::int32_t have = progress.requirementVal;
  // An event value of 0 is replaced by the counter in the log. If that is 0 or missing too, there
  // is no progress to show.
  if (have == 0 && counter) have = *counter;
  const std::int32_t need = config->itemCount.front();
  // Drops the toast if the goal was already exceeded before this step. With a need of 60, reaching
  // 65 by a step of 10 is shown, since the count was 55 before; reaching 75 by a step of 10 is
  // not, since it was 65.
  if (have == 0 || have - progress.delta > need) return;
  QuestProgressItem::Spawn(config->type, config->displayName, have, need, progress.delta,
                           QuestUtils::IsQuestFulfilled(player->qLog, progress.questId));
}
