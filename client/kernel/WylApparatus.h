#pragma once

#include <memory>

#include "client/kernel/AppFlowEvents.h"
#include "client/kernel/CogGooeyTree.h"
#include "client/kernel/CogManager.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace WylApp {

// The root of the client: a component that is created with the first scene and lives until the client ends. It creates
// the cogs and turns the engine's notifications into their life cycle: prepared, running, paused, running again,
// finished.
// The order is guaranteed: on a resume, listeners are notified before the threads start; on a pause, the threads end
// before listeners are notified. The client starts paused, so its first frame is a resume.
class WylApparatus : public engine::Component, public WylCommon::IApparatus {
 public:
  static WylApparatus* Apparatus() { return static_cast<WylApparatus*>(Live()); }  // null if no client is running

  // Returns null if no client is running or the cog is not a T. Throws if the id was never registered.
  template <class T>
  static T* GetCog(Wyl::CCDT::CogId id = T::MOD_TAG()) {
    return dynamic_cast<T*>(WylCommon::FindLiveCog(id));
  }
  template <class T>
  T* FindCog(Wyl::CCDT::CogId id) {
    return GetCog<T>(id);
  }

  WylCommon::CogManager& GetCogManager() { return *mgrCogs; }
  CogGooeyTree& GetGooeyTree() { return *cogGooeyTree; }
  engine::SceneObject* GooeyRoot() { return cogGooeyTree->GetGoeeyGoRoot(); }

  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return mgrCogs->CogMgr_FindCog(id); }
  engine::SceneObject* Apparatus_GetApparatusObject() override { return &Owner(); }
  engine::SceneObject* Apparatus_GetGooeyAttachPointRootObject() override { return &Owner(); }
  WylCommon::ISimLogicHooks* Apparatus_GetSimLogicHooks() override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnPhysicsStep() override { ResumeCheck(); }
  void OnPause(bool paused) override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void ResumeCheck();
  void Pause();
  void OnLevelWasLoadedCallback(engine::Scene& scene, engine::World::Mode mode);

  WylCommon::WylLogger* log = nullptr;
  std::unique_ptr<CogGooeyTree> cogGooeyTree;
  std::unique_ptr<WylCommon::CogManager> mgrCogs;  // null in a second root object, which does nothing
  WylCommon::AppFlowEvents* appFlow = nullptr;     // null until the cogs are prepared
  WylCommon::DrudgeManager* mgrDrudges = nullptr;
  bool flagApplicationIsPaused = true;
};

}  // namespace WylApp
