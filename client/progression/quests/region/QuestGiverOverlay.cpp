/*
 * Shows a bubble above a giver, picks its look from the state of quests, challenges or the
 * campaign, and turns a tap on it into an action. ComputeState derives the look and the quest id
 * from the giver's id; UpdateState runs it on events and on the tick, and calls SetState when the
 * result differs. ComponentDidUpdate then has Refresh bring the bubble in line. Placement has its
 * own path: WorldPos gives the spot, and uiHelper moves the bubble there, also when the camera
 * moves or the screen is resized.
 */
#include "client/progression/quests/region/QuestGiverOverlay.h"

#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/events/ChallengeManager.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/region/overlay/GuitarPick.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/sdk/events/EventsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;

static bool IsHerald(std::string_view giverId) { return engine::ContainsText(giverId, "Challenge"); }
static bool IsCampaign(std::string_view giverId) { return engine::ContainsText(giverId, "Campaign"); }

// ---- State of the bubble

static GuitarPickState GetChallengePickState() {
  // The order of the checks is the priority: with 1 unseen challenge and 3 unclaimed rewards, the
  // bubble shows ChallengeNew, and the rewards get their turn once nothing is unseen.
  if (ChallengeManager::GetUnseenCount() + AchievementUtils::GetUnseenCount() > 0) return GuitarPickState::ChallengeNew;
  if (ChallengeManager::GetTotalUnclaimedRewardCount() + AchievementUtils::GetUnclaimedCount() > 0) {
    return GuitarPickState::ChallengeFulfilled;
  }
  const bool isAnyActive =
      !ChallengeManager::GetActiveChallenges().empty() || AchievementUtils::GetActiveAchievementsCount() > 0;
  return isAnyActive ? GuitarPickState::ChallengeActive : GuitarPickState::None;
}

static GuitarPickState GetCampaignPickState() {
  auto* campaign = CampaignManager::Instance();
  if (!campaign) return GuitarPickState::None;
  // Asked before Complete(), so a finished campaign still has a bubble while there is something to
  // collect.
  if (campaign->CanCollect()) return GuitarPickState::CampaignCanCollect;
  return campaign->Complete() ? GuitarPickState::None : GuitarPickState::CampaignIdle;
}

static std::string FindQuestId(std::string_view giverId) {
  const auto player = LocalPlayerUtils::PlayerData();
  return player ? QuestUtils::GetQuestIdForQuestGiver(player->qLog, giverId) : std::string();
}

static GuitarPickState GetQuestPickState(const std::string& questId) {
  if (questId.empty()) return GuitarPickState::None;
  const QuestLog& log = LocalPlayerUtils::QuestLog();
  // Comes first, so a quest whose goals are already met still shows as pending until it is
  // accepted.
  if (!QuestUtils::IsQuestAccepted(log, questId)) return GuitarPickState::QuestPending;
  return QuestUtils::IsQuestFulfilled(log, questId) ? GuitarPickState::QuestFulfilled : GuitarPickState::QuestActive;
}

GuitarPickState QuestGiverOverlay::GetGuitarPickState(std::string_view giverId) {
  if (IsHerald(giverId)) return GetChallengePickState();
  return IsCampaign(giverId) ? GetCampaignPickState() : GetQuestPickState(FindQuestId(giverId));
}

QuestGiverOverlayState QuestGiverOverlay::ComputeState(std::string_view giverId) {
  const bool hasQuests = !IsHerald(giverId) && !IsCampaign(giverId);
  return {GetGuitarPickState(giverId), hasQuests ? FindQuestId(giverId) : ""};
}

QuestGiverOverlay::QuestGiverOverlay(const Properties& props) {
  // The first render already reads the state, so it is set directly here and not through SetState.
  state = std::make_shared<const State>(ComputeState(props.giverId));
}

ReactiveViewLayer::ElementPtr QuestGiverOverlay::Render() {
  auto root = GetComponentRoot();
  if (state->guitarPickState != GuitarPickState::None) {
    root->Add(Prefab("Overlay", "UI/SharedComponents/GuitarPicks2", GOP(), Flags::LoadPrefabSync));
  }
  return root;
}

