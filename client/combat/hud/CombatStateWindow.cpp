/*
 * Takes the window from creation to the hand-over after a battle. Setup makes it the current
 * instance and hides what the battle's type and configuration don't call for; from then on,
 * OnUpdate reads the battle's state anew in each frame. CombatEnded starts the fade and, unless
 * the results are disabled, opens an overlay whose callback closes the window. OnDestroy then
 * reports to the battle's context. Without a battle, m_simKnob is null, so setup, updates and
 * observer events test it before they use it.
 */
#include "client/combat/hud/CombatStateWindow.h"

#include <stdexcept>

#include "client/army/rallies/RallySummaryStore.h"
#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/hud/results/CombatTransitionOverlay.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/data/StringUtil.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"

REGISTER_CLASS(CombatStateWindow, Hux::Window);

using ReactiveViewLayer::Dispatcher;
using WylGameplay::PlayerManager;

static engine::Ref<CombatStateWindow> combatStateWindow;

static WylCommon::WylLogger& BattleHudLog() { return WylCommon::WylLogger::GetLogger<CombatStateWindow>(); }

CombatStateWindow* CombatStateWindow::Instance() { return combatStateWindow.Get(); }

// ---- Lifecycle

void CombatStateWindow::OnCreate() {
  CombatWindow::OnCreate();
  m_playerManager = PlayerManager::GetInstance();
  m_timerLabelTweener = TimerLabel->Owner().Get<toolkit::AlphaTween>();
  // This label is optional. It stays hidden until UpdateStateAppearance shows it for the phases
  // before the first half.
  if (FullScreenTimerLabel) {
    m_fullScreenTimerLabelTweener = FullScreenTimerLabel->Owner().Get<toolkit::AlphaTween>();
    FullScreenTimerLabel->Owner().SetActive(false);
  }
  PhaseMessageWidget->Owner().SetActive(false);
  // If the template has no such object, m_playerJoined stays null and notifications about leaving
  // or returning players are dropped.
  if (SceneObject* clock = HUDWidget->Owner().Find("TimerTop")) {
    m_playerJoined = std::make_unique<PlayerJoinedContainer>(*clock);
  }
  // Needs the matching call in OnDestroy, or the dispatcher would keep a handler for a destroyed
  // window.
  Dispatcher::RegisterHandler(this, &CombatStateWindow::OnSubscribers);
}

void CombatStateWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  // The previous battle's window may still be fading out, so only an open window is an error.
  if (combatStateWindow && combatStateWindow->GetState() == State::Open) {
    throw std::runtime_error("Error, there can only be one instance of CombatStateWindow!");
  }
  // Set before the test for a battle, so Instance also finds a window that a tool has opened.
  combatStateWindow = this;
  if (!m_simKnob) return;  // opened by a tool, without a battle
  if (const auto context = Context()) HUDWidget->SetAlpha(context->UIAlpha);
  // Requires at least one button from the template. Inactive children are included, so tweens on
  // hidden parts are collected too.
  PlayerTypeButtons.front()->Owner().GetAllInChildren(m_playerTypeTweens, engine::Inactive::Included);
  m_languageIsEn = Hux::Localizer::Current() == Hux::Language::English;
  Dispatcher::Dispatch(CombatReady{});
  HideUnusedParts();
  ShowObservers();
  // Comes last, because the steps above also switch objects on and could bring back one that the
  // configuration hides.
  HideConfiguredObjects();
}

