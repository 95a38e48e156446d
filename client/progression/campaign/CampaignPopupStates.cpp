// The automatic steps of the campaign's map, one in each frame.

#include <algorithm>
#include <cmath>
#include <map>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AnimationUtils.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/progression/campaign/CampaignRewards.h"
#include "client/progression/campaign/CharacterBox.h"
#include "client/progression/campaign/map/CampaignBackground.h"
#include "client/progression/campaign/map/CampaignChapters.h"
#include "client/progression/campaign/map/CampaignColumns.h"
#include "client/progression/campaign/map/CampaignMapParts.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/session/commands/CampaignCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"
#include "toolkit/scroll/SpringPanel.h"

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WylGameplay::AudioManager;

namespace {

// Sets the pace at which stars start to appear, and also the extra wait in BeginStars when a node
// reaches all stars.
constexpr float kSecondsPerStar = 0.33f;

// Returns null for an ID that is not on the map. GetNIDForSelecting then falls back to the current
// node, and SetIdleState skips the highlight.
const CampaignConfig* ConfigOf(std::string_view nid) {
  const CampaignMap::Node* node = CampaignManager::Instance()->Map().Find(nid);
  return node ? node->config : nullptr;
}

// A missing queue manager counts as an empty queue, so the end of a chapter does not wait for it.
bool IsSurfaceQueueEmpty() {
  const auto* surfaces = UISurfaceQueueManager::Instance();
  return !surfaces || surfaces->IsQueueEmpty();
}

}  // namespace

// The order matters. EndPan sets m_arrivedNid before Step, so that MoveTo can return the node in
// the same frame, and the ID is cleared right after, so an arrival is used at most once. The
// chapter is updated last, also in each frame in which the player drags the map.
void CampaignPopup::OnUpdate() {
  if (!m_nodeLocations) return;
  const bool hasArrived = EndPan();
  Step();
  m_arrivedNid.clear();
  if (hasArrived || m_activelyScrolling) FinaliseAfterPan();
}

// Runs one handler per frame. A handler that sets a new state does not run it; that happens in the
// next frame. Handlers that wait simply return and are called again.
void CampaignPopup::Step() {
  switch (m_visualState) {
    case VisualState::Idle:
    case VisualState::TransitioningToCombat:
    case VisualState::CombatStarted:
    case VisualState::TransitioningOut: return;
    case VisualState::GetPending: return GetPending();
    case VisualState::PanToPending: return PanToPending();
    case VisualState::UpdatePrePending: return UpdatePrePending();
    case VisualState::UpdatePostPending: return UpdatePostPending();
    case VisualState::UpdateCombatLost: return UpdateCombatLost();
    case VisualState::PanToCurrent: return PanToCurrent();
    case VisualState::PanToHighlight: return PanToHighlight();
    case VisualState::PanToSelected: return PanToSelected();
    case VisualState::PanToChapter: return PanToChapter();
    case VisualState::ShowBoxDelayed:
      // When the delay is over, the state still holds until no popup is open.
      if (CountDownTimeout() && !Hux::UIUtils::ArePopupsOpen()) m_visualState = VisualState::ShowBox;
      return;
    case VisualState::ShowBox: return ShowBox();
    case VisualState::UpdateBox:
      if (!m_characterBox) SetIdleState();
      return;
    case VisualState::ShowChapterEnd: return ShowChapterEnd();
    case VisualState::UpdateChapterEnd:
    case VisualState::UpdateChapterEndInitial: return UpdateChapterEnd();
    case VisualState::ShowNextChapterStart: return ShowNextChapterStart();
    case VisualState::UpdateNextChapterStart: return UpdateNextChapterStart();
  }
}

// Counts down the state's waiting time. Returns true when it is over.
bool CampaignPopup::CountDownTimeout() {
  if (m_pendingTimeout > 0) m_pendingTimeout -= engine::time::FrameTime();
  return m_pendingTimeout <= 0;
}

// ---- Moving the map

