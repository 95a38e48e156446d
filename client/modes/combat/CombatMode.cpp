/*
 * Takes the player into a battle, runs it and leads them back to where they came from.
 * CreateContext builds combatContext and advances it until the battle is set up; OnTransitioningIn
 * then stores the first problem it finds in m_transitionError. Update leaves the mode if there is
 * such an error or once the context reports that it is done, and m_enteredFrom selects the
 * destination. Unregister leaves the battle but keeps its context in transitionOutCombatContext,
 * because the stage and the scene may still be needed until Cleanup.
 */
#include "client/modes/combat/CombatMode.h"

#include "client/army/rallies/RallySummaryStore.h"
#include "client/combat/channel/CombatSubscriber.h"
#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/sim/GridGenerationUtil.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/combat/CombatRallySummaryMode.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/ave/AvEData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraToggle.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Time.h"

namespace WylGameplay {

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;
using WylCommon::GameFlowEvents;

// ---- Entering the battle

std::shared_ptr<CombatModeInit> CombatMode::FindInitData(const TransitionState& state) {
  // The state holds a shared pointer, so three things can be missing: data of this type, the
  // object it points to, and that object's combatData. All three give null here, and
  // LogMissingData tells them apart.
  const auto* initData = state.Data.GetIf<std::shared_ptr<CombatModeInit>>();
  return initData && *initData && (*initData)->combatData ? *initData : nullptr;
}

static void LogMissingData(const TransitionState& state) {
  const auto* initData = state.Data.GetIf<std::shared_ptr<CombatModeInit>>();
  if (state.Data.IsEmpty()) {
    engine::log::Error("CreateContext transitionState.Data == null transitionState={} to {}", state.FromModeName,
                       state.ToModeName);
  } else if (!initData || !*initData) {
    engine::log::Error("CreateContext transitionState.Data not CombatModeInit, is={}", state.Data.TypeName());
  } else {
    engine::log::Error("CreateContext combatModeInit.combatData == null");
  }
}

engine::Routine CombatMode::Prepare(TransitionStatePtr state) {
  PerformanceManager::Instance().SceneWillActivate("Combat");
  if (auto* toasts = ToasterManager::Instance()) toasts->ClearAllToasts();
  m_transitionError = 0;
  // Stays None if CreateContext finds no usable data. ExitCombatMode then logs an error and takes
  // the same way out as for the world map.
  m_enteredFrom = eEnteredFrom::None;
  if (state->FromModeName == GameModeCog::MODE_NONE || state->FromModeName == GameModeCog::MODE_STARTUP) {
    // The loading screen is a popup, so popups stay open. The camera is off, because the scene behind them is not set
    // up yet.
    if (const auto* camera = MainGameCamera::Instance()) camera->Camera()->SetEnabled(false);
  } else if (state->FromModeName != GameModeCog::MODE_COMBAT_LOADER &&
             !RallySummaryStore::Instance().GetState()->DidAutoJoin) {
    Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  }
  co_await CreateContext(state);
}

// The old mode stays visible while the battle loads and its simulation is set up.
engine::Routine CombatMode::CreateContext(TransitionStatePtr state) {
  const std::shared_ptr<CombatModeInit> init = FindInitData(*state);
  if (!init) {
    LogMissingData(*state);
    co_return;
  }
  engine::log::Info("CreateContext: {}", init->combatData->BattleKnobId);
  m_enteredFrom = init->EnteredFrom;
  m_positionHash = init->PositionHash;
  LeaveBattle();  // a failed attempt to enter a battle may have left one
  combatContext = std::make_shared<CombatLordContext>(init);
  if (combatContext->simKnob) {
    CombatLordCog::GetInstance()->AddContext(combatContext);
  } else {
    engine::log::Error("CreateContext simContextKnob == null");
  }
  GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_Temp_TransitionToCombatView);
  auto flags = HUDVisibilityFlags::Combat;
  if (init->CombatType == SimBridge::SIMCTXT_Combat_Replay) {
    flags = Hux::Flag::Set(flags, HUDVisibilityFlags::ReplaySpeedButton);
  }
  // Assigned last, so that it also removes the replay button while the tutorial island is
  // unfinished.
  if (!NUEUtils::IsNUEIslandComplete()) flags = HUDVisibilityFlags::None;
  if (state->FromModeName != GameModeCog::MODE_COMBAT_RALLY_SUMMARY) NoxPopup::SetHudWithoutPopups(flags);
  // Each pass advances the context by one frame until it reaches LORD_MayhemBloodAndGore. A
  // context with an error keeps the loop going even beyond that state, until the error is gone or
  // Update returns false. If the error remains, GetTransitionError returns 10.
  while (combatContext->lordState < enLordState::LORD_MayhemBloodAndGore || combatContext->HasError()) {
    if (!combatContext->Update(engine::time::FrameTime())) break;
    co_await engine::NextFrame();
  }
  // The check is needed because startAudio dereferences simKnob.
  if (combatContext->simKnob) startAudio();
}

