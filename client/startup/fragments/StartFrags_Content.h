#pragma once

#include "client/startup/IStartFrag.h"

class BundleManager;

namespace WylApp {

// Sets the callbacks of the BundleManager. From then on, players are told if bundles fail permanently, and asked again
// if they cancel the download. While the startup waits for bundles, its steps report failures instead. On the first
// island, players can start without the bundles from the web.
void SetBundleCallbacks();

// A step that waits for bundles. If they fail permanently, asks the player to restart.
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

// Waits until the bundles from the web are downloaded, if the player already needs them.
class StartFrag_BundlesDownloadRemote : public BundlesStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;

 protected:
  bool IsDone(BundleManager& bundles) const override;
};
// Waits until the bundles from the web can be used, if the player already needs them.
class StartFrag_BundlesMountRemote : public BundlesStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;

 protected:
  bool IsDone(BundleManager& bundles) const override;
};

// Starts to download on-demand content. Neither the startup nor the game waits for it.
class StartFrag_DownloadOdr : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
};
// Does nothing yet. Steps that need on-demand content can depend on it.
class StartFrag_DownloadOdrWait : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
