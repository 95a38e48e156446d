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

  // Downloads the files for battles; all other files are downloaded by their managers. Once the download has ended,
  // either AreAllDownloadsComplete or HasDownloadFailed returns true. Another call starts again, and the result of the
  // earlier download is ignored.
  void StartAllDownloads();
  bool AreAllDownloadsComplete() const { return downloadedCount == std::size(kAssetTypes); }
  // Whether the backend sent no list of files, or the download was aborted.
  bool HasDownloadFailed() const { return hasFailed; }
  int FetchCount() const;  // number of files requested so far, in all sets of data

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
  std::size_t downloadedCount = 0;  // data sets downloaded since the latest start
  bool hasFailed = false;
};

}  // namespace WylApp
