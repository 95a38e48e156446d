#include "client/progression/quests/region/QuestGiverOverlay.h"

#include <algorithm>
#include <cmath>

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
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/input/InputManager.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;

static bool IsHerald(std::string_view giverId) { return giverId.find("Challenge") != std::string_view::npos; }
static bool IsCampaign(std::string_view giverId) { return giverId.find("Campaign") != std::string_view::npos; }

// ---- State of the bubble

static GuitarPickState StateOfChallenges() {
  if (ChallengeManager::GetUnseenCount() + AchievementUtils::GetUnseenCount() > 0) return GuitarPickState::ChallengeNew;
  if (ChallengeManager::GetTotalUnclaimedRewardCount() + AchievementUtils::GetUnclaimedCount() > 0) {
    return GuitarPickState::ChallengeFulfilled;
  }
  const bool isAnyOn =
      !ChallengeManager::GetActiveChallenges().empty() || AchievementUtils::GetActiveAchievementsCount() > 0;
  return isAnyOn ? GuitarPickState::ChallengeActive : GuitarPickState::None;
}

static GuitarPickState StateOfCampaign() {
  auto* campaign = CampaignManager::Instance();
  if (!campaign) return GuitarPickState::None;
  if (campaign->CanCollect()) return GuitarPickState::CampaignCanCollect;
  return campaign->Complete() ? GuitarPickState::None : GuitarPickState::CampaignIdle;
}

static std::string QuestOf(std::string_view giverId) {
  const auto player = LocalPlayerUtils::PlayerData();
  return player ? QuestUtils::GetQuestIdForQuestGiver(player->qLog, giverId) : std::string();
}

static GuitarPickState StateOfQuest(const std::string& questId) {
  if (questId.empty()) return GuitarPickState::None;
  const QuestLog& log = LocalPlayerUtils::QuestLog();
  if (QuestUtils::IsQuestFulfilled(log, questId)) return GuitarPickState::QuestFulfilled;
  return QuestUtils::IsQuestAccepted(log, questId) ? GuitarPickState::QuestActive : GuitarPickState::QuestPending;
}

GuitarPickState QuestGiverOverlay::GetGuitarPickState(std::string_view giverId) {
  if (IsHerald(giverId)) return StateOfChallenges();
  return IsCampaign(giverId) ? StateOfCampaign() : StateOfQuest(QuestOf(giverId));
}

QuestGiverOverlayState QuestGiverOverlay::StateOf(std::string_view giverId) {
  if (!IsHerald(giverId) && !IsCampaign(giverId)) return {GetGuitarPickState(giverId), false, QuestOf(giverId)};
  const bool isNew = IsCampaign(giverId) && !LocalPlayerUtils::HasSeen(CampaignManager::kSeenKey);
  return {GetGuitarPickState(giverId), isNew, {}};
}

QuestGiverOverlay::QuestGiverOverlay(const Properties& props) {
  state = std::make_shared<const State>(StateOf(props.giverId));
}

ReactiveViewLayer::ElementPtr QuestGiverOverlay::Render() {
  auto root = GetComponentRoot();
  if (state->guitarPickState != GuitarPickState::None) {
    root->Add(Prefab("Overlay", "UI/SharedComponents/GuitarPicks2", GOP(), Flags::LoadPrefabSync));
    if (state->isNew) root->Add(Prefab("Pointer", "UI/SharedComponents/EdgePointer", GOP(), Flags::LoadPrefabSync));
  }
  return root;
}

void QuestGiverOverlay::ComponentDidMount() {
  uiHelper.emplace(
      *worldCamera, *uiCamera, [this] { return WorldPos(); }, refGameObject);
  Listen(NoxTimeManager::Instance().OnHuxTick, &QuestGiverOverlay::UpdateState);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &QuestGiverOverlay::Tick);
  Listen(FromScreen::OnResize(), &QuestGiverOverlay::Place);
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
  if (questId == state->questId) UpdateState();
}

void QuestGiverOverlay::UpdateState() {
  const State newState = StateOf(props->giverId);
  if (newState == *state) {
    Place();  // the giver's model may have loaded late
  } else {
    SetState(newState);
  }
}