void CombatStateWindow::HideUnusedParts() {
  using namespace SimBridge;
  const enSimContextTypes contextType = m_simKnob->simContextType;
  const bool isWatchable = contextType != SIMCTXT_Combat_SingleAgainstAI && contextType != SIMCTXT_Combat_Replay;
  // Hides the parent and not the label, because ShowObservers switches the label itself on as soon
  // as there are observers.
  if (!isWatchable || !NUEUtils::IsNUEIslandComplete()) ObserversLabel->Owner().Parent()->SetActive(false);
  SetupEmotes();
  AutoPlay->SetActive(showAIToggle());
  RallySummaryButton->SetActive(RallySummaryStore::Instance().GetState()->Entity != nullptr);
  // Positions 0 and 1 hold the first player of each side and stay as they are. With four
  // containers, 2 and 3 are shown only in a fray.
  for (std::size_t i = 2; i < PlayerRootContainers.size(); ++i) {
    PlayerRootContainers[i]->SetActive(contextType == SIMCTXT_Combat_Fray);
  }
  if (SpecialDeployRoot) SpecialDeployRoot->SetActive(false);
}

void CombatStateWindow::OnRallySummaryButtonClicked() {
  // The battle may have turned out to be no rally.
  if (!RallySummaryStore::Instance().GetState()->Entity) return RallySummaryButton->SetActive(false);
  Dispatcher::Dispatch(RallySummaryToCombatTransitionComplete{});  // gives the summary a button back to the battle
  CombatRallySummaryPopup::Open();
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
}

void CombatStateWindow::HideConfiguredObjects() {
  const std::string& id = m_simKnob->combatInitData->CombatStateConfigId;
  const CombatStateConfig* config = WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(id);
  // An unknown configuration is fatal, whereas a single object that can't be found below is only
  // logged.
  if (!config) throw std::runtime_error("CombatStateConfig not found with id=" + id);
  // The names are separated by bars: "A|B" hides both A and B.
  for (const std::string& name : Hux::StringUtil::Split(config->ObjectsToHide, '|')) {
    std::vector<toolkit::Area*> parts;
    // Searches the whole UI and not just this window, so a configured name can also match a part
    // of another window. Inactive parts are included, which keeps an object that is already hidden
    // from being logged as not found.
    Hux::WindowManager::Instance()->GetUiRoot()->GetAllInChildren(parts, engine::Inactive::Included);
    auto* found = engine::Find(parts, name, [](const toolkit::Area* part) { return part->ObjectName(); });
    if (found) {
      found->Owner().SetActive(false);
    } else {
      BattleHudLog().Error("Unable to find object to hide=" + name + " in CombatStateConfig=" + id);
    }
  }
}

void CombatStateWindow::OnUpdate() {
  if (!m_simKnob) return;
  UpdatePlayers();
  UpdateTimers();
  UpdateStars();
  UpdateHealths();
  UpdateSkills();
}

void CombatStateWindow::OnDestroy() {
  CombatWindow::OnDestroy();
  DestroyDooberMissiles();
  Dispatcher::UnregisterHandler(this, &CombatStateWindow::OnSubscribers);
  // A window that closes before the battle has ended reports nothing. m_combatExited keeps the
  // report from being sent twice.
  if (!m_gameEnded || m_combatExited) return;
  m_combatExited = true;
  if (const auto context = Context()) context->OutcomeAnimationComplete();
}

void CombatStateWindow::GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) {
  using namespace WylCommon;
  // On return to the foreground, the toast tells who is in control now. It appears only while the
  // feature is active and the local player fights on a server; observers and local battles get
  // none.
  const auto showToast = [this](std::int32_t type) {
    if (FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_LEAVE_ON_BACKGROUND) && IsFightingOnServer()) {
      ShowTypeToast(type);
    }
  };
  CombatWindow::GameFlow_Event(flowEvent);
  switch (flowEvent) {
    case GAMEFLOW_ShowCombatUI: return HUDWidget->SetAlpha(1);
    case GAMEFLOW_ShowCombatFullScreenTimer: return SetPanelAlpha(1);
    case GAMEFLOW_EnteredBackground:
      if (IsFightingOnServer()) ShowTypeToast(PlayerManager::PLAYER_TYPE_AI);
      return;
    case GAMEFLOW_EnteredForegroundForAI: return showToast(PlayerManager::PLAYER_TYPE_AI);
    case GAMEFLOW_EnteredForegroundForHuman: return showToast(PlayerManager::PLAYER_TYPE_HUMAN);
    default: return;
  }
}

