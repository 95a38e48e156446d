#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/startup/cinematics/CinematicController.h"
#include "client/ui/kit/UIPositionHelper.h"

class GroundCameraDirector;

namespace AvE {
struct ShowIntroPicks;
}

// The film that shows a squad whom it is up against, before it sets out: the camera of the map flies past the masters
// of the mist, whose portraits the film's clip shows and hides. Its data is a WorldIntroData.
class AvEIntroTransition : public WylApp::CinematicController {
 public:
  using SceneObject = engine::SceneObject;
  using Objects = std::vector<engine::Ref<SceneObject>>;

  // Where the masters stand whom players of the Kovant meet, and those whom players of the Tehlani do. An object two
  // above each holds all that there is of him.
  Objects TehlaniBossGOs, KovantBossGOs;
  engine::Ref<SceneObject> TehlaniParent, KovantParent;  // what players of that side see

  // ---- What the clip's events call
  void ShowPicks() { TellPicks(true); }
  void HidePicks() { TellPicks(false); }

  static void describe(auto& type) {
    Fields<&AvEIntroTransition::TehlaniBossGOs, &AvEIntroTransition::KovantBossGOs, &AvEIntroTransition::TehlaniParent,
           &AvEIntroTransition::KovantParent>(type);
    type.method("ShowPicks", &AvEIntroTransition::ShowPicks);
    type.method("HidePicks", &AvEIntroTransition::HidePicks);
  }

 protected:
  void OnStart() override;
  bool IsReady() override;
  void Begin() override;
  void Finish() override;
  void Skip() override;
  void OnDestroy() override;

 private:
  // A portrait over one of them.
  class PortraitMover {
   public:
    PortraitMover(const engine::Ref<SceneObject>& refGO, SceneObject& portraitGO, const std::string& commanderId,
                  engine::Camera* worldCamera, engine::Camera* uiCamera);
    void UpdatePosition(bool show);
    void Follow();  // to where he is seen now

   private:
    void SetUpPortrait(const std::string& commanderId);

    engine::Ref<SceneObject> portraitGO;
    UIPositionHelper uiHelper;
    bool showPick = false;
  };

  void OnLateUpdate() override;
  void OnShowIntroPicks(const AvE::ShowIntroPicks& action);
  void TellPicks(bool show) const;
  void MakePortraits();
  void GiveBackCamera();

  engine::Vector3 lookAt_{0};  // what the player saw before
  Objects BossGOs;
  std::vector<std::unique_ptr<PortraitMover>> portraitMovers;
  engine::Ref<SceneObject> mainCamera, originalCameraParent;
  engine::Ref<GroundCameraDirector> groundCamera;
  bool hasCamera_ = false, hasPortraits_ = false;
};