void QuestGiverOverlay::Refresh() {
  constexpr float kBeat = 0.6f;
  if (!pick_) return;
  auto* bubble = pick_->Get<GuitarPick>();
  bubble->SetState(state->guitarPickState);
  bubble->SetDepthLayer(-static_cast<int>(WorldPos().z));
  const auto bob = [](SceneObject& part) {
    auto* motion = toolkit::PositionTween::Begin(part, kBeat, part.LocalPosition() + Vector3(0, 14, 0));
    motion->style = toolkit::Tween::Style::PingPong;
    motion->method = toolkit::Tween::Method::EaseInOut;
  };
  if (state->isNew) bob(*pick_->Find("container"));
  if (state->isNew && pointer_) bob(*pointer_->Find("Tip"));
  Place();
}

// ---- Position

Vector3 QuestGiverOverlay::WorldPos() const {
  SceneObject* giver = RegionGameObjectStore::Instance().Get(props->giverId);
  if (const SceneObject* target = giver ? Hux::Util::GetObjectExactMatch(giver, "UIOverlayTarget") : nullptr) {
    return target->Position();
  }
  return QuestViewUtils::GetGiverPosition(props->giverId).value_or(Vector3(0)) + Vector3(0, 2, 0);
}

void QuestGiverOverlay::Tick() {
  const RegionManager* region = RegionManager::Instance();
  if (region && region->CameraDirector() && region->CameraDirector()->IsMoving()) Place();
}

void QuestGiverOverlay::Place() {
  if (!pick_ || !uiHelper) return;
  uiHelper->SetPosition(*pick_, Vector3(0));
  if (pointer_ && *worldCamera) return PointAtTarget();
  GuitarPick::KeepInSight(*pick_, Vector2(pick_->LocalPosition()));
}

// While the target is out of sight, the bubble stays at the nearest edge of the area that the HUD leaves free.
void QuestGiverOverlay::PointAtTarget() {
  constexpr float kBubble = 38, kPointer = 24;
  const Vector2 kAbove(0, 40);  // the center of the bubble, relative to its position
  Vector2 there = Vector2(pick_->LocalPosition());
  if ((*worldCamera)->WorldToScreen(WorldPos()).z < 0) there = -there;  // positions behind the camera are mirrored
  const engine::Rect room = GuitarPick::Room();
  const Vector2 minCorner = Vector2(room.x, room.y) + kPointer;
  const Vector2 maxCorner = Vector2(room.x + room.width, room.y + room.height) - kPointer;
  const Vector2 limit(there.x < 0 ? minCorner.x : maxCorner.x, there.y < 0 ? minCorner.y : maxCorner.y);
  const float share = std::min(there.x == 0 ? 1 : limit.x / there.x, there.y == 0 ? 1 : limit.y / there.y);
  pointer_->Get<toolkit::Widget>()->SetAlpha(share < 1 ? 1 : 0);  // stays active, to move in step with the bubble
  const Vector2 position = GuitarPick::MoveTo(*pick_, there * std::min(share, 1.0f));
  if (share >= 1) return;
  const Vector2 direction = glm::normalize(there - position);
  pointer_->SetLocalPosition({position + kAbove + direction * kBubble, 0});
  pointer_->Find("Tip")->SetLocalRotation(
      engine::FromEuler({0, 0, glm::degrees(std::atan2(direction.y, direction.x))}));
}

// ---- Taps

void QuestGiverOverlay::OnGuitarPickChanged(SceneObject* pick) {
  SceneObject* container = pick ? pick->Find("container") : nullptr;
  if (!container) return;
  toolkit::Listener& listener = toolkit::Listener::Get(*container);
  listener.onClick += {this, &QuestGiverOverlay::OnTap};
  listener.onDragStart += {this, &QuestGiverOverlay::OnDragStart};
}

// A drag that begins on the bubble moves the scene.
void QuestGiverOverlay::OnDragStart(SceneObject*) {
  if (auto* input = InputManager::Instance()) input->ClearFilter();
}

void QuestGiverOverlay::OnTap(SceneObject* bubble) {
  DooberManager::LastTappedWorldUiPos = bubble->Position();
  AudioClick::Play();
  Dispatcher::Dispatch(QuestGiverTapped{state->questId, props->giverId});
}