// Moves the map to a node. Returns the node after arrival, and null until then. If the node cannot be found, the state
// ends.
CampaignNodeView* CampaignPopup::MoveTo(const std::string& nid, bool instant) {
  constexpr int kMaxTries = 3;
  // Only a finished pan counts as arrival, even if the node was already visible. If the columns
  // still lack the node, the failure is counted and the pan below starts again, because EndPan has
  // emptied m_panDestination.
  if (m_arrivedNid == nid) {
    if (CampaignNodeView* node = Columns->getCampaignNode(nid)) {
      m_failedPans = 0;
      return node;
    }
    ++m_failedPans;
  }
  if (m_failedPans < kMaxTries && m_nodeLocations->Find(nid)) {
    // Callers repeat this call in each frame, so a pan that is already on its way to the node must
    // not be restarted.
    if (m_panDestination != nid) PanToNid(nid, instant);
    return nullptr;
  }
  engine::log::Error("The campaign's map does not show {}", nid);
  m_failedPans = 0;
  m_visualState = VisualState::Idle;
  // Sends the same command as EndPending for stars that cannot be shown, then lets GetPending look
  // for the next entry. Other nodes just end in Idle.
  if (CampaignManager::Instance()->Data().ostate.Find(nid)) {  // its new stars can never be shown
    ZindleManager::TryCommand(std::make_shared<Zindle::Campaign::UpdatePending>(nid));
    m_visualState = VisualState::GetPending;
  }
  // Reports the map as ready even though it did not arrive, so that whoever waits for OnReady is
  // not held up by a node that cannot be found.
  SignalReady();
  return nullptr;
}

void CampaignPopup::PanToNid(const std::string& nid, bool instant) {
  constexpr float kMaxX = -500, kInstantStrength = 999, kMinStrength = 4, kMaxStrength = 15, kMaxDistance = 3000;
  SceneObject& panel = ScrollView->Owner();
  const Vector3 from = panel.LocalPosition();
  // The panel moves opposite to the node's x and never goes to the right of -500. A node at x =
  // 1800 gives -1800, while one at x = 200 gives -500.
  Vector3 to(std::min(-m_nodeLocations->Find(nid)->x, kMaxX), from.y, 0);
  // Arrival is known only through the spring's onFinished, so the spring is given at least one
  // unit to travel.
  if (to.x == from.x) to.x += 1;
  // Longer ways get a stronger spring, within 4 to 15. A distance of 1500 gives 1500 / 3000 * 15 =
  // 7.5, rounded up to 8; 300 gives 2, which is raised to 4.
  const float strength =
      std::clamp(std::ceil(std::abs(from.x - to.x) / kMaxDistance * kMaxStrength), kMinStrength, kMaxStrength);
  m_panDestination = nid;
  // Discards an arrival that EndPan has not handled yet, which would otherwise be credited to the
  // new destination.
  m_arrivalFrame = 0;
  m_activelyScrolling = false;
  // The player cannot scroll against the spring; EndPan enables scrolling again.
  ScrollView->SetEnabled(false);
  auto* spring = toolkit::SpringPanel::Begin(panel, to, instant ? kInstantStrength : strength);
  // The callback holds a Ref instead of `this`, because the popup may be gone when the spring
  // finishes. It only records the frame and leaves the rest to EndPan.
  spring->onFinished = [window = Ref<CampaignPopup>(this)] {
    if (window) window->m_arrivalFrame = engine::time::FrameNumber();
  };
}

// Returns true one frame after the map has arrived, because the columns show their new nodes only at the end of that
// frame.
bool CampaignPopup::EndPan() {
  if (m_arrivalFrame == 0 || m_arrivalFrame == engine::time::FrameNumber()) return false;
  m_arrivalFrame = 0;
  // Emptying the destination tells MoveTo and the nodes that the map no longer moves by itself.
  m_arrivedNid = std::exchange(m_panDestination, {});
  ScrollView->SetEnabled(true);
  return true;
}

void CampaignPopup::FinaliseAfterPan() {
  SetChapterToScrollNode();
  UpdateGoHome();
  SignalReady();
}

