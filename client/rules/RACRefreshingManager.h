#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RulesHelper.h"
#include "client/rules/RemoteAssetClient.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

// A set of the game's data that the backend may change while the game runs. A notice from the backend lists its files.
// They are downloaded, read on a worker thread and then installed together. Files that cannot be downloaded or read are
// logged and skipped, so they never block a login. If the backend stops responding, the previous set stays in use, and
// the new one is requested again.
class RACRefreshingManager : public Hux::Zentro::AutoRefreshingManager {
 public:
  static constexpr int APIVersion = 1;
  using AssetType = RemoteAssetClient::AssetType;

  bool dataLoaded = false;                                  // a set is in use
  Hux::Action<> OnDataLoaded;                               // a set has arrived, even if it is the same as before
  bool IsLoading() const { return m_isLoading || m_next; }  // a new set is on its way

  // Without a client, notices are only acknowledged. The latest one is loaded once a client is set.
  void SetRemoteAssetClient(RemoteAssetClient* client);
  void OnData(const Json& data, Hux::Action<bool> cb) override;
  void Dispose() override;

 protected:
  // Reads the files of one notice on a worker thread.
  struct Reading {
    explicit Reading(WylCommon::WylLogger& log) : log(log) {}
    // Calls `read` with the text and the name of each file. If it throws, the error is logged after `errorPrefix`,
    // and the other files are still read.
    void ReadFiles(std::string_view profilerPrefix, std::string_view errorPrefix,
                   const std::function<void(std::string_view text, const std::string& name)>& read);
    template <class Root>
    void ReadRoot(std::string_view profilerPrefix, std::string_view errorPrefix) {
      const auto root = std::make_shared<Root>();
      ReadFiles(profilerPrefix, errorPrefix,
                [&](std::string_view text, const std::string& name) { RulesHelper::PopulateTable(*root, text, name); });
      CountRows(engine::RecordClass<Root>(), root.get());
      data = root;
    }
    void CountRows(const engine::Class& type, void* root);

    WylCommon::WylLogger& log;
    std::vector<RemoteAssetClientEntry> files;
    std::shared_ptr<const void> data;  // what was read
    std::size_t rows = 0;              // table rows that were read
    std::size_t sections = 0;          // other values that were read
    bool isComplete = true;            // false: the same files must be read again next time
    bool isRead = false;               // reading has finished
  };
  using LoadDataThreaded = void (*)(Reading& reading);  // not a method, because the hub may be destroyed while it runs

  RACRefreshingManager(std::string name, AssetType assetType, WylCommon::WylLogger& log, LoadDataThreaded load);
  virtual void FinalizeLoadData(const std::shared_ptr<const void>& data) = 0;  // stores `data`

 private:
  struct LaborTask;
  struct Notice {
    Json list;
    Hux::Action<bool> cb;
  };

  void Load(const Json& list, Hux::Action<bool> cb);
  Hux::Coroutines::Routine RefreshData();
  Hux::Coroutines::Routine LoadFiles(Json list, std::shared_ptr<Reading> reading);
  void _finalizeDataLoad(const Json& list, const Reading& reading);
  void Finish(const Notice& notice, bool isValid);

  const AssetType m_assetType;
  WylCommon::WylLogger& log;
  const LoadDataThreaded m_loadDataThreaded;
  engine::Ref<RemoteAssetClient> remoteAssetClient;
  Json assetList;                // list of files to load once a client is set
  Json m_installed;              // files of the set in use; null if some of them are missing
  std::optional<Notice> m_next;  // next notice, while another one is being handled
  bool m_isRunning = false;      // RefreshData is running
  bool m_isLoading = false;      // files are being downloaded or read
};
