/*
 * Builds the state machine of the modes and updates it. A mode with a transition is entered
 * through a second state, a TransitionModes, which leads on to the mode or, on failure, to None.
 * m_stateMap holds only the modes themselves, so a current state that is not in it means that a
 * transition is running. TransitionTo may first wait for the player's consent, then
 * BeginTransition prepares the transition and makes it the current state. The same update also
 * steps the physics.
 */
#include "client/modes/GameModeCog.h"

#include <stdexcept>

#include "client/combat/hud/CombatUIWindow.h"
#include "client/modes/ave/AvEMode.h"
#include "client/modes/campaign/CampaignMode.h"
#include "client/modes/combat/CombatMode.h"
#include "client/modes/combat/CombatRallySummaryMode.h"
#include "client/modes/DebugModes.h"
#include "client/modes/LoaderModes.h"
#include "client/modes/MigratingContinentMode.h"
#include "client/modes/ModeSelectMode.h"
#include "client/modes/NoneMode.h"
#include "client/modes/NUEChooseFactionMode.h"
#include "client/modes/region/RegionMode.h"
#include "client/modes/StartupMode.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/modes/world/WorldMode.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace WylGameplay {

GameModeCog::GameModeCog(WylCommon::IApparatus& apparatus) : m_apparatus(apparatus) {
  CreateStateMachine();
  m_stateMachine.Initialize();
}

void GameModeCog::CreateStateMachine() {
  using enum TransitionType;
  AddMode<NoneMode>(MODE_NONE);  // first, because the state machine starts in it
  AddMode<StartupMode>(MODE_STARTUP, TRANSITION_TO_STARTUP, Fade);
  AddMode<ModeSelectMode>(MODE_MODE_SELECT, TRANSITION_TO_MODE_SELECT);
  AddMode<UserSelectMode>(MODE_USER_SELECT, TRANSITION_TO_USER_SELECT, Fade);
  AddMode<DebugSceneMode>(MODE_DEBUG_SCENE, TRANSITION_TO_DEBUG_SCENE);
  AddMode<DebugWindowMode>(MODE_DEBUG_WINDOW, TRANSITION_TO_DEBUG_WINDOW);
  AddMode<NUEChooseFactionMode>(MODE_NUE_CHOOSE_FACTION, TRANSITION_TO_NUE_CHOOSE_FACTION);
  AddMode<MigratingContinentMode>(MODE_MIGRATING_CONTINENT, TRANSITION_TO_MIGRATING_CONTINENT);
  // Each pair names the mode being left and the effect for it; other modes get the default. World
  // is thus entered from Region with PullOut, but from Startup with None.
  AddMode<WorldMode>(MODE_WORLD, TRANSITION_TO_WORLD, None,
                     {{"Combat", PullOut},
                      {"CombatRallySummary", PullOut},
                      {"Region", PullOut},
                      {"Campaign", PullOut},
                      {"AvE", PushIn}});
  AddMode<RegionMode>(MODE_REGION, TRANSITION_TO_REGION, None,
                      {{"Combat", PullOut},
                       {"CombatRallySummary", PullOut},
                       {"World", PushIn},
                       {"AvE", PushIn},
                       {"Campaign", CampaignOut}});
  AddMode<CombatMode>(MODE_COMBAT, TRANSITION_TO_COMBAT, None,
                      {{"Combat", PullOut},
                       {"Region", PullOut},
                       {"World", PushIn},
                       {"Campaign", PushIn},
                       {"AvE", PushIn},
                       {"CombatLoader", Fade},
                       {"None", Fade}});
  AddMode<CombatRallySummaryMode>(MODE_COMBAT_RALLY_SUMMARY, TRANSITION_TO_COMBAT_RALLY_SUMMARY);
  AddMode<CampaignMode>(MODE_CAMPAIGN, TRANSITION_TO_CAMPAIGN, None,
                        {{"Combat", PullOut}, {"CombatRallySummary", PullOut}, {"Region", CampaignIn}});
  AddMode<AvEMode>(MODE_AVE, TRANSITION_TO_AVE, None,
                   {{"Combat", PullOut},
                    {"CombatRallySummary", PullOut},
                    {"World", Fade},
                    {"Region", Fade},
                    {"Campaign", Fade},
                    {"AvE", Fade}});
  AddMode<CombatLoaderMode>(MODE_COMBAT_LOADER, TRANSITION_TO_COMBAT_LOADER);
  AddMode<ZooMode>(MODE_ZOO, TRANSITION_TO_ZOO);
  AddMode<ZooLoaderMode>(MODE_ZOO_LOADER, TRANSITION_TO_ZOO_LOADER);
}

