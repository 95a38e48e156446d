#pragma once

#include <memory>

#include "client/ui/window/WindowInfo.h"
#include "engine/scene/Component.h"

class GroundCameraDirector;
class ZooLocalState;
class ZooMapInputHandler;
class ZooMapUI;
class ZooViewManager;

// The root of a viewer scene, in which developers look at units and buildings. It controls the camera, handles touches,
// and opens the viewer's window. Each viewer scene has one, on the object "ZooMap".
class ZooMap : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> viewLayerRootGO;

  ZooMap();
  ~ZooMap() override;

  void Init();           // must be called once, after the scene has loaded
  bool IsReady() const;  // false while the window is opening and has not rendered its views yet

  GroundCameraDirector* CameraDirector() const { return cameraDirector.Get(); }
  ZooMapInputHandler* InputHandler() const { return inputHandler.get(); }
  ZooLocalState* LocalState() const { return localState.get(); }
  ZooViewManager* ViewManager() const { return viewManager.Get(); }
  ZooMapUI* GetZooMapUI() const { return zooMapUI.Get(); }  // null until the window has opened

  static void describe(auto& type) { Fields<&ZooMap::viewLayerRootGO>(type); }

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void OnWindowOpened(Hux::WindowInfoPtr info);

  engine::Ref<GroundCameraDirector> cameraDirector;
  std::unique_ptr<ZooMapInputHandler> inputHandler;
  std::shared_ptr<ZooLocalState> localState;
  engine::Ref<ZooViewManager> viewManager;
  engine::Ref<ZooMapUI> zooMapUI;
};

// Tracks whether the viewer's views are out of date. ZooMapUI renders them.
class ZooViewManager : public engine::Component {
 public:
  void Init(std::shared_ptr<ZooLocalState> state);
  void MarkViewAsDirty(ZooLocalState&) { doesViewNeedUpdate = true; }
  void UpdateAfterInput() { doesViewNeedUpdate = false; }
  void UpdateView() {}

 protected:
  void OnDestroy() override;

 private:
  bool doesViewNeedUpdate = false;
  std::shared_ptr<ZooLocalState> localState;
};