// Selects the chapter with the most visible nodes.
void CampaignPopup::SetChapterToScrollNode() {
  std::map<std::string_view, int> counts;
  std::string_view mainChapter;
  int highest = 0;
  // On a tie, the chapter that reaches the count first wins: for visible nodes of chapters A, B,
  // B, A the result is B.
  for (const CampaignNodeView* node : Columns->VisibleNodes()) {
    const std::string_view chapter = CampaignManager::Instance()->Map().ChapterOf(node->Config->id)->id;
    const int count = ++counts[chapter];
    if (count > highest) {
      highest = count;
      mainChapter = chapter;
    }
  }
  // This runs in each frame of a drag, so the strip is only touched when the chapter really
  // changes.
  if (!mainChapter.empty() && mainChapter != CampaignChapters->GetSelectedChapter())
    CampaignChapters->SetChaptersToChapter(mainChapter);
}

bool CampaignPopup::OnChapterClicked(const std::string& cid) {
  if (m_visualState != VisualState::Idle) return false;
  // Only stores the request; PanToChapter starts the move in the next step. In this state
  // m_pending holds a chapter's ID, not a node's.
  m_pending = cid;
  m_visualState = VisualState::PanToChapter;
  return true;
}

void CampaignPopup::PanToChapter() {
  // Translates the chapter into its current node. m_pending must stay set until arrival, because
  // the lookup is repeated in each frame.
  if (!MoveTo(CampaignManager::Instance()->GetCurrentNid(m_pending))) return;
  m_pending.clear();
  m_visualState = VisualState::Idle;
}

// ---- New stars

void CampaignPopup::GetPending() {
  const auto& pending = CampaignManager::Instance()->Data().ostate;
  // Without this reset, UpdatePrePending would go on with the previous node's count instead of
  // calling BeginStars.
  m_stars.reset();
  if (pending.size() > 0) {
    // Takes one entry at a time. The states lead back here after each node, and a lost battle or
    // the current node follows only when no entry is left.
    m_pending = pending.begin()->key;
    m_visualState = VisualState::PanToPending;
  } else {
    m_visualState =
        CampaignManager::Instance()->CombatLost.empty() ? VisualState::PanToCurrent : VisualState::UpdateCombatLost;
  }
}

void CampaignPopup::PanToPending() {
  constexpr float kRevealSeconds = 1.6f, kRevealTimeoutSeconds = 1.8f, kShortTimeoutSeconds = 0.1f;
  const std::int64_t tokens = LocalPlayerUtils::camp();
  // This runs in each frame of the pan, but the negative start value lets it happen only once.
  // With 120 tokens shown and 150 owned, the HUD is set back to 120 and TokensShown becomes 150.
  if (m_pendingMasteryStartValue < 0 && CampaignManager::Instance()->TokensShown < tokens) {
    m_pendingMasteryStartValue = std::exchange(CampaignManager::Instance()->TokensShown, tokens);
    Dispatcher::Dispatch(SetHUDCurrencyValue{static_cast<int>(m_pendingMasteryStartValue)});
  }
  if (!MoveTo(m_pending, ComesFromBattle())) return;
  // Must be read before sourceMode is cleared, since ComesFromBattle is false from then on. As a
  // result, the map jumps only to the first new stars after a battle and glides to later ones.
  const bool comesFromBattle = ComesFromBattle();
  m_initInfo.sourceMode.clear();
  const bool hasReveal = CampaignBackground->StartRevealFor(m_pending, kRevealSeconds);
  m_pendingTimeout = hasReveal && !comesFromBattle ? kRevealTimeoutSeconds : kShortTimeoutSeconds;
  m_visualState = VisualState::UpdatePrePending;
}

void CampaignPopup::UpdatePrePending() {
  // Until the columns have the node, the timeout from PanToPending runs. If it ends first,
  // EndPending goes on without any star animation.
  if (!m_stars && Columns->hasNode(m_pending)) return BeginStars();
  if (m_stars) CountStars();
  if (CountDownTimeout()) EndPending();
}

