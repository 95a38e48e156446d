#pragma once

#include <optional>
#include <utility>

#include "client/modes/GameMode.h"
#include "client/modes/ModeAudio.h"
#include "client/modes/ModeHud.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/rules/data/HexPos.h"
#include "client/world/camera/WorldCameraActions.h"

class ClientContinentContext;

namespace WylGameplay {

// The mode of the continent, which all players share. It may take a WorldModeInitData that says where to look; without
// one the player sees the home base.
class WorldMode : public GameMode {
 public:
  static inline bool Ready = false;  // the player is there, and all that the map shows is

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr state) override;

  // The corners of what the player may see: all of the continent, or the sector of the home base where each player has
  // one.
  static std::pair<HexPos, HexPos> GetMinMaxHex(const ClientContinentContext& context);
  static HexPos GetInitialLookAtHex(const std::optional<WorldModeInitData>& init, const ClientContinentContext& context);

 private:
  using Continent = std::shared_ptr<ClientContinentContext>;

  void InitTerrainAndCameraForPrimaryContinent(const Continent& context);
  void InitCamera(HexPos minHex, HexPos maxHex, HexPos lookAt, WorldCameraMode maxMode);
  Routine InitViewLayer(Continent context);
  bool ShowsContinent() const { return !initData || initData->worldType == WorldType::PrimaryContinent; }

  std::optional<WorldModeInitData> initData;
  // What belongs to this visit, and to the last one.
  engine::Ref<engine::SceneObject> gameObject, transitioningOutGameObject;
  ModeHud hud_;
  ModeAudio audio_{"WorldMode"};
};

}  // namespace WylGameplay
