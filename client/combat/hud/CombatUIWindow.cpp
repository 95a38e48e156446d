/*
 * Runs the controls around a battle: the way out, the shared HUD with its home button, and the
 * warnings about a bad connection. SetupWindow chooses between a plain quit button, for battles
 * from the loader, and the shared HUD for the others. Both the quit button and other code close
 * the window through game flow events. ConfirmLeaving stands between a wish to leave and the
 * action itself, and asks first if a campaign battle is still being fought. It shares two weak
 * references with the other static methods, one to the open question and one to the battle being
 * left. OnUpdate refreshes the two connection warnings.
 */
#include "client/combat/hud/CombatUIWindow.h"

#include <algorithm>

#include "client/combat/channel/PortalCombatConnector.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatStateManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Coroutines.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/ModeHud.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/MapConfigManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/hud/SharedHUD.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/GenericTriButtonModal.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraToggle.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/gui/DevGui.h"

REGISTER_CLASS(CombatUIWindow, Hux::Window);

using WylGameplay::ModeHud;

static const ClientConfig::Info& BattleSettings() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config);
}

// The last question that ConfirmLeaving opened. The reference is weak, so it does not keep a
// closed window alive.
static std::weak_ptr<Hux::WindowInfo> leaveQuestion;
// The campaign battle that the player has just agreed to leave.
static std::weak_ptr<WylGameplay::CombatLordContext> abandonedBattle;

// ---- Lifecycle

void CombatUIWindow::Create(std::shared_ptr<Knob> simKnob) {
  engine::log::Info("COMBAT UI WINDOW CREATE");
  Open("CombatUIWindow", std::move(simKnob));
}

void CombatUIWindow::OnCreate() {
  CombatWindow::OnCreate();
  QuitButtonListener->onClick += {this, &CombatUIWindow::OnQuitClicked};
}

void CombatUIWindow::OnDestroy() {
  m_combatStability.Dispose();
  CombatWindow::OnDestroy();
}

void CombatUIWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  if (!m_simKnob) return;  // opened by a tool, without a battle
  Owner().GetInChildren<CameraToggle>(engine::Inactive::Included)->InitializeCameraToggle(m_simKnob);
  const auto context = Context();
  const std::vector<std::string> biomes = WylCombatSim::MapConfigManager::GetBiomesForMap(context->GetMapName());
  DebugMapNameString->SetText(context->GetMapName() +
                              (biomes.empty() ? "" : fmt::format("\n({})", fmt::join(biomes, ", "))));
  // The map name and its biomes are only for developers, so the label is hidden unless the
  // developer GUI is on.
  DebugMapNameString->Owner().SetActive(engine::DevGui::IsOn());
  // A battle from the loader keeps the debug toggle and the quit button. The others hide both and
  // get the shared HUD with a home button instead.
  if (context->IsCombatFromLoader()) return;
  DebugDeployToggleButton->SetActive(false);
  QuitButtonListener->Owner().SetActive(false);
  CreateSharedHUD();
}

void CombatUIWindow::GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) {
  switch (flowEvent) {
    case WylCommon::GAMEFLOW_CloseCombatUI: engine::log::Info("CLOSE COMBAT UI"); return CloseWindow();
    case WylCommon::GAMEFLOW_Temp_TransitionFromCombatView: return CloseWindow();
    case WylCommon::GAMEFLOW_ShowCombatUI:
    case WylCommon::GAMEFLOW_ShowCombatFullScreenTimer: return SetPanelAlpha(1);
    // Stays visible when the other windows hide, so that the player can always go home.
    case WylCommon::GAMEFLOW_HideCombatUI: return CheckForEnd();
    default: return;
  }
}

void CombatUIWindow::OnQuitClicked() {
  // The handler is removed first, so a second click can't end the battle again while the window
  // closes.
  QuitButtonListener->onClick -= {this, &CombatUIWindow::OnQuitClicked};
  if (const auto context = Context()) context->EndGame(WylGameplay::EndGameType::kEndGame_Quit);
  // This comes back through GameFlow_Event, which closes this window. It is sent even without a
  // battle context, so the button always leads out.
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_CloseCombatUI);
}

