#pragma once

#include "client/kernel/SceneStacker.h"
#include "client/startup/IStartFrag.h"

namespace WylApp {

// Loads the texts in the device's language, unless they are loaded already.
class StartFrag_LoadBootCriticalAssets : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// Loads the scene that is used until the first mode loads its own.
class StartFrag_LoadScene_1Loader : public IStartFrag, ISceneFlow {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }

 private:
  static constexpr const char* SCENE_NAME = "1_loader";

  void SceneFlow_Event(enSceneTransitionNotices flowEvent, int sceneId) override;

  bool flagSceneLoaded = false;
};

// Starts listening for low-memory warnings.
class StartFrag_PrepareMemoryManager : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// Does nothing but complete its step of the startup.
class StartFrag_ReportVersionInfo : public IStartFrag {};

// Loads the texture atlases of the user interface, including those of the player's faction.
class StartFrag_PrepareAtlasManager : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
};

// Preloads templates that many screens share.
class StartFrag_PreloadSessionPrefabs : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
