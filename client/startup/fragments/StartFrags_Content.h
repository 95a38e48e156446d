#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Has the list of asset bundles downloaded.
class StartFrag_BundlesDownloadManifest : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Waits for the bundles that the game came with.
class StartFrag_BundlesMountLocal : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Waits for the bundles that are downloaded.
class StartFrag_BundlesDownloadRemote : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// Waits until the downloaded bundles can be used.
class StartFrag_BundlesMountRemote : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// A place in the order of the start: from here on resources on demand can be downloaded.
class StartFrag_DownloadOdr : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

// A place in the order of the start: here the resources on demand are there.
class StartFrag_DownloadOdrWait : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
