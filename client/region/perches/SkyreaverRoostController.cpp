/*
 * Sets up the roosts of the home base once the region and the continent's data exist, then passes
 * changes on to them. Begin waits for both, subscribes, initializes each roost and finally
 * registers the controller. Afterwards, changes of entities update the army roosts, and a change
 * of defender updates the defender's roost as well.
 */
#include "client/region/perches/SkyreaverRoostController.h"

#include "client/region/BaseManager.h"
#include "client/region/RegionManager.h"
#include "client/world/data/WorldManager.h"

REGISTER_CLASS(SkyreaverRoostController, engine::Component);

// Also restarts the routine if a cinematic has hidden the town, and so stopped the routine before it was done.
void SkyreaverRoostController::OnEnable() {
  // m_context is set only after the wait in Begin, so null means that setup has not happened yet.
  if (!m_context) StartRoutine(Begin());
}

engine::Routine SkyreaverRoostController::Begin() {
  co_await engine::Until([] { return RegionManager::Instance() && WorldManager::PrimaryContinentContext(); });
  m_context = WorldManager::PrimaryContinentContext();
  m_context->caches().entityLookup.onChanged += {this, &SkyreaverRoostController::updateSkyreaverStates};
  Listen<BaseManager>(&BaseManager::onDefenderChanged, &SkyreaverRoostController::OnDefenderChanged);
  for (std::int32_t i = 0; i < std::ssize(Roosts); ++i) Roosts[i]->init(m_context, i);
  if (Defender) Defender->InitDefender(m_context);
  if (Unlockable) Unlockable->InitUnlockable(m_context);
  // Comes last, so that whoever gets the controller from RegionManager finds its roosts
  // initialized.
  RegionManager::Instance()->RegisterSkyreaverRoostController(*this);
}

void SkyreaverRoostController::OnDestroy() {
  StopListening();
  // The context is null if the controller is destroyed while Begin still waits, and then nothing
  // was subscribed.
  if (m_context) m_context->caches().entityLookup.onChanged -= {this, &SkyreaverRoostController::updateSkyreaverStates};
}

void SkyreaverRoostController::CelebrateUnlock(float flyDelay, std::int32_t index) {
  // An index outside the list throws.
  Roosts.at(index)->PlayIntroAnimation(flyDelay);
}

void SkyreaverRoostController::updateSkyreaverStates() {
  for (const auto& roost : Roosts) {
    if (roost) roost->updateState(false);
  }
}

void SkyreaverRoostController::OnDefenderChanged() {
  updateSkyreaverStates();  // the new defender no longer waits at an army's roost
  if (Defender) Defender->updateState(false);
}