template <class T>
void GameModeCog::AddMode(std::string_view name) {
  const auto mode = std::make_shared<T>();
  m_stateMachine.AddState(std::string(name), mode);
  m_stateMap.emplace(name, mode);
}

template <class T>
void GameModeCog::AddMode(std::string_view name, std::string_view transitionName, TransitionType defaultTransition,
                          TransitionModes::Types fromModes) {
  AddMode<T>(name);
  // Dereferenced while this cog is being constructed, so VisualTransitionCog must be registered
  // before it.
  auto& visualTransition = *m_apparatus.Apparatus_Cog<VisualTransitionCog>();
  const auto transition =
      std::make_shared<TransitionModes>(visualTransition, *getMode(name), defaultTransition, std::move(fromModes));
  // The last two names are the states that follow: the mode itself if all goes well, None if a
  // hook throws.
  m_stateMachine.AddState(std::string(transitionName), transition, std::string(name), std::string(MODE_NONE));
  m_transitionMap.emplace(name, TransitionModesMap{std::string(transitionName), transition});
}

GameMode* GameModeCog::getMode(std::string_view id) const { return engine::FindByKey(m_stateMap, id).get(); }

void GameModeCog::TransitionTo(std::string_view modeName, engine::Value data,
                               std::optional<TransitionType> transitionOverride) {
  // Only the ways to World and Region ask the player. A change from Combat to Campaign, for
  // example, begins at once.
  const bool isLeavingBattle =
      GetCurrentStateName() == MODE_COMBAT && (modeName == MODE_WORLD || modeName == MODE_REGION);
  if (!isLeavingBattle) return BeginTransition(modeName, std::move(data), transitionOverride);
  // The answer can come after this call has returned, so the name is copied into a string; a
  // string_view could dangle by then.
  CombatUIWindow::ConfirmLeaving([this, mode = std::string(modeName), data = std::move(data), transitionOverride] {
    BeginTransition(mode, data, transitionOverride);
  });
}

void GameModeCog::BeginTransition(std::string_view modeName, engine::Value data,
                                  std::optional<TransitionType> transitionOverride) {
  const auto target = m_transitionMap.find(modeName);
  // Checked before the current state, so an unmapped name throws even during a transition. None
  // throws too, since it was added without a transition.
  if (target == m_transitionMap.end()) {
    throw std::runtime_error("transition to " + std::string(modeName) + " not mapped");
  }
  const std::string currentModeName = GetCurrentStateName();
  GameMode* from = getMode(currentModeName);
  if (!from) return;  // another transition is running
  const auto& [stateName, transition] = target->second;
  // Must precede SetState, because the transition starts with the data and modes given here.
  transition->InitTransition(std::move(data), *from, currentModeName, target->first, transitionOverride);
  m_stateMachine.SetState(stateName);
}

void GameModeCog::TransitionIfPossible(std::string_view modeName, engine::Value data) {
  if (GameModeCog* modes = GetInstance()) modes->TransitionTo(modeName, std::move(data));
}

bool GameModeCog::IsTransitioning() {
  const GameModeCog* modes = GetInstance();
  // None is in the map as well, so this is false before the first change.
  return modes && !modes->m_stateMap.contains(modes->GetCurrentStateName());
}

void GameModeCog::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  UpdatePhysicsSimulation(dt);
  m_stateMachine.Update(dt);
}

// Steps the physics at a fixed rate, unless the frame loop does so itself.
void GameModeCog::UpdatePhysicsSimulation(float dt) {
  engine::World& world = engine::World::Instance();
  if (world.isPhysicsAutomatic) return;
  // Added before the frame check, so the time of a second update within one frame is kept for the
  // next frame's steps.
  timer += dt;
  if (lastFrame == engine::time::FrameNumber()) return;
  lastFrame = engine::time::FrameNumber();
  // Runs as many whole steps as fit and keeps the rest. With an empty timer, a dt of 0.1 gives
  // three steps and leaves about 0.001 seconds.
  for (; timer >= fixedPhysicsDeltaTime; timer -= fixedPhysicsDeltaTime) world.PhysicsStep();
}

}  // namespace WylGameplay
