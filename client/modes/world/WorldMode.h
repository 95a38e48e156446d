#pragma once

#include <memory>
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
  static inline bool Ready = false;  // the mode is active and its map is complete

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr state) override;

  // Returns the corners of the area that the player can see: the whole continent, or only the home base's sector on an
  // island where each player has their own sector.
  static std::pair<HexPos, HexPos> GetMinMaxHex(const ClientContinentContext& context);
  static HexPos GetInitialLookAtHex(const std::optional<WorldModeInitData>& init,
                                    const ClientContinentContext& context);

 private:
  using Continent = std::shared_ptr<ClientContinentContext>;

  void InitTerrainAndCameraForPrimaryContinent(const Continent& context);
  void InitCamera(HexPos minHex, HexPos maxHex, HexPos lookAt, WorldCameraMode maxMode);
  Routine InitViewLayer(Continent context);
  bool ShowsContinent() const { return !initData || initData->worldType == WorldType::PrimaryContinent; }

  std::optional<WorldModeInitData> initData;
  // Objects of the current visit, and of the one that is ending.
  engine::Ref<engine::SceneObject> gameObject, transitioningOutGameObject;
  ModeHud hud_;
  ModeAudio audio_{"WorldMode"};
};

}  // namespace WylGameplay
