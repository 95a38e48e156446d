#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/RemoteAssetClientActivity.h"
#include "engine/core/Json.h"
#include "engine/scene/Component.h"

namespace Hux {
class Database;
}
namespace Hux::Net {
class WebRequest;
}
namespace Hux::Zentro {
class HttpEndPoint;
class Response;
}  // namespace Hux::Zentro

// A file as the backend lists it.
struct RemoteAssetClientEntry {
  std::string id;                 // name, which may include folders
  std::string path;               // its path on the backend
  std::string hash;               // MD5 in 32 lower-case hexadecimal digits
  std::string url;                // download address; empty: the backend itself
  std::string status = "remote";  // "local": the listed version is stored on this device

  bool operator==(const RemoteAssetClientEntry&) const = default;
};

// Keeps the files of one data set in sync with the backend. Files that are stored already and have not changed are not
// downloaded again: an index in the same folder has their hashes. Use it on the main thread; the work is done on a
// thread of its own.
class RemoteAssetClient : public engine::Component {
 public:
  enum class AssetType { rules = 0, combat = 1, balancedata = 2, pyxlocalization = 3, world = 4, NUM = 5 };

  // An update of the listed files. While it is Active, only the worker may use `files`. Afterwards, the status of each
  // file tells whether it is up to date.
  struct Load {
    std::vector<RemoteAssetClientEntry> files;
    std::atomic<bool> Active = true;
    bool isAborted = false;  // canceled, or the backend stopped responding: some files may be old or missing
  };
  using LoadPtr = std::shared_ptr<Load>;

  RemoteAssetClient();
  ~RemoteAssetClient() override;

  // Starts the worker. Throws if the folder for the files cannot be created.
  void Init(Hux::Zentro::HttpEndPoint& endPoint, AssetType favoredAssetType);
  // Updates the files in `assets`, a list of tables with "name", "path", "hash" and "url". Stored files that it does
  // not list are deleted. If it is empty, the previous list is used again. The load always ends; files that cannot be
  // downloaded are logged and stay as they were.
  LoadPtr LoadLatest(const engine::Json& assets);
  // Requests the backend's current list and loads it. The callback receives false if there was no list, in which case
  // nothing changes, or if the load was aborted.
  void RequestList(Hux::Action<bool> cbOnFinished);
  int FetchCount() const { return m_fetchCount; }  // downloads started so far, including retries
  std::chrono::milliseconds firstRetryDelay{500};  // before retrying an unanswered request; doubles with each retry
  std::atomic<bool> Cancel = false;                // while set, no new downloads start
  void Done();                                     // ends the worker, and all loads

  // ---- Snapshots for monitoring
  struct RemoteAssetClientDBStats {
    int numFilesLocal = 0, numFilesRemote = 0;
  };
  std::vector<RemoteAssetClientEntry> ServedFiles() const;  // files of the latest list that the worker has started
  std::vector<RemoteAssetClientEntry> QueuedFiles() const;  // files not downloaded yet
  RemoteAssetClientDBStats DBStats() const;
  std::string DBPath() const { return (DataPath / (DBName + ".db")).string(); }  // of the index
  RemoteAssetClientActivity CurrentActivity() const;
  RemoteAssetClientActivity RequestedActivity() const;

 protected:
  void OnQuit() override { Done(); }  // must happen before the hub ends, because the worker uses its endpoint
  void OnDestroy() override { Done(); }

 private:
  using Entries = std::vector<RemoteAssetClientEntry>;

  // Returns nothing if the name is not allowed.
  std::optional<std::filesystem::path> FilePathFromName(std::string_view name) const;
  Entries ParseList(const engine::Json& assets) const;
  LoadPtr LoadFiles(Entries files);
  void OnList(Hux::Zentro::Response& response, Hux::Action<bool> cbOnFinished);

  // ---- The worker
  void WorkerThread();
  LoadPtr NextLoad();  // waits for the next load; null: the worker must end
  void Update(Load& load);
  void SetupDBFile();
  void CompareWithIndex(Entries& files);
  void SetActivity(RemoteAssetClientActivity::State state);
  void SetError(RemoteAssetClientActivity::ErrorState error, const std::string& details);
  void RunDiskStep(const std::string& action, const std::function<void()>& step);
  void MarkLocal(RemoteAssetClientEntry& file) const;
  bool Fetch(RemoteAssetClientEntry& file);
  bool WaitToRetry(std::chrono::milliseconds length);  // returns false if the worker must end
  std::shared_ptr<Hux::Net::WebRequest> RequestFile(const RemoteAssetClientEntry& file,
                                                    const std::filesystem::path& target);
  void Remove(std::filesystem::path path) const;
  void UpdateEntryInDB(const RemoteAssetClientEntry& file);

  WylCommon::WylLogger& log;
  Hux::Zentro::HttpEndPoint* endPoint = nullptr;
  std::string DBName;  // name of the data set
  std::filesystem::path DataPath;
  std::unique_ptr<Hux::Database> m_dbConnection;  // only used by the worker
  mutable std::mutex m_activityMutex;
  std::condition_variable_any m_activity;  // signals a new entry in m_requested
  Entries m_listed;                        // the latest list
  std::deque<LoadPtr> m_requested;
  LoadPtr m_current = std::make_shared<Load>();  // current or latest load; its files only change under the mutex
  RemoteAssetClientActivity m_currentActivity;
  std::atomic<int> m_fetchCount = 0;
  std::stop_source m_stop;
  std::thread m_workerThread;
};