// Returns 0 if the battle can be shown, otherwise the code of the first check that fails. The
// order matters: the context is used only after the init data has been found, since CreateContext
// makes none without it. The codes from 1 to 6 cover objects that OnTransitioningIn and the code
// after it use without further checks.
int CombatMode::GetTransitionError(const TransitionState& state) const {
  if (state.Data.IsEmpty()) {
    engine::log::Error("OnTransitioningIn transitionState.Data == null FromModeName={}", state.FromModeName);
    return 8;
  }
  if (!FindInitData(state)) return 9;
  if (combatContext->HasError()) return 10;
  if (!CombatCameraManager::Instance()) return 1;
  if (!MainGameCamera::Instance()) return 2;
  if (!MainGameCamera::Instance()->Camera()) return 3;
  if (!CameraToggle::Instance()) return 4;
  if (!ViewStateTracker::Instance()) return 5;
  return UISurfaceQueueManager::Instance() ? 0 : 6;
}

engine::Routine CombatMode::OnTransitioningIn(TransitionStatePtr state) {
  constexpr float kMaxBattleSeconds = 900;
  m_transitionError = GetTransitionError(*state);
  if (m_transitionError != 0) {
    engine::log::Error("CombatMode OnTransitioningIn transitionError={}", m_transitionError);
    co_return;
  }
  CombatCameraManager::Instance()->InitScene();
  MainGameCamera::HideBackground();
  MainGameCamera::InitForCombat();
  MainGameCamera::Instance()->Camera()->SetEnabled(true);
  CameraToggle::Instance()->HandleLogicInitDone(state->TransitionType == TransitionType::PushIn);
  combatContext->m_combatModeInit->Activate(*state);
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Combat);
  Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 1});
  // The value -1 means that this mode holds no pause. When one battle follows another directly,
  // the id is still set, so no second pause is requested. The limit of 900 seconds is an upper
  // bound, as Cleanup normally ends the pause earlier.
  if (m_sequenceId == -1) m_sequenceId = UISurfaceQueueManager::Instance()->PauseQueue(kMaxBattleSeconds);
}

void CombatMode::Register(TransitionStatePtr) {
  // There is no context if the init data was missing; Update then leaves the mode because of the
  // error code.
  if (!combatContext) return;
  // A battle on an island keeps the island's data in the store, because the player goes back to
  // that map afterwards.
  if (combatContext->m_combatModeInit->combatData->CombatType != ::CombatType::AvE)
    Dispatcher::Dispatch(AvE::SetInstanceData());
  const bool isGoingOn = m_transitionError == 0 && !combatContext->IsCombatComplete();
  if (isGoingOn) combatContext->UIAlpha = 1;
  const auto rally = RallySummaryStore::Instance().GetState();
  // The rally summary takes precedence over the normal combat UI. Only the full-screen timer is
  // shown along with it.
  if (rally->Entity && rally->ShouldShowSummaryOnJoin) {
    if (!CombatRallySummaryPopup::IsShowing()) CombatRallySummaryPopup::Open();
    GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_ShowCombatFullScreenTimer);
    Dispatcher::Dispatch(RallySummaryToCombatTransitionComplete());
  } else if (isGoingOn) {
    // A battle whose results have already been fetched gets no combat UI. Without a subscriber
    // there can be no fetched results, so the UI is shown.
    if (!combatContext->combatSubscriber || !combatContext->combatSubscriber->FetchedCombatResults) {
      GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_ShowCombatUI);
    }
  }
  PerformanceManager::Instance().LevelStarted();
}

