#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Operation.h"
#include "engine/core/Value.h"

namespace engine {
class SceneObject;
}

namespace WylApp {

class CinematicTracks;

// Plays the cinematics of the player's faction. Each one is a scene that is loaded on top of the current ones:
//
//   CinematicManager& cinematics = CinematicManager::Instance();
//   cinematics.Play(cinematics.WORLD_PAN_CINE_01, WorldIntroData{town, camera.Parent()});
//
// The CinematicStore tells when a cinematic begins and ends.
class CinematicManager {
 public:
  // ---- The same for both factions
  static constexpr std::string_view INITIAL_INTRO_MOVIE = "IntroCinematic";
  static constexpr std::string_view INITIAL_LOAD_SCENE = "AccountSelect";
  static constexpr std::string_view SH_UNLOCK_CINE = "StrongholdUnlockCinematic";
  static constexpr std::string_view SKYREAVER_UNLOCK_CINE = "SkyreaverUnlockCinematic";
  static constexpr std::string_view AVE_INTRO_TRANSITION = "AvE_IntroCine";

 private:
  const std::string prefix_;  // prefix of all names below

 public:
  const std::string FACTION_SELECT_CINE_01 = prefix_ + "factionSelect_01";
  const std::string FACTION_SELECT_CINE_02 = prefix_ + "factionSelect_02";
  const std::string FACTION_SELECT_CINE_03 = prefix_ + "factionSelect_03";
  const std::string REGION_PAN_CINE_01 = prefix_ + "regionPan_01";
  const std::string WORLD_PAN_CINE_01 = prefix_ + "worldPan_01";
  const std::string WORLD_PAN_CINE_02 = prefix_ + "worldPan_02";
  const std::string WORLD_PAN_CINE_03 = prefix_ + "worldPan_03";
  const std::string WORLD_PAN_CINE_04 = prefix_ + "worldPan_04";
  const std::string WORLD_PAN_CINE_05 = prefix_ + "worldPan_05";
  const std::string NUE_MIGRATING_CINE_00 = prefix_ + "nueMigrating_00";
  const std::string NUE_MIGRATING_CINE_01 = prefix_ + "nueMigrating_01";
  const std::string NUE_MIGRATING_CINE_02 = prefix_ + "nueMigrating_02";
  const std::string NUE_MIGRATING_CINE_03 = prefix_ + "nueMigrating_03";
  const std::string NUE_MIGRATE_TRANSITION_MOVIE = prefix_ + "nueMigrating_TransitionMovie";
  const std::string COMMANDER_UNLOCK_CINE = prefix_ + "commanderUnlock_01";
  const std::string CHALLENGER_UNLOCK_CINE_01 = prefix_ + "challengerUnlock_01";
  const std::string CHALLENGER_UNLOCK_CINE_02 = prefix_ + "challengerUnlock_02";
  const std::string CHALLENGER_UNLOCK_CINE_03 = prefix_ + "challengerUnlock_03";
  const std::string CHALLENGER_UNLOCK_CINE_04 = prefix_ + "challengerUnlock_04";
  const std::string CHALLENGER_UNLOCK_CINE_05 = prefix_ + "challengerUnlock_05";
  const std::string CHALLENGER_UNLOCK_CINE_06 = prefix_ + "challengerUnlock_06";

  explicit CinematicManager(std::string_view faction);

  // Plays the Tehlani's cinematics until the player has a faction.
  static CinematicManager& Instance();
  static void InitializeToFactionSelected(std::string_view faction);

  // Loads the cinematic's scene. `data` is what the cinematic expects; if empty, `cinematicData` stays as it is. If
  // there is no such scene, returns null, but still announces a start and an end in the next frame, because listeners
  // wait for them.
  std::shared_ptr<engine::Operation> Play(std::string_view sceneName, engine::Value data = {});
  // Lets the cinematic move `parent`, such as the camera. Mutes the sounds of the other faction, or all if the player
  // has turned off sound effects.
  void InitTimeline(CinematicTracks& director, engine::SceneObject* parent);
  // Call when a mode is left. Ends the current cinematic, if there is one.
  void StopCurrentCinematic();

  engine::Value cinematicData;      // cleared when a cinematic ends
  std::string currentCinematic;     // the last one played; never cleared
  std::string unfinishedCinematic;  // the cinematic that was requested and hasn't ended, or ""
};

}  // namespace WylApp