// Campaign battles have no human opponent, so the player can also restart them.
static void ConfirmLeavingCampaignBattle(const Hux::Action<>& leave) {
  // The third button has no action of its own, so the battle simply goes on.
  GenericTriButtonModal::Open({.title = "ID_CAMPAIGN_COMBAT_QUIT_TITLE",
                               .msg = "ID_CAMPAIGN_COMBAT_QUIT_BODY",
                               .leftButtonText = "ID_CAMPAIGN_BATTLE_QUIT",
                               .onLeftTapped = leave,
                               .leftButtonStyleColor = GenericModal::StyleColor::Secondary,
                               .rightButtonText = "ID_CAMPAIGN_BATTLE_RESTART",
                               .onRightTapped = [] { CampaignManager::Instance()->RestartCombat(); },
                               .thirdButtonText = "ID_CAMPAIGN_BATTLE_CONTINUE"});
}

// Waits for the current transition, because the player can't leave during one.
static engine::Routine ConfirmLeavingAfterTransition(Hux::Action<> leave) {
  co_await engine::Until([] { return !WylGameplay::GameModeCog::IsTransitioning(); });
  // Starts over instead of calling `leave` directly, because the battle may have ended or changed
  // during the wait.
  CombatUIWindow::ConfirmLeaving(leave);
}

void CombatUIWindow::ConfirmLeaving(const Hux::Action<>& leave, Destination destination) {
  // Only trips to other destinations wait for a transition. The way home is handled at once.
  if (destination == Destination::Elsewhere && WylGameplay::GameModeCog::IsTransitioning()) {
    Hux::Coroutines::Run(ConfirmLeavingAfterTransition(leave));
    return;
  }
  // A missing battle counts as not fighting. The same test runs now and again when the player
  // answers, since the battle goes on behind the question.
  const auto isFighting = [](const std::shared_ptr<WylGameplay::CombatLordContext>& battle) {
    return battle && battle->IsLocalPlayerInvolved() && !battle->IsCombatComplete() && !battle->HasError() &&
           battle->m_combatModeInit->CombatType != SimBridge::SIMCTXT_Combat_Replay;
  };
  const auto currentBattle = WylGameplay::CombatLordContext::CurrentCombatContext();
  const bool mustAsk = isFighting(currentBattle) && WylGameplay::CombatLordContext::InCampaignBattle();
  // Leaves without a question if no campaign battle is being fought, or if this call comes from
  // within the `leave` of a battle that the player has already given up.
  if (!mustAsk || currentBattle == abandonedBattle.lock()) return leave();
  // The battle is held weakly, so an unanswered question doesn't keep it alive.
  const auto leaveFight = [isFighting, leave, battle = std::weak_ptr(currentBattle)] {
    if (!isFighting(battle.lock())) return;  // the battle has already ended
    abandonedBattle = battle;                // so that a change of the game mode in `leave` does not ask again
    leave();
    // Cleared right after `leave`, so a later attempt to leave the same battle asks again if this
    // one did not end it.
    abandonedBattle.reset();
  };
  CloseLeaveQuestion();  // replaces a question about another destination
  if (destination == Destination::Home) {
    ConfirmLeavingCampaignBattle(leaveFight);
  } else {
    GenericModal::Open({.title = "ID_CAMPAIGN_COMBAT_QUIT_TITLE",
                        .msg = "ID_CAMPAIGN_COMBAT_QUIT_BODY",
                        .leftButtonText = "ID_YES",
                        .rightButtonText = "ID_NO"},
                       [leaveFight](bool isLeaving) {
                         if (isLeaving) leaveFight();
                       });
  }
  // The question was opened just now, so it is on top of the modal layer. Taken any earlier, this
  // would be some other window or none.
  leaveQuestion = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Modal());
}

