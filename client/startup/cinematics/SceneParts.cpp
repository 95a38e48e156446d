/*
 * Implements the small components that staged scenes are built from: a prop that reacts to touch,
 * a loader for an additional scene, and a switch that hides an object outside its scene. They
 * share no state, and each works on its own object or on the World.
 */
#include "client/startup/cinematics/SceneParts.h"

#include "engine/scene/World.h"

REGISTER_CLASS(TapTarget, engine::Component);
REGISTER_CLASS(TransitionOnTouch, TapTarget);
REGISTER_CLASS(AdditiveLoadHelper, engine::Component);
REGISTER_CLASS(ActiveSceneObjectUtil, engine::Component);
REGISTER_CLASS(CinematicObject, engine::Component);

// ---- TransitionOnTouch

static const engine::AnimatorParameter kTouched = "Touched";

void TransitionOnTouch::OnCreate() {
  animator = Owner().Get<engine::Animator>();
  collider = Owner().Get<engine::Collider>();
}

void TransitionOnTouch::DoClickAction() {
  if (collider) collider->SetEnabled(false);
  if (animator) animator->SetBool(kTouched, /*value=*/true);
  // A second call within the 3 seconds starts the wait anew. With calls at 0 and 2 seconds, the
  // old routine would reset the prop at 3 instead of 5.
  StopRoutine("Rest");
  StartRoutine(ResetAfterDelay(), "Rest");
}

engine::Routine TransitionOnTouch::ResetAfterDelay() {
  co_await engine::Seconds(3);
  if (animator) animator->SetBool(kTouched, /*value=*/false);
  if (collider) collider->SetEnabled(true);
}

// ---- AdditiveLoadHelper, ActiveSceneObjectUtil

void AdditiveLoadHelper::OnStart() {
  engine::World& world = engine::World::Instance();
  if (world.IsLoaded(additiveLoadScene)) return engine::log::Info("Already loaded: {}", additiveLoadScene);
  engine::log::Info("NOT Already loaded: {}. Adding it now.", additiveLoadScene);
  world.LoadScene(additiveLoadScene, engine::World::Mode::Additive);
}

void ActiveSceneObjectUtil::OnCreate() {
  const engine::Scene* activeScene = engine::World::Instance().ActiveScene();
  // Without an active scene the object is hidden, too.
  if (activeScene && activeScene->Name() == sceneName) return;
  engine::log::Info("{} is turned off in {}", ObjectName(), sceneName);
  Owner().SetActive(false);
}
