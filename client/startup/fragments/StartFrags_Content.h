#pragma once

#include "client/startup/IStartFrag.h"

class BundleManager;

namespace WylApp {

// The player hears of bundles that fail for good. While the start waits for them, it tells him itself.
void TellPlayerOfBundles();
// Who has not left his first island yet plays with what came with the game.
bool NeedsRemoteAssets();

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

// Begins to fetch what content on demand there is. The start goes on meanwhile, and so does the game.
class StartFrag_DownloadOdr : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};
// A place in the order of the start, for what will have to wait for some of it.
class StartFrag_DownloadOdrWait : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
