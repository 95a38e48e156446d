#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "client/rules/data/RulesHelper.h"
#include "client/rules/RemoteAssetClient.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

// A set of the game's data that the backend may change while the game runs. A notice of the backend lists its files;
// they are brought up to date, read on a worker thread and then put to use together. What cannot be fetched or read is
// logged and left out: it never stops a login. Only a set that the backend fell silent over is asked for again, while
// the one before stays in use.
class RACRefreshingManager : public Hux::Zentro::AutoRefreshingManager {
 public:
  static constexpr int APIVersion = 1;
  using AssetType = RemoteAssetClient::AssetType;

  bool dataLoaded = false;                                // there is a set in use
  Hux::Action<> OnDataLoaded;                             // one has come, be it the same again
  bool IsLoading() const { return m_isLoading || m_next; }  // there will be another one

  // Until there is a client, as in a hub without the game, notices are answered but their files wait.
  void SetRemoteAssetClient(RemoteAssetClient* client);
  void OnData(const Json& data, Hux::Action<bool> cb) override;
  void Dispose() override;

 protected:
  // The files of one notice, on a worker thread.
  struct Reading {
    explicit Reading(WylCommon::WylLogger& log) : log(log) {}
    // Hands the text and the name of each file to `read`. What that throws is logged behind `failure`, and the others
    // go on.
    void ReadFiles(std::string_view profilerPrefix, std::string_view failure,
                   const std::function<void(std::string_view text, const std::string& name)>& read);
    template <class Root>
    void ReadRoot(std::string_view profilerPrefix, std::string_view failure) {
      const auto root = std::make_shared<Root>();
      ReadFiles(profilerPrefix, failure,
                [&](std::string_view text, const std::string& name) { RulesHelper::PopulateTable(*root, text, name); });
      CountRows(engine::RecordClass<Root>(), root.get());
      data = root;
    }
    void CountRows(const engine::Class& type, void* root);

    WylCommon::WylLogger& log;
    std::vector<RemoteAssetClientEntry> files;
    std::shared_ptr<const void> data;    // what was read
    std::size_t rows = 0, sections = 0;  // in its tables, and beside them
    bool isComplete = true;              // so the same files need not be read again
    bool isRead = false;                 // to the end
  };
  using LoadDataThreaded = void (*)(Reading& reading);  // no method: the hub may end meanwhile

  RACRefreshingManager(std::string name, AssetType assetType, WylCommon::WylLogger& log, LoadDataThreaded load);
  virtual void FinalizeLoadData(const std::shared_ptr<const void>& data) = 0;  // keeps it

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
  Json assetList;               // that waits for a client
  Json m_installed;             // the list of what is in use; null when a part of that is missing
  std::optional<Notice> m_next;  // that waits for the one before it
  bool m_isRunning = false;      // RefreshData
  bool m_isLoading = false;      // files
};