void CampaignPopup::BeginStars() {
  constexpr float kPauseSeconds = 0.5f, kMinSeconds = 0.01f;
  const CampaignData& data = CampaignManager::Instance()->Data();
  // GetNodeValue still gives the count before the new stars here, while StarsOf reads the new
  // count from the data.
  const int oldStars = CampaignManager::Instance()->GetNodeValue(m_pending);
  const int newStars = CampaignRules::StarsOf(data, m_pending);
  const float duration = static_cast<float>(newStars - oldStars) * kSecondsPerStar;
  m_stars = Stars{.oldCount = oldStars,
                  .newCount = newStars,
                  .current = oldStars,
                  .duration = std::max(duration, kMinSeconds),
                  .secondsLeft = duration};
  // From 1 to 3 stars, the duration is 0.66 seconds and the wait 1.16, or 1.49 if 3 is the full
  // number.
  m_pendingTimeout = duration + kPauseSeconds + (newStars == CampaignRules::kAllStars ? kSecondsPerStar : 0);
}

void CampaignPopup::CountStars() {
  constexpr float kStarDelaySeconds = 1;
  m_stars->secondsLeft -= engine::time::FrameTime();
  const float progress = engine::Clamp01(1 - m_stars->secondsLeft / m_stars->duration);
  const auto target =
      static_cast<float>(m_stars->oldCount) + static_cast<float>(m_stars->newCount - m_stars->oldCount) * progress;
  // Rounding up starts a star at the beginning of its share of the time. From 1 to 3 stars, after
  // 0.1 seconds the target is about 1.3, so star 1 starts; after 0.4 seconds it is about 2.2, so
  // star 2 follows. The loop catches up if a long frame covers several stars.
  for (; m_stars->current < static_cast<int>(std::ceil(target)); ++m_stars->current) {
    // The ID and the star are copied because the state may have moved on to another node before
    // the delay ends. The node's view is looked up again for the same reason, and may no longer
    // exist.
    const auto showStar = [window = Ref<CampaignPopup>(this), nid = m_pending, star = m_stars->current] {
      CampaignNodeView* node = window ? window->Columns->getCampaignNode(nid) : nullptr;
      if (node) node->AnimateStar(star);
    };
    AnimationUtils::SetTimeout(kStarDelaySeconds, showStar);
  }
}

// Marks the new stars as shown, and celebrates if the node now has all stars.
void CampaignPopup::EndPending() {
  constexpr float kHudDelaySeconds = 1.5f, kSecondsAfterTokens = 1.5f, kSecondsAfterStars = 0.5f;
  constexpr float kSparkleScale = 1.5f, kSparkleScaleOfBoss = 2.5f;
  // The command comes before the check for all stars below, which reads the same GetNodeValue that
  // BeginStars used for the old count.
  ZindleManager::TryCommand(std::make_shared<Zindle::Campaign::UpdatePending>(m_pending));
  QuestUtils::GiveCampaignQuestCredit(m_pending);
  Columns->UpdateStates(ComesFromBattle());
  CampaignMastery->updateState();
  // The wait and the next state are set before the early returns, so that a node without a
  // celebration continues as well.
  m_pendingTimeout = kSecondsAfterStars;
  m_visualState = VisualState::UpdatePostPending;

  const CampaignNodeView* node = Columns->getCampaignNode(m_pending);
  if (!node || CampaignManager::Instance()->GetNodeValue(m_pending) < CampaignRules::kAllStars) return;
  // A positive `special` selects the other effect and the larger scale, 2.5 instead of 1.5.
  const bool isBoss = node->Config->special > 0;
  SceneObject& object = node->CampaignNode->Owner();
  SceneObject* sparks = VFXUI_SparkleBlast::Play(
      object, isBoss ? "UI/SharedComponents/VFXUI_SparkleBlast3" : "UI/SharedComponents/VFXUI_SparkleBlast4");
  sparks->SetLocalScale(Vector3(isBoss ? kSparkleScaleOfBoss : kSparkleScale));
  sparks->SetPosition(node->CampaignNode->FactionShared->Position());
  AudioManager::DisableVFXAudio(*sparks);
  AudioManager::Play("ui_campaign_mastery");
  // A negative value means that the HUD is not held back, so no tokens have to fly. Otherwise it
  // is released here; nodes that returned above leave it held for a later node.
  if (m_pendingMasteryStartValue < 0) return;
  m_pendingMasteryStartValue = -1;
  CampaignRewards::SpawnRewardDoobers(object.Position(), kHudDelaySeconds);
  m_pendingTimeout = kSecondsAfterTokens;
}

