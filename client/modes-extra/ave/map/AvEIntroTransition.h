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

// The cinematic that introduces the bosses to a squad before its run: the map's camera flies past them, and the clip
// shows and hides their portraits. Its data is a WorldIntroData.
class AvEIntroTransition : public WylApp::CinematicController {
 public:
  using SceneObject = engine::SceneObject;
  using Objects = std::vector<engine::Ref<SceneObject>>;

  // Positions of the bosses, by the bosses' own faction: Kovant players meet the Tehlani bosses, and vice versa. The
  // object two levels above each position contains the whole boss.
  Objects TehlaniBossGOs, KovantBossGOs;
  engine::Ref<SceneObject> TehlaniParent, KovantParent;  // scenery for players of that faction

  // ---- Called by the clip's events
  void ShowPicks() { DispatchPicks(true); }
  void HidePicks() { DispatchPicks(false); }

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
  // The portrait over a boss.
  class PortraitMover {
   public:
    PortraitMover(const engine::Ref<SceneObject>& refGO, SceneObject& portraitGO, const std::string& commanderId,
                  engine::Camera* worldCamera, engine::Camera* uiCamera);
    void UpdatePosition(bool show);
    void Follow();  // moves the portrait over the boss's current position

   private:
    void SetUpPortrait(const std::string& commanderId);

    engine::Ref<SceneObject> portraitGO;
    UIPositionHelper uiHelper;
    bool showPick = false;
  };

  void OnLateUpdate() override;
  void OnShowIntroPicks(const AvE::ShowIntroPicks& action);
  void DispatchPicks(bool show) const;
  void MakePortraits();
  void ReturnCamera();

  engine::Vector3 lookAt_{0};  // the camera's target before the cinematic
  Objects BossGOs;
  std::vector<std::unique_ptr<PortraitMover>> portraitMovers;
  engine::Ref<SceneObject> mainCamera, originalCameraParent;
  engine::Ref<GroundCameraDirector> groundCamera;
  bool hasCamera_ = false, hasPortraits_ = false;
};
