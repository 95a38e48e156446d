#pragma once

#include <map>

#include "client/kernel/Cog.h"
#include "client/rules/RemoteAssetClient.h"
#include "client/session/NetZentroFusionCog.h"

namespace WylApp {

// Holds the remote asset client of each set of data, from the moment that there is a hub.
class AssetClientCog : public WylCommon::Cog<AssetClientCog>, public IZentroStatusEarlobe {
 public:
  using AssetType = RemoteAssetClient::AssetType;

  RemoteAssetClient& GetClientForType(AssetType type);  // throws when the hub's endpoint cannot send files

  // What no manager fetches: the files of battles. It ends, either complete or failed, and may be started again at any
  // time; then only the latest start counts.
  void StartAllDownloads();
  bool AreAllDownloadsComplete() const { return downloadedCount == std::size(kAssetTypes); }
  bool HasDownloadFailed() const { return hasFailed; }  // the backend gave no list
  int FetchCount() const;                               // of files, in all sets of data; it grows while they come

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void ZENTROSTAT_ZentroHubInitialized() override { SetupDownloaders(); }

 private:
  static constexpr AssetType kAssetTypes[] = {AssetType::combat};

  void SetupDownloaders();
  void CleanupDownloaders();
  void HandleDownloadFinished(int start, bool hasList);

  std::map<AssetType, engine::Ref<RemoteAssetClient>> mapRacWorkers;
  int latestStart = 0;
  std::size_t downloadedCount = 0;  // since then
  bool hasFailed = false;
};

}  // namespace WylApp