void CampaignPopup::UpdatePostPending() {
  if (!CountDownTimeout()) return;
  // The ID lives on in m_lastPending, from which GetNIDForSelecting continues.
  m_lastPending = std::exchange(m_pending, {});
  CampaignManager& campaign = *CampaignManager::Instance();
  // IsChapterEnd is false for the last chapter, which also has a reward.
  const bool isChapterEnd =
      campaign.IsChapterEnd(m_lastPending) || campaign.GetLastChapterNid(m_lastPending) == m_lastPending;
  if (isChapterEnd && campaign.GetNodeState(m_lastPending) == CampaignManager::NodeState::Completed) {
    // ShowChapterEnd and ShowNextChapterStart work from m_pending, so the node is put back.
    m_pending = m_lastPending;
    m_visualState = VisualState::ShowChapterEnd;
  } else {
    m_visualState = VisualState::GetPending;
  }
}

// ---- Next node

void CampaignPopup::UpdateCombatLost() {
  const std::string nid = CampaignManager::Instance()->CombatLost;
  // CombatLost must stay set until arrival, because the ID is read from it again in each frame.
  if (!MoveTo(nid, /*instant=*/true)) return;
  SelectNode(nid);
  CampaignChapters->SetChaptersToNode(nid);
  CampaignManager::Instance()->CombatLost.clear();
  // A lost battle takes precedence, so a later PanToCurrent must not start from an older victory.
  m_lastPending.clear();
  SetIdleState();
}

// Returns the node after the last victory. If the player has mastered all nodes that follow it, returns the node after
// the furthest victory.
std::string CampaignPopup::GetNIDForSelecting() const {
  CampaignManager& campaign = *CampaignManager::Instance();
  const auto isMastered = [&](std::string_view nid) { return campaign.GetNodeValue(nid) == CampaignRules::kAllStars; };
  std::string nid;
  const CampaignConfig* lastNode = campaign.IsChapterEnd(m_lastPending) ? nullptr : ConfigOf(m_lastPending);
  // A node without successors also goes to the fallback, because all_of is true for an empty list.
  if (lastNode && !std::ranges::all_of(CampaignMap::NextNodeIds(*lastNode), isMastered)) {
    nid = m_lastPending;
  } else {
    nid = campaign.GetCurrentNid();
    // At the end of a chapter, the search goes on with the first node after it, if there is one.
    const std::string next = campaign.IsChapterEnd(nid) ? CampaignManager::GetNext(nid) : "";
    if (!next.empty()) nid = next;
  }
  // A node without stars is itself the goal. One that has stars hands over to its next node, or
  // stays the goal if none follows.
  const std::string next = campaign.GetNodeValue(nid) == 0 ? "" : CampaignManager::GetNext(nid);
  return next.empty() ? nid : next;
}

// Moves the map to the next node and selects it. If a character speaks about it, the map becomes idle only afterwards.
void CampaignPopup::PanToCurrent() {
  constexpr float kBoxDelaySeconds = 0.7f;
  // The goal is worked out anew in each frame, so m_lastPending may only be cleared after arrival.
  const CampaignNodeView* node = MoveTo(GetNIDForSelecting());
  if (!node) return;
  SetSelectedFor(*node);
  m_lastPending.clear();
  const CampaignNodeView* selected = Columns->getCampaignNode(m_currentSelected);
  // Uses m_currentSelected rather than `node`, because SetSelectedFor may have chosen a different
  // one. On this path CampaignPanComplete is not sent; OnBoxClosed sends its own action later.
  if (selected && !selected->Config->characterText.empty() &&
      !CampaignManager::Instance()->HaveSeenCharacterBox(m_currentSelected)) {
    m_pendingTimeout = kBoxDelaySeconds;
    m_visualState = VisualState::ShowBoxDelayed;
    return;
  }
  SetIdleState();
  Dispatcher::Dispatch(CampaignPanComplete{m_currentSelected});
}

