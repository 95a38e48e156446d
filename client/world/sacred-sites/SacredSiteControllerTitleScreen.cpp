/*
 * Plays the fall of the tree once, in step with triggers from outside. The site starts in
 * Tehlani_Harvest and holds there until DestroySacredSiteTrigger prefers another state; it then
 * waits in Tehlani_PreAssault for two flags, one that shows the ships and one that makes them
 * fire. After the destruction it remains in Empty, which has no case here.
 */
#include "client/world/sacred-sites/SacredSiteControllerTitleScreen.h"

#include "engine/scene/World.h"

REGISTER_CLASS(SacredSiteControllerTitleScreen, SacredSiteControllerBase);
REGISTER_CLASS(DestroySacredSiteTrigger, engine::Component);
REGISTER_CLASS(SacredSiteTriggerHelper, engine::Component);

using State = SacredSiteControllerBase::VisualState;

void SacredSiteControllerTitleScreen::OnUpdate() {
  using enum VisualState;
  switch (m_currentState) {
    case Init: return InitStateUpdate(Tehlani_InitHarvest);
    case Tehlani_InitHarvest: return InitStateUpdate(Tehlani_Harvest);
    case Tehlani_Harvest: return Hold(Tehlani_Harvest, Tehlani_PostHarvest);
    case Tehlani_PostHarvest: return TehlaniPostHarvestStateUpdate(Tehlani_InitializeDestruction);
    case Tehlani_InitializeDestruction:
      // The base update has to run first, so that the two calls after it have the last word on
      // which tree is visible.
      TehlaniInitializeDestructionStateUpdate(Tehlani_PreAssault);
      Enable(TehlaniPristineModel, /*enabled=*/true);  // the tree stays intact until it is hit
      return Enable(TehlaniDestructionModel, /*enabled=*/false);
    case Tehlani_PreAssault: return UpdateShips();
    case Tehlani_AssaultFire: return TehlaniAssaultFireStateUpdate(Tehlani_PreDestruction);
    case Tehlani_PreDestruction: return TehlaniPreDestructionStateUpdate(Tehlani_Destruction);
    case Tehlani_Destruction: return TehlaniDestructionStateUpdate(Empty, /*restoresSite=*/false);
    default: return;
  }
}

void SacredSiteControllerTitleScreen::UpdateShips() {
  // Reading a flag also clears it, so each request acts once. A flag set before the site reaches
  // this state is kept until then; if both are set, the ships appear and fire on the same update.
  if (std::exchange(m_bPrepareShips, false)) Enable(TehlaniPreDestructionAssault, /*enabled=*/true);
  if (!std::exchange(m_bTehlaniFireMissiles, false)) return;
  m_currentState = State::Tehlani_AssaultFire;
  FireAssault();
}

void DestroySacredSiteTrigger::OnCreate() {
  auto* site = engine::World::Instance().FindComponent<SacredSiteControllerTitleScreen>();
  if (!site) return;
  site->PrepareShipsToFireMissiles();
  // Changes only the preference, as this is neither a jump nor an inactive state. The site still
  // has to pass through Tehlani_PostHarvest before the ships appear, while fireAfter counts from
  // now.
  site->SetState(State::Tehlani_PreAssault);
  if (fireAfter <= 0) return;
  // The values are parameters and not captures, because a coroutine copies its parameters into its
  // frame, while captures would disappear with the temporary lambda at the first wait. The
  // reference is checked after the wait, as the site may be gone by then.
  StartRoutine([](float seconds, engine::Ref<SacredSiteControllerTitleScreen> ships) -> engine::Routine {
    co_await engine::Seconds(seconds);
    if (ships) ships->TriggerMissilesToFire();
  }(fireAfter, site));
}

// Looks for the base class, so it works with whichever kind of controller the cinematic contains.
// If the cinematic or its site is not there, nothing happens.
void SacredSiteTriggerHelper::OnEnable() {
  const auto* cinematic = engine::World::Instance().Find("intro_sacredSite_med_01_pre");
  auto* site = cinematic ? cinematic->GetInChildren<SacredSiteControllerBase>() : nullptr;
  if (site) site->SetPreferredState(State::Kovant_Harvest);
}
