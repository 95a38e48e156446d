#include "client/startup/cinematics/CinematicManager.h"

#include "client/core/runtime/Coroutines.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "engine/scene/World.h"

namespace WylApp {

using ReactiveViewLayer::Dispatcher;

static std::unique_ptr<CinematicManager> instance;

CinematicManager::CinematicManager(std::string_view faction)
    : prefix_(PlayerFaction::IsTehlani(faction) ? "cine_tl_" : "cine_kovant_") {}

CinematicManager& CinematicManager::Instance() {
  if (!instance) InitializeToFactionSelected(PlayerFaction::Tehlani);
  return *instance;
}

void CinematicManager::InitializeToFactionSelected(std::string_view faction) {
  instance = std::make_unique<CinematicManager>(faction);
}

std::shared_ptr<engine::Operation> CinematicManager::Play(std::string_view sceneName, engine::Value data) {
  if (!data.IsEmpty()) cinematicData = std::move(data);
  currentCinematic = unfinishedCinematic = sceneName;
  engine::World& world = engine::World::Instance();
  if (world.CanLoad(sceneName)) return world.LoadScene(sceneName, engine::World::Mode::Additive);
  engine::log::Error("Scene with name {} could not be found", sceneName);
  Hux::Coroutines::NextFrame([name = currentCinematic] {
    Dispatcher::Dispatch(CinematicStarted{name});
    Dispatcher::Dispatch(CinematicEnded{name});
  });
  return nullptr;
}

void CinematicManager::InitTimeline(CinematicTracks& director, engine::SceneObject* parent) {
  director.Bind("Animation Track", parent);
  const bool isTehlani = LocalPlayerUtils::IsTehlani();
  for (const auto& track : director.Tracks()) {
    if (!track.source) continue;
    const bool isOtherFaction = track.Name() == (isTehlani ? "Kovant Audio" : "Tehlani Audio");
    track.source->isMuted = isOtherFaction || !SettingsUtils::IsSoundFXEnabled();
  }
}

void CinematicManager::StopCurrentCinematic() {
  engine::World& world = engine::World::Instance();
  const std::string name = CinematicStore::CinematicName();
  if (!CinematicStore::IsPlaying() || !world.IsLoaded(name)) return;
  Dispatcher::Dispatch(CinematicEnded{name});
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionUnSquint(1);
  world.UnloadScene(name);
}

}  // namespace WylApp
