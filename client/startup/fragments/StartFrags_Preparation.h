#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Loads the texts of the start.
class StartFrag_LoadBootCriticalAssets : public IStartFrag {};

// Loads the empty scene that the game waits in.
class StartFrag_LoadScene_1Loader : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Begins to listen for a lack of memory.
class StartFrag_PrepareMemoryManager : public IStartFrag {};

// A place in the order of the start.
class StartFrag_ReportVersionInfo : public IStartFrag {};

// Loads the pictures of the user interface.
class StartFrag_PrepareAtlasManager : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Loads what many screens share.
class StartFrag_PreloadSessionPrefabs : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
