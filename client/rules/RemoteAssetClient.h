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
  std::string id;                 // its name, which may hold folders
  std::string path;               // by which the backend knows it
  std::string hash;               // MD5 in 32 lower-case hexadecimal digits
  std::string url;                // where it comes from, unless the backend sends it itself
  std::string status = "remote";  // "local": it is stored here, just as it is listed

  bool operator==(const RemoteAssetClientEntry&) const = default;
};

// Keeps the files of one set of data as the backend has them. What is stored already, and is still right, is not
// fetched again: an index in the same folder knows the hashes. Main thread; the work is done on a thread of its own.
class RemoteAssetClient : public engine::Component {
 public:
  enum class AssetType { rules = 0, combat = 1, balancedata = 2, pyxlocalization = 3, world = 4, NUM = 5 };

  // Files that are brought up to date. While it is Active they belong to the worker; then their status tells which are.
  struct Load {
    std::vector<RemoteAssetClientEntry> files;
    std::atomic<bool> Active = true;
    std::atomic<int> progress = 0;  // the attempts to fetch something so far
    bool isCutOff = false;          // the backend fell silent, or it was cancelled: some are as they were, or missing
  };
  using LoadPtr = std::shared_ptr<Load>;

  RemoteAssetClient();
  ~RemoteAssetClient() override;

  // Throws when there is no folder for the files.
  void Init(Hux::Zentro::HttpEndPoint& endPoint, AssetType favoredAssetType);
  // Of a list of tables with "name", "path", "hash" and "url". Files of the set that it lacks are deleted. It ends
  // whatever becomes of it; what cannot be fetched stays as it was, and stands in the log.
  LoadPtr LoadLatest(const engine::Json& assets);
  // The same for the list that the backend has now. The callback hears false without one, when all stays as it is, and
  // when the load was cut off.
  void RequestList(Hux::Action<bool> cbOnFinished);
  int FetchCount() const { return m_fetchCount; }  // of all that it has begun to fetch, also again
  std::chrono::milliseconds firstPause{500};      // when nobody answers; each further one is twice as long
  std::atomic<bool> Cancel = false;               // while it is set, nothing more is begun
  void Done();                                    // ends the worker, and all loads

  // ---- For who watches: as it is at this moment
  struct RemoteAssetClientDBStats {
    int numFilesLocal = 0, numFilesRemote = 0;
  };
  std::vector<RemoteAssetClientEntry> ServedFiles() const;  // of the latest list that is taken up
  std::vector<RemoteAssetClientEntry> QueuedFiles() const;  // those that have yet to come
  RemoteAssetClientDBStats DBStats() const;
  std::string DBPath() const { return (DataPath / (DBName + ".db")).string(); }  // of the index
  RemoteAssetClientActivity CurrentActivity() const;
  RemoteAssetClientActivity RequestedActivity() const;

 protected:
  void OnQuit() override { Done(); }  // before the hub goes, whose endpoint the worker uses
  void OnDestroy() override { Done(); }

 private:
  using Entries = std::vector<RemoteAssetClientEntry>;

  std::optional<std::filesystem::path> FilePathFromName(
      std::string_view name) const;  // none for names it must not have
  Entries ParseList(const engine::Json& assets) const;
  void OnList(Hux::Zentro::Response& response, Hux::Action<bool> cbOnFinished);

  // ---- The worker
  void WorkerThread();
  LoadPtr NextLoad();  // waits for one; null when there is to be none
  void Update(Load& load);
  void SetupDBFile();
  void Plan(Entries& files);
  void SetActivity(RemoteAssetClientActivity::State state);
  void OnFault(RemoteAssetClientActivity::ErrorState error, const std::string& details);
  void OnDisk(const std::string& deed, const std::function<void()>& step);
  void MarkLocal(RemoteAssetClientEntry& file) const;
  bool Fetch(RemoteAssetClientEntry& file, Load& load);
  bool Pause(std::chrono::milliseconds length);  // false when all is to end
  std::shared_ptr<Hux::Net::WebRequest> RequestFile(const RemoteAssetClientEntry& file,
                                                    const std::filesystem::path& into);
  void Remove(std::filesystem::path path) const;
  void UpdateEntryInDB(const RemoteAssetClientEntry& file);

  WylCommon::WylLogger& log;
  Hux::Zentro::HttpEndPoint* endPoint = nullptr;
  std::string DBName;  // the set's
  std::filesystem::path DataPath;
  std::unique_ptr<Hux::Database> m_dbConnection;  // the worker's
  mutable std::mutex m_activityMutex;
  std::condition_variable_any m_activity;  // m_requested has one more
  std::deque<LoadPtr> m_requested;
  LoadPtr m_current = std::make_shared<Load>();  // or the latest. The worker changes its files while it holds the mutex
  RemoteAssetClientActivity m_currentActivity;
  std::atomic<int> m_fetchCount = 0;
  std::stop_source m_stop;
  std::thread m_workerThread;
};
