#pragma once

#include "client/kernel/SceneStacker.h"
#include "client/startup/IStartFrag.h"

namespace WylApp {

// Loads the texts of the device's language, unless they are there.
class StartFrag_LoadBootCriticalAssets : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// Loads the scene that is there until the first mode brings its own.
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

// Begins to listen for a lack of memory.
class StartFrag_PrepareMemoryManager : public IStartFrag {
 public:
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};

// A place in the order of the start.
class StartFrag_ReportVersionInfo : public IStartFrag {};

// Loads the pictures of the user interface, those of the player's faction among them.
class StartFrag_PrepareAtlasManager : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
};

// Loads what many screens share.
class StartFrag_PreloadSessionPrefabs : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