// ---- The battle

WylStateMachine::State::Result CombatMode::Update(float dt) {
  // The error has to be tested first, because combatContext may be null when it is set.
  if (m_transitionError != 0 || !combatContext->Update(dt)) {
    ExitCombatMode();
  } else if (m_combatMusic) {
    m_combatMusic->update(combatContext->combatStateConfigId);
  }
  return Result::Continue;
}

// Returns to the mode that the player came from.
void CombatMode::ExitCombatMode() {
  switch (m_enteredFrom) {
    case eEnteredFrom::Campaign: return CampaignManager::OpenCampaign();
    case eEnteredFrom::Loader: return GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_COMBAT_LOADER);
    case eEnteredFrom::World: return ExitToWorld();
    case eEnteredFrom::None: engine::log::Error("Unhandled EnteredFrom: None"); return ExitToWorld();
  }
}

// Leads to the continent, to an alliance's islands, or to the next battle of a rally.
void CombatMode::ExitToWorld() {
  GameModeCog& modes = *GameModeCog::GetInstance();
  if (!combatContext) return modes.TransitionTo(GameModeCog::MODE_WORLD);
  // Comes before the look at the battle's type, so that a rally continues with its summary
  // whatever kind of battle has just ended.
  if (ShouldTransitionToRallySummary(*combatContext)) {
    return modes.TransitionTo(GameModeCog::MODE_COMBAT_RALLY_SUMMARY, CombatRallySummaryInit{combatContext});
  }
  const CombatModeInit& init = *combatContext->m_combatModeInit;
  const CombatInstanceData& data = *init.combatData;
  if (data.CombatType == ::CombatType::AvE) {
    const auto hostedCombat = engine::ReadRecord<AvE::HostedCombatData>(data.HostedCombatData, "the place of a battle");
    // A live battle goes back to its island in any case. A replay does so only if that island is
    // the active one; otherwise it falls through to the next check, which leads to the world map
    // because the type is not World.
    if (init.CombatType != SimBridge::SIMCTXT_Combat_Replay ||
        hostedCombat.instanceId == AvEUtils::ActiveInstanceId()) {
      return modes.TransitionTo(GameModeCog::MODE_AVE, AvEModeInitData{.aveInstanceId = hostedCombat.instanceId});
    }
  }
  // A missing WorldData is caught here, since the line below dereferences it to find the position
  // to show.
  if (data.CombatType != ::CombatType::World || !data.WorldData) return modes.TransitionTo(GameModeCog::MODE_WORLD);
  modes.TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData::At(data.WorldData->pos));
}

bool CombatMode::ShouldTransitionToRallySummary(const CombatLordContext& context) {
  // A replay or a failed battle doesn't lead to the summary, even if the store still has the
  // Entity of a rally.
  return FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_RALLY_SUMMARY_MODE) &&
         context.m_combatModeInit->CombatType != SimBridge::SIMCTXT_Combat_Replay && !context.HasError() &&
         RallySummaryStore::Instance().GetState()->Entity;
}

void CombatMode::startAudio() {
  m_combatMusic = std::make_unique<AudioCombatMusic>(*combatContext->simKnob);
  AudioManager::GetInstance()->TransitionIn(BalanceDataFacade::Instance().Section(&BalanceData::audio).CombatMix);
}