void QuestGiverOverlay::ComponentDidMount() {
  // Created before the listeners are added, since UpdateBubblePosition does nothing without it.
  uiHelper.emplace(
      *worldCamera, *uiCamera, [this] { return WorldPos(); }, refGameObject);
  Listen(NoxTimeManager::Instance().OnHuxTick, &QuestGiverOverlay::UpdateState);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &QuestGiverOverlay::Tick);
  Listen(FromScreen::OnResize(), &QuestGiverOverlay::UpdateBubblePosition);
  if (IsHerald(props->giverId)) {
    using Hux::Zentro::EventsManager;
    Listen<EventsManager>(&EventsManager::DataChanged, &QuestGiverOverlay::UpdateState);
    Listen<EventsManager>(&EventsManager::OnRewardClaimed, &QuestGiverOverlay::UpdateState);
    Listen<EventsManager>(&EventsManager::OnEventReport, &QuestGiverOverlay::UpdateState);
  }
  // The campaign ship gets no listeners of its own: its state is recomputed on the tick alone.
  if (!IsHerald(props->giverId) && !IsCampaign(props->giverId)) ListenToQuests();
  Refresh();
}

void QuestGiverOverlay::ListenToQuests() {
  Listen(QuestUtils::OnQuestProgress, &QuestGiverOverlay::OnQuestProgress);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestAccept, &QuestGiverOverlay::OnQuest);
  Listen<PlayerDataManager>(&PlayerDataManager::onQuestComplete, &QuestGiverOverlay::OnQuest);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &QuestGiverOverlay::OnInventoryChange);
  Listen(QuestManager::onQuestsUpdated, &QuestGiverOverlay::UpdateState);
}

void QuestGiverOverlay::OnQuest(const std::string& questId) {
  // Compares with the quest shown last. One that has just become the giver's has another id and is
  // picked up by onQuestsUpdated or the tick instead.
  if (questId == state->questId) UpdateState();
}

void QuestGiverOverlay::UpdateState() {
  const State newState = ComputeState(props->giverId);
  // Without this comparison, the view would render anew at each tick.
  if (newState == *state) {
    UpdateBubblePosition();  // the giver's model may have loaded late
  } else {
    SetState(newState);
  }
}

void QuestGiverOverlay::Refresh() {
  // While the state is None, Render adds no bubble, so there is nothing to set.
  if (!pick_) return;
  auto* bubble = pick_->Get<GuitarPick>();
  bubble->SetState(state->guitarPickState);
  // A larger z gives a lower layer: 12.7 is cut to 12 and becomes -12, while 3.2 becomes -3.
  bubble->SetDepthLayer(-static_cast<int>(WorldPos().z));
  UpdateBubblePosition();
}

// ---- Position

Vector3 QuestGiverOverlay::WorldPos() {
  SceneObject* giver = RegionGameObjectStore::Instance().Get(props->giverId);
  if (const SceneObject* target = giver ? Hux::Util::GetObjectExactMatch(giver, "UIOverlayTarget") : nullptr) {
    return target->Position();
  }
  // Reached while the model is absent or has no "UIOverlayTarget". try_emplace reports whether the
  // entry is new, so the position is looked up once per giver and then reused. A giver at (4, 1,
  // 7) gets its bubble at (4, 3, 7).
  const auto [kept, isNew] = GiverWorldPositions.try_emplace(props->giverId);
  if (isNew) {
    kept->second = QuestViewUtils::GetGiverPosition(props->giverId).value_or(Vector3(0)) + Vector3(0, 2, 0);
  }
  return kept->second;
}

void QuestGiverOverlay::Tick() {
  const GroundCameraDirector* camera = RegionManager::ActiveCameraDirector();
  // Skips the work in frames where the camera rests, as the spot on the screen then stays the
  // same.
  if (camera && camera->IsMoving()) UpdateBubblePosition();
}

void QuestGiverOverlay::UpdateBubblePosition() {
  if (!pick_ || !uiHelper) return;
  uiHelper->SetPosition(*pick_, Vector3(0));
}

// ---- Taps

void QuestGiverOverlay::OnGuitarPickChanged(SceneObject* pick) {
  // Runs again when the bubble is replaced, because a new object has no handlers yet; `pick` may
  // be null when there is none.
  SceneObject* container = pick ? pick->Find("container") : nullptr;
  if (!container) return;
  toolkit::Listener& listener = toolkit::Listener::Get(*container);
  listener.onClick += {this, &QuestGiverOverlay::OnTap};
  listener.onDragStart += {this, &QuestGiverOverlay::OnDragStart};
}

// Lets a drag that begins on the bubble move the scene.
void QuestGiverOverlay::OnDragStart(SceneObject*) {
  if (auto* input = InputManager::Instance()) input->ClearFilter();
}

void QuestGiverOverlay::OnTap(SceneObject* bubble) {
  // Set before the dispatch, so that it is in place when the tap is handled.
  DooberManager::LastTappedWorldUiPos = bubble->Position();
  AudioClick::Play();
  // For the herald and the ship, questId is empty, and giverId alone tells who was tapped.
  Dispatcher::Dispatch(QuestGiverTapped{state->questId, props->giverId});
}
