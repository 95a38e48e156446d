#pragma once

#include "client/startup/IStartFrag.h"

class BundleManager;

namespace WylApp {

// The player hears of bundles that fail for good. While the start waits for them, it tells him itself.
void TellPlayerOfBundles();

// A step that waits for bundles. Should these fail for good, the player is asked to begin anew.
class BundlesStartFrag : public IStartFrag {
 public:
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) final;

 protected:
  virtual bool IsDone(BundleManager& bundles) const = 0;

 private:
  bool hasFailed_ = false;
};

// Waits for the list of bundles.
class StartFrag_BundlesDownloadManifest : public BundlesStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;

 protected:
  bool IsDone(BundleManager& bundles) const override;
};

// Waits for the bundles that the game came with.
class StartFrag_BundlesMountLocal : public BundlesStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;

 protected:
  bool IsDone(BundleManager& bundles) const override;
};

// These two wait for the bundles of the web, if the player needs them already.
class StartFrag_BundlesDownloadRemote : public BundlesStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;

 protected:
  bool IsDone(BundleManager& bundles) const override;
};
class StartFrag_BundlesMountRemote : public BundlesStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;

 protected:
  bool IsDone(BundleManager& bundles) const override;
};

// Places in the order of the start for resources on demand: these are there once both have passed.
class StartFrag_DownloadOdr : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};
class StartFrag_DownloadOdrWait : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
