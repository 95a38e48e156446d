#pragma once

#include <cstddef>
#include <map>

#include "client/kernel/Cog.h"
#include "client/rules/RemoteAssetClient.h"
#include "client/session/NetZentroFusionCog.h"

namespace WylApp {

// Holds the remote asset client of each set of data, once there is a hub.
class AssetClientCog : public WylCommon::Cog<AssetClientCog>, public IZentroStatusEarlobe {
 public:
  using AssetType = RemoteAssetClient::AssetType;

  RemoteAssetClient& GetClientForType(AssetType type);  // throws if the hub's endpoint can't download files

  // Downloads the files for battles. All other files are downloaded by their managers. The download either
  // completes or fails. May be called again at any time; then only the latest call counts.
  void StartAllDownloads();
  bool AreAllDownloadsComplete() const { return downloadedCount == std::size(kAssetTypes); }
  bool HasDownloadFailed() const { return hasFailed; }  // there was no list, or the download was cut off
  int FetchCount() const;                               // number of files requested so far, in all sets of data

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
  std::size_t downloadedCount = 0;  // since the latest start
  bool hasFailed = false;
};

}  // namespace WylApp