bool CombatUIWindow::IsLeaveQuestionOpen() {
  const auto question = leaveQuestion.lock();
  // A question that still exists but is no longer active counts as closed.
  return question && question->IsActive();
}

void CombatUIWindow::CloseLeaveQuestion() {
  // The reference is cleared before the window is closed, so a second call finds nothing to close.
  const auto question = std::exchange(leaveQuestion, {}).lock();
  if (question) Hux::WindowManager::Instance()->Close(question->layer, question->name, question->initData->sourceName);
}

// ---- The HUD

void CombatUIWindow::CreateSharedHUD() {
  using ReactiveViewLayer::ViewContext;
  ViewContext::RenderHierarchy(
      ViewContext::Element<SharedHUD>("SharedHUD", {.isWorldMode = false, .homeButtonType = GetHomeButtonType()}),
      ModeHud::CreateRoot(*Info(), "ViewRootSharedHUD"),
      ModeHud::MakeViewContext(MainGameCamera::Instance()->Camera()));
}

HomeButtonType CombatUIWindow::GetHomeButtonType() const {
  const CombatType type = m_simKnob->combatInitData->CombatType;
  switch (type) {
    case CombatType::World:
    case CombatType::FBPvP: return HomeButtonType::World;
    case CombatType::Campaign: return HomeButtonType::Campaign;
    case CombatType::AvE:
      // Without an active mode, this type falls through to the error and gets the world button.
      if (AvEUtils::IsModeActive()) return HomeButtonType::AvE;
      break;
    default: break;
  }
  // An unexpected type is logged but still gets a button, so the player isn't left without a way
  // home.
  WylCommon::WylLogger::GetLogger<CombatUIWindow>().Error("Unhandled combat type: " +
                                                          std::string(engine::EnumName(type)));
  return HomeButtonType::World;
}

// ---- The connection

void CombatUIWindow::OnUpdate() {
  const auto context = Context();
  // Connection problems don't matter any more once the battle has ended or shows an error.
  const bool isGoingOn = m_simKnob && !IsOver() && !(context && context->IsErrorShown());
  m_combatStability.UpdateState(CombatStability::STATE_HIGH_PING, isGoingOn && IsPingHigh());
  // While the battle is not going on, IsSyncMissing doesn't run, so its countdown stands still and
  // the warning is off.
  m_combatStability.UpdateState(CombatStability::STATE_MISSING_SYNC, isGoingOn && IsSyncMissing());
}

bool CombatUIWindow::IsPingHigh() const {
  const bool isFighting = WylGameplay::CombatStateManager::ValidForUnitDeploy(*m_simKnob);
  const int maxPing = BattleSettings().CombatHighPing;
  // A limit below 1 switches the warning off, as does the feature switch.
  if (!isFighting || maxPing < 1 ||
      !FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_CONNECTION_UI_PING)) {
    return false;
  }
  const auto context = Context();
  const auto* connection = context ? context->GetCombatConnection() : nullptr;
  // The limit itself is still fine: with 300, a ping of 300 gives no warning and 301 does.
  return connection && connection->GetPing() > maxPing;
}

bool CombatUIWindow::IsSyncMissing() {
  if (m_simKnob->epochInfo.SyncTickLate &&
      FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_COM_SIM_ERROR_ICON)) {
    // Each late tick restarts the countdown, so the warning outlasts the delay and doesn't
    // flicker. With a timeout of 2, it stays for 3 seconds after the last late frame.
    m_comSimErrorTimeout = BattleSettings().CombatSyncTickTimeout + 1;
  } else {
    m_comSimErrorTimeout = std::max(0.f, m_comSimErrorTimeout - engine::time::FrameTime());
  }
  // Two switches are involved: the one above decides whether a late tick starts the countdown,
  // this one whether the result is shown.
  return m_comSimErrorTimeout > 0 && FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_CONNECTION_UI_SYNC);
}