void CampaignPopup::PanToSelected() {
  if (!MoveTo(m_pending)) return;
  SelectNode(std::exchange(m_pending, {}));
  m_visualState = VisualState::Idle;
}

// ---- The end of a chapter

void CampaignPopup::ShowChapterEnd() {
  const std::string chapter = CampaignManager::Instance()->GetChapterContaining(m_pending);
  // A reward that was already claimed is not opened again, but the next state is the same.
  // m_pending keeps the chapter's last node for ShowNextChapterStart.
  if (!CampaignManager::Instance()->HasClaimedChapterReward(chapter)) m_rewards->OpenChapterEnd(chapter);
  SelectNode({});
  m_visualState = VisualState::UpdateChapterEnd;
}

// Waits until the player closes the chapter's reward, after which the map moves to the next chapter. If there is no
// reward or no next chapter, continues with the usual steps.
void CampaignPopup::UpdateChapterEnd() {
  constexpr float kNextChapterDelaySeconds = 2;
  // The initial state, in which the popup starts, does not wait for the queue of surfaces. Its
  // timeout is still 0, so without a modal it goes to GetPending in the first frame.
  const bool isInitial = m_visualState == VisualState::UpdateChapterEndInitial;
  if (Hux::UIUtils::AreModalsOpen() || ((isInitial || IsSurfaceQueueEmpty()) && m_rewards->showChapterEndModal())) {
    // The delay is renewed in each frame while a modal is showing, so the two seconds count from
    // its closing. The map is reported as ready meanwhile, since no pan has to come first.
    m_pendingTimeout = kNextChapterDelaySeconds;
    return SignalReady();
  }
  if (CountDownTimeout() && (isInitial || IsSurfaceQueueEmpty())) m_visualState = VisualState::GetPending;
}

void CampaignPopup::ShowNextChapterStart() {
  // m_pending stays on the finished chapter's last node until arrival, because the next node is
  // derived from it in each frame.
  const std::string next = CampaignManager::GetNext(m_pending);
  if (next.empty()) {
    m_visualState = VisualState::UpdateChapterEnd;
  } else if (MoveTo(next)) {
    m_pending = next;
    m_visualState = VisualState::UpdateNextChapterStart;
  }
}

void CampaignPopup::UpdateNextChapterStart() {
  constexpr float kBoxDelaySeconds = 0.5f;
  SelectNode(std::exchange(m_pending, {}));
  // The selection is made first, since ShowBox takes the character's text from the selected node.
  m_pendingTimeout = kBoxDelaySeconds;
  m_visualState = VisualState::ShowBoxDelayed;
}

// ---- Highlighting

void CampaignPopup::SetIdleState() {
  // Idle is the default, and a node to highlight replaces it with one more pan. The collect button
  // needs no pan, so its pointer appears at once.
  m_visualState = VisualState::Idle;
  if (m_initInfo.nid == kCollect) {
    AddPointer(CollectAllButton->Owner(), {75, 50, 0}, /*angle=*/-45);
  } else if (ConfigOf(m_initInfo.nid)) {
    m_pending = m_initInfo.nid;
    m_visualState = VisualState::PanToHighlight;
  }
}

void CampaignPopup::PanToHighlight() {
  const CampaignNodeView* node = MoveTo(m_pending);
  if (!node) return;
  AddPointer(node->CampaignNode->Owner(), {0, 100, 0}, /*angle=*/0);
  m_pending.clear();
  m_visualState = VisualState::Idle;
}

void CampaignPopup::AddPointer(SceneObject& target, const Vector3& position, float angle) const {
  constexpr float kLifetimeSeconds = 4;
  // As a child of the target, the pointer moves along with it, and `position` is relative to the
  // target. It removes itself after four seconds, so callers need not keep it.
  SceneObject* pointer =
      Hux::Util::AddChild(&target, Hux::Assets::Load<SceneObject>("UI/SharedComponents/Widgets/ui_calloutPointer"));
  pointer->SetLocalPosition(position);
  pointer->SetLocalRotation(engine::FromEuler({0, 0, angle}));
  pointer->Find("CalloutContainer/ItemContainer")->SetActive(false);
  engine::Destroy(pointer, kLifetimeSeconds);
}