void CombatMode::stopAudio(std::string_view toMode) {
  if (!m_combatMusic) return;
  // The combat mix is left only for these modes. For others, such as the next battle or the rally
  // summary, it stays in force and only the music is stopped.
  if (toMode == GameModeCog::MODE_REGION || toMode == GameModeCog::MODE_WORLD || toMode == GameModeCog::MODE_CAMPAIGN ||
      toMode == GameModeCog::MODE_AVE) {
    m_combatMusic->halt();
    AudioManager::GetInstance()->TransitionOut(m_combatMusic->MusicId());
  } else {
    m_combatMusic->stop();
  }
  m_combatMusic = nullptr;
}

// ---- Leaving the battle

std::shared_ptr<CombatLordContext> CombatMode::LeaveBattle() {
  // Does nothing without a battle, so it can be called at any time. The id is read before the
  // context is disposed of, and the exchange empties the member so that a second call returns
  // null. The caller decides about the returned context: CreateContext drops it, while Unregister
  // keeps it for its stage and scene.
  if (!combatContext) return nullptr;
  Hux::Zentro::Hub::Find<CombatManager>()->LeaveCombat(combatContext->m_combatModeInit->combatData->BattleKnobId);
  combatContext->Dispose();
  combatContext->Destroy();
  return std::exchange(combatContext, nullptr);
}

void CombatMode::Unregister(TransitionStatePtr state) {
  TourManager::Instance().HidePreviousPointer();
  PerformanceManager::Instance().LevelEnded();
  // The time scale applies to the whole game, so a different speed would carry over into the next
  // mode.
  engine::time::SetScale(1);
  // The music was built from the context's simKnob, so it ends before LeaveBattle disposes of the
  // context.
  stopAudio(state->ToModeName);
  transitionOutCombatContext = LeaveBattle();
  // The world map has its own camera. All other modes immediately need the main camera, which the battle still uses.
  if (transitionOutCombatContext && state->ToModeName != GameModeCog::MODE_WORLD) {
    transitionOutCombatContext->DestroyStage();
  }
  GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
  GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_Temp_TransitionFromCombatView);
  MainGameCamera::ExitForCombat();
  Dispatcher::Dispatch(CombatShutdown());
  if (state->ToModeName != GameModeCog::MODE_AVE) Dispatcher::Dispatch(AvE::SetInstanceData());
  auto* windows = Hux::WindowManager::Instance();
  if (windows && state->ToModeName != GameModeCog::MODE_COMBAT_RALLY_SUMMARY) windows->CloseAll();
}

engine::Routine CombatMode::OnTransitioningOut(TransitionStatePtr state) {
  if (state->TransitionType == TransitionType::PullOut && transitionOutCombatContext) {
    transitionOutCombatContext->DoCameraOutro();
  }
  co_return;
}

engine::Routine CombatMode::Cleanup(TransitionStatePtr state) {
  CombatManager& battles = *Hux::Zentro::Hub::Find<CombatManager>();
  const bool isNextBattle = state->ToModeName == GameModeCog::MODE_COMBAT;
  const bool isInRally = state->ToModeName == GameModeCog::MODE_COMBAT_RALLY_SUMMARY;  // keeps the battlefield
  if (transitionOutCombatContext) {
    // Unregister has already called this unless the next mode is the world map, so DestroyStage
    // has to tolerate a second call.
    transitionOutCombatContext->DestroyStage();
    if (!battles.UseExistingScene && !isInRally) transitionOutCombatContext->UnloadScene();
  }
  // The pause of the popups continues through a direct change to another battle. In other cases
  // the id is reset to -1, so that a later battle can ask for a new pause.
  if (!isNextBattle) {
    if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(std::exchange(m_sequenceId, -1));
  }
  // The next battle and the rally summary still need the cached context and the position, so these
  // are cleared only when the player really leaves combat.
  if (!isNextBattle && !isInRally) {
    battles.CachedCombatContext = nullptr;
    battles.ClearActiveBattlePosition();
  }
  // Counts for one transition only. If it stayed set, the scene of the following battle would not
  // be unloaded either.
  battles.UseExistingScene = false;
  transitionOutCombatContext = nullptr;
  WYL::Combat::Config::GridGenerationUtil::DestroyVisualizationCubes();
  co_return;
}

}  // namespace WylGameplay
