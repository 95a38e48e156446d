#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameMode.h"
#include "client/modes/ModeAudio.h"
#include "client/modes/ModeHud.h"
#include "client/rules/data/HexPos.h"

namespace WylGameplay {

// The mode of the islands that the members of an alliance explore together. It may take an AvEModeInitData; without one
// the player sees the map that he has joined. Where there is none, he goes on to his base.
class AvEMode : public GameMode {
 public:
  AvEMode();
  ~AvEMode() override;

  static inline bool Ready = false;  // the player is there, and all that the map shows is

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr state) override;

 private:
  static std::string ChooseInstance(const TransitionState& state);  // empty: there is none to see
  static HexPos GetAvEInitialLookAt(const AvE::InstanceData& instance);
  Routine FetchInstance(std::string id);
  void ChooseReplay(const TransitionState& state);
  void InitCameraForAvE();
  Routine InitViewLayer();
  Routine PlayIntro();
  void ReturnFromCombat();
  void OnIntroCinematicComplete(const AvE::IntroTransitionComplete&);
  void OnReplayComplete(const AvE::ReplayComplete&);

  std::shared_ptr<AvE::InstanceData> fetchedData;  // null: nothing of all this is there
  bool showReplay = false;                         // of what has happened since the player was here
  bool isIntroPlaying_ = false;
  // What belongs to this visit, and to the last one.
  engine::Ref<engine::SceneObject> gameObject, transitioningOutGameObject;
  ModeHud hud_;
  Hux::WindowInfoPtr sharedHUD_, gameplay_;
  ModeAudio audio_{"AvEMode"};
};

}  // namespace WylGameplay