// ---- Observers and players

void CombatStateWindow::OnSubscribers(const CombatSubscriberEvent& event) {
  // Events for other battles arrive here too and are told apart by the simulation's id.
  if (!m_simKnob || event.appId != m_simKnob->combatSimAppId) return;
  m_numObservers = event.numWatchers;
  ShowObservers();
}

void CombatStateWindow::ShowObservers() {
  ObserversLabel->Owner().SetActive(m_numObservers != 0);
  ObserversLabel->SetText(Hux::Localizer::Substitute("ID_COMBAT_OBSERVERS", "num", m_numObservers));
}

void CombatStateWindow::ShowTypeToast(std::int32_t type) {
  ToasterManager::Toast(type == PlayerManager::PLAYER_TYPE_AI ? "ID_UI_COMBAT_TOGGLE_AI" : "ID_UI_COMBAT_TOGGLE_HUMAN");
}

// The order matters: IsPlayer uses m_simKnob without testing it, so the null test has to come
// first.
bool CombatStateWindow::IsFightingOnServer() const { return m_simKnob && m_simKnob->IsNetworkedCombat() && IsPlayer(); }

bool CombatStateWindow::IsPlayer() const {
  return m_simKnob->combatInitData->GetPlayerByUid(LocalPlayerUtils::uid()) != nullptr;
}

// ---- The end of the battle

void CombatStateWindow::CombatEnded(const Knob& simKnob, const Hux::WindowInitInfoPtr& initInfo) {
  // Battles are told apart by the address of their knob, so an equal copy of it would not be
  // accepted.
  if (&simKnob != m_simKnob.get()) return;
  m_gameEnded = true;
  // Must be set before FadeAway starts, because the routine decides by it whether to close the
  // window.
  m_exitCombatOnDestroy = FeatureKillManager::IsFeatureDisabled(FeatureKillManager::COMBAT_RESULTS_UI);
  if (!m_delayedCloseStarted) StartRoutine(FadeAway());
  if (!m_exitCombatOnDestroy) ShowResults(initInfo);
}

// Waits until the last star has landed, then fades for a quarter of a second. If results are
// shown, the window stays open though invisible, because closing it here would report the end of
// the battle before the player has seen them. The callback in ShowResults closes it instead.
engine::Routine CombatStateWindow::FadeAway() {
  constexpr float kFadeSeconds = 0.25f;
  m_delayedCloseStarted = true;
  while (engine::time::Game() < m_waitForTowerFeedbackTime) co_await engine::NextFrame();
  toolkit::AlphaTween::Begin(Owner(), kFadeSeconds, 0);
  co_await engine::Seconds(kFadeSeconds);
  if (m_exitCombatOnDestroy) CloseWindow();
}

void CombatStateWindow::ShowResults(const Hux::WindowInitInfoPtr& initInfo) {
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  if (NUEUtils::IsNUEIslandComplete()) NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::CombatEnd);
  WylGameplay::AudioManager::GetInstance()->TransitionIn(
      BalanceDataFacade::Instance().Section(&BalanceData::audio).CombatEndMix);

  const auto results = initInfo->data.As<std::shared_ptr<CombatResultsWidgetInfo>>();
  // The overlay can outlive this window, so the callback holds a reference that it tests first,
  // not a bare pointer. The shared pointer keeps the results alive until then. Observers cause no
  // CombatResultsClosed event, but their window is closed all the same.
  CombatTransitionOverlay::Open(initInfo, [self = engine::Ref<CombatStateWindow>(this), results] {
    if (!self) return;
    if (self->IsPlayer()) Dispatcher::Dispatch(CombatResultsClosed{results->victoryState, results->combatType});
    self->CloseWindow();
  });
}
