#pragma once

#include <memory>
#include <string>

#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes/GameMode.h"
#include "client/modes/ModeAudio.h"
#include "client/modes/ModeHud.h"
#include "client/rules/data/HexPos.h"

namespace WylGameplay {

// The mode of the islands that the members of an alliance explore together. It may take an AvEModeInitData; without one
// it shows the map that the player has joined. If there is none, it leads to the player's base.
class AvEMode : public GameMode {
 public:
  AvEMode();
  ~AvEMode() override;

  static inline bool Ready = false;  // the mode is active and its map is complete

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr state) override;

 private:
  static std::string ChooseInstance(const TransitionState& state);  // empty: there is no map to show
  static HexPos GetAvEInitialLookAt(const AvE::InstanceData& instance);
  Routine FetchInstance(std::string id);
  void PrepareReplay(const TransitionState& state);
  void InitCameraForAvE();
  Routine InitViewLayer();
  Routine PlayIntro();
  void ReturnFromCombat();
  void OnIntroCinematicComplete(const AvE::IntroTransitionComplete&);
  void OnReplayComplete(const AvE::ReplayComplete&);

  std::shared_ptr<AvE::InstanceData> fetchedData;  // null: there is no map, and nothing below was created
  bool showReplay = false;                         // whether to replay events since the player's last visit
  bool isIntroPlaying_ = false;
  // Objects of the current visit, and of the one that is ending.
  engine::Ref<engine::SceneObject> gameObject, transitioningOutGameObject;
  ModeHud hud_;
  Hux::WindowInfoPtr sharedHUD_, gameplay_;
  ModeAudio audio_{"AvEMode"};
};

}  // namespace WylGameplay
