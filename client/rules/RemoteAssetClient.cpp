/*
 * Keeps a folder of downloaded files in step with the lists that the backend sends, and remembers
 * in an SQLite index which versions are stored. RequestList, LoadLatest and LoadFiles put a Load
 * into a queue; a single worker thread takes the loads in order, compares the listed files with
 * the index and the disk, and downloads the rest. Callers watch Active, which turns false when a
 * load is over, whether it succeeded or not. The mutex m_activityMutex guards the queue, the
 * activity and the status of the files being served, while the index is used by the worker alone.
 * Init has to come first, and Done stops and joins the worker.
 */
#include "client/rules/RemoteAssetClient.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <map>
#include <set>
#include <stdexcept>
#include <thread>

#include "client/core/data/Database.h"
#include "client/core/data/Digest.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "client/sdk/hub/Response.h"
#include "engine/core/Enum.h"
#include "engine/core/PathInside.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"

namespace fs = std::filesystem;

using engine::Json;
using Hux::Database;
using Hux::Net::WebRequest;

REGISTER_CLASS(RemoteAssetClient, engine::Component);

namespace {

// Retries after the first try, so a file is requested up to four times.
constexpr int MaxRetry = 3;
// Status of a file that is stored with the listed hash. A file with another status is downloaded
// by Update.
constexpr std::string_view kLocal = "local";
// CompareWithIndex reads the columns by position, hash as 2 and status as 3, so their order
// matters.
constexpr std::string_view kReadAllEntries =
    "SELECT id, path, hash, status FROM RemoteAssetClientEntry ORDER BY id ASC;";

// The temporary file lies in the folder of its target, so the final rename does not have to cross
// file systems. FilePathFromName refuses this extension for listed files.
fs::path TempFilePath(const fs::path& file) { return file.string() + ".tmp"; }

// Returns the hash of a stored file; empty if it cannot be read.
std::string ComputeLocalContentHashStr(const fs::path& path) {
  try {
    engine::FileStream file = engine::FileStream::Open(path);
    Hux::Digest digest = Hux::Digest::MD5();
    // Reading in blocks of 64 KiB keeps memory use small however large the file is.
    std::vector<std::uint8_t> block(64 << 10);
    while (const std::size_t count = file.Read(block)) digest.Update({block.data(), count});
    // The result is compared with the listed hash character by character, so the list has to give
    // MD5 in lowercase hexadecimal digits.
    return engine::ToLower(Hux::Encoding::ToHexString(digest.Final()));
  } catch (const std::exception&) {
    return {};
  }
}

// Runs a statement. If it fails, the log names the operation.
Database::Rows RunAs(std::string_view operation, Database& index, std::string_view statement,
                     std::initializer_list<std::string_view> values = {}) {
  try {
    return index.Run(statement, values);
  } catch (const std::exception& error) {
    engine::log::Warning("{} exception: {}", operation, error.what());
    // The error goes on to WorkerThread, which then drops the connection to the index.
    throw;
  }
}

}  // namespace

RemoteAssetClient::RemoteAssetClient() : log(WylCommon::WylLogger::GetLogger<RemoteAssetClient>()) {}
RemoteAssetClient::~RemoteAssetClient() = default;

void RemoteAssetClient::Init(Hux::Zentro::HttpEndPoint& hubEndPoint, AssetType favoredAssetType) {
  endPoint = &hubEndPoint;
  DBName = engine::EnumName(favoredAssetType);
  DataPath = RulesFileLoader::GetRootConfigPath();
  try {
    fs::create_directories(DataPath);
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/false, "Failed to create dir: " + DataPath.string());
    // Without the folder nothing can be stored, so the error goes to the caller and no worker is
    // started.
    throw;
  }
  // Started last, because the worker reads the fields set above without a lock.
  m_workerThread = engine::StartThread("RAC_" + DBName, [this] { WorkerThread(); });
}

// The stop request also wakes the worker from its waits for a load, a retry or a response, so the
// join does not have to sit through them. The check for joinable allows a call without a running
// worker.
void RemoteAssetClient::Done() {
  m_stop.request_stop();
  if (m_workerThread.joinable()) m_workerThread.join();
}

// ---- Lists

RemoteAssetClient::LoadPtr RemoteAssetClient::LoadLatest(const Json& assets) {
  // An empty list means the files listed last. Passed on as it is, it would make CompareWithIndex
  // delete what is stored.
  return LoadFiles(assets.Size() > 0 ? ParseList(assets) : m_listed);
}

RemoteAssetClient::LoadPtr RemoteAssetClient::LoadFiles(Entries files) {
  m_listed = std::move(files);
  const auto load = std::make_shared<Load>();
  // The load gets its own copy, because the worker changes the status of its files while m_listed
  // may be used for the next load.
  load->files = m_listed;
  // The stop is checked under the same lock that WorkerThread takes for its last sweep over the
  // queue. A load is therefore either queued in time for the sweep or ended here, and nobody waits
  // for it forever.
  const std::lock_guard lock(m_activityMutex);
  if (m_stop.stop_requested()) {
    load->Active = false;
  } else {
    m_requested.push_back(load);
    m_activity.notify_one();
  }
  return load;
}

void RemoteAssetClient::RequestList(Hux::Action<bool> cbOnFinished) {
  endPoint->Get(fmt::format("/{}/list", DBName), {}, {this, &RemoteAssetClient::OnList, std::move(cbOnFinished)});
}

void RemoteAssetClient::OnList(Hux::Zentro::Response& response, Hux::Action<bool> cbOnFinished) {
  LoadPtr load;
  if (response.sucessful && response.result.IsList()) {
    load = LoadFiles(ParseList(response.result));
  } else {
    log.Error("Cannot fetch the list of {0}: {1}", DBName, response.errorStr());
    SetError(RemoteAssetClientActivity::ErrorState::NetworkError, response.errorStr());
  }
  // The routine waits without blocking the caller. Without a load it reports false at once. True
  // means that the load was not aborted, not that each file arrived: one that the backend answers
  // with an error is skipped.
  StartRoutine([load, cbOnFinished]() -> engine::Routine {
    co_await engine::Until([&] { return !load || !load->Active; });
    if (cbOnFinished) cbOnFinished(load && !load->isAborted);
  });
}

RemoteAssetClient::Entries RemoteAssetClient::ParseList(const Json& assets) const {
  using Hux::Dot;
  Entries files;
  // The name is the primary key of the index, so a second entry with the same name would make the
  // insertion in CompareWithIndex fail. The first entry wins.
  std::set<std::string> names;
  for (const Json& item : assets.Items()) {
    RemoteAssetClientEntry file{.id = Dot::String("name", item),
                                .path = Dot::String("path", item),
                                .hash = Dot::String("hash", item),
                                .url = Dot::String("url", item)};
    // CompareWithIndex and Fetch use the path of a listed file without checking it again, and rely
    // on this test.
    if (!FilePathFromName(file.id)) {
      log.Error("{0} cannot have a file named \"{1}\"", DBName, file.id);
    } else if (!names.insert(file.id).second) {
      log.Error("{0} has the file {1} twice", DBName, file.id);
    } else {
      files.push_back(std::move(file));
    }
  }
  return files;
}

// Returns nothing for a name that leads out of the folder or that the client needs for itself.
std::optional<fs::path> RemoteAssetClient::FilePathFromName(std::string_view name) const {
  const auto path = engine::PathInside(DataPath, name);
  // Lowercase, so that "A.TMP" is recognized too. The extension of "rules.db-journal" is
  // ".db-journal", which is why the test below looks at the beginning.
  const std::string extension = path ? engine::ToLower(path->extension().string()) : "";
  // Indexes, their journals, and unfinished downloads.
  const bool isReserved = extension.starts_with(".db") || extension == ".tmp";
  return isReserved ? std::nullopt : path;
}

// ---- The worker

void RemoteAssetClient::WorkerThread() {
  while (const LoadPtr load = NextLoad()) {
    LoadTimeProfiler::SegBegin("RemoteAssetClient.StartDownload", DBName);
    const bool hasSucceeded = engine::Guarded("updating the files of " + DBName, [&] { Update(*load); });
    // An error between BEGIN and COMMIT leaves a transaction open, and SQLite refuses to begin
    // another one on the same connection.
    if (!hasSucceeded) m_dbConnection = nullptr;  // the next load opens the index again and repairs it if necessary
    LoadTimeProfiler::SegEnd("RemoteAssetClient.StartDownload", DBName);
    // Comes last and also after a failure, because waiting code takes the result as final once it
    // sees false.
    load->Active = false;
  }
  const std::lock_guard lock(m_activityMutex);
  // Loads that were still queued at the stop will not be served, so those who wait for them are
  // released.
  for (const LoadPtr& load : m_requested) load->Active = false;
}

RemoteAssetClient::LoadPtr RemoteAssetClient::NextLoad() {
  std::unique_lock lock(m_activityMutex);
  // Changes just the state, so an error of the last load stays visible while the worker is idle.
  m_currentActivity.state = RemoteAssetClientActivity::State::Idle;
  m_activity.wait(lock, m_stop.get_token(), [this] { return !m_requested.empty(); });
  // A stop goes before loads that are still queued.
  if (m_stop.stop_requested()) {
    m_currentActivity.state = RemoteAssetClientActivity::State::Shutdown;
    return nullptr;
  }
  // Stays set after the load is over, so that the status methods can still report on its files.
  m_current = m_requested.front();
  // Assigning the whole value also clears the error of the previous load.
  m_currentActivity = {.state = RemoteAssetClientActivity::State::ListFinished};
  m_requested.pop_front();
  return m_current;
}

void RemoteAssetClient::Update(Load& load) {
  // A cancelled load ends here without touching the index or the stored files.
  load.isAborted = Cancel;
  if (load.isAborted) return;
  if (!m_dbConnection) SetupDBFile();
  CompareWithIndex(load.files);
  SetActivity(RemoteAssetClientActivity::State::FileDownload);
  for (RemoteAssetClientEntry& file : load.files) {
    if (file.status == kLocal) continue;
    // Stays true if Fetch throws, as when the disk has no room. Just this file is given up then,
    // and the loop goes on.
    bool isBackendReachable = true;
    engine::Guarded("updating the file " + file.id, [&] { isBackendReachable = Fetch(file); });
    // The index is told after the file is in place. If the game ends in between, the row still
    // says that the file is missing, and it is downloaded once more.
    if (file.status == kLocal) UpdateEntryInDB(file);
    load.isAborted = !isBackendReachable || Cancel;
    if (load.isAborted) return;
  }
}

// Opens the index, and replaces it if it is damaged. The first failures may only mean that another instance of the game
// is using it. If the disk has no room for it, it is kept in memory, and every run downloads all files.
void RemoteAssetClient::SetupDBFile() {
  const fs::path path = DBPath();
  int failures = 0;
  // Failures one and two are followed by a pause of 50 ms, the third deletes the file, and the
  // fourth try starts with a new one. If that fails as well, the index is opened in memory.
  for (const fs::path& location : {path, path, path, path, fs::path(":memory:")}) {
    try {
      auto index = std::make_unique<Database>(location);
      index->Run("PRAGMA synchronous = OFF;");  // what is lost can be fetched again
      index->Run(
          "CREATE TABLE IF NOT EXISTS RemoteAssetClientEntry("
          "id TEXT PRIMARY KEY, path TEXT, type INTEGER, hash TEXT, status TEXT, url TEXT);");
      // Reads the whole table to find damage here, where the index can still be replaced, and not
      // later in CompareWithIndex.
      index->Run(kReadAllEntries);
      // Set after the statements have succeeded, so Update does not get a half-prepared index.
      m_dbConnection = std::move(index);
      return;
    } catch (const std::exception& error) {
      engine::log::Warning("[RemoteAssetClient:SetupDBFile] Exception creating DB connection for {}: {}",
                           location.string(), error.what());
      std::error_code ignored;
      if (location == path && !fs::exists(path, ignored)) {
        engine::log::Warning("[RemoteAssetClient:SetupDBFile] DB file {} does NOT exist", path.string());
      }
      if (++failures < 3) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
      } else {
        // The failed connection is already closed at this point, because it was local to the try
        // block. Some systems refuse to delete an open file.
        fs::remove(path, ignored);
      }
    }
  }
  throw std::runtime_error("the index cannot be opened");
}

// Finds out which files are already stored in their listed version, and deletes those that are no longer listed.
void RemoteAssetClient::CompareWithIndex(Entries& files) {
  struct Row {
    std::string hash, status;
  };
  // Starts with the whole index and loses the listed files one by one. With a and b in the index
  // and b and c in the list, b is compared, c is inserted, and a remains and is deleted.
  std::map<std::string, Row> rows;
  for (const auto& row : RunAs("GetAllEntriesFromDB", *m_dbConnection, kReadAllEntries))
    rows[row[0]] = {row[2], row[3]};
  // One transaction makes the changes take effect together and spares a commit for each row.
  m_dbConnection->Run("BEGIN TRANSACTION;");
  for (RemoteAssetClientEntry& file : files) {
    const auto row = rows.find(file.id);
    if (row == rows.end()) {
      RunAs("InsertEntryInDB", *m_dbConnection,
            "INSERT INTO RemoteAssetClientEntry(id, path, hash, status) VALUES(?, ?, ?, ?);",
            {file.id, file.path, file.hash, file.status});
      continue;
    }
    const bool isListedVersion = row->second.status == kLocal && row->second.hash == file.hash;
    // The index may be out of date if a file was changed or deleted on the disk, so its content is
    // hashed as well. This is the slow part and is left out if the row already differs.
    if (isListedVersion && ComputeLocalContentHashStr(*FilePathFromName(file.id)) == file.hash) {
      MarkLocal(file);
    } else {
      // Stores the new hash together with a status that is not local, so an interrupted download
      // is not mistaken for a stored file.
      UpdateEntryInDB(file);
    }
    rows.erase(row);
  }
  for (const auto& [id, row] : rows) {
    RunAs("DeleteEntryFromDB", *m_dbConnection, "DELETE FROM RemoteAssetClientEntry WHERE id = ?;", {id});
    // The row may hold a name that is not allowed, and then nothing is deleted from the disk.
    if (const auto path = FilePathFromName(id)) Remove(*path);
  }
  m_dbConnection->Run("COMMIT;");
}

// Also removes folders that become empty, because a file may need their name.
void RemoteAssetClient::Remove(fs::path path) const {
  // The path has to lie inside DataPath, where the climb ends. For "a/b/c.csv" it tries the file,
  // then a/b, then a, and stops at the first folder that is not empty, because removing that
  // fails.
  std::error_code ignored;
  fs::remove(path, ignored);
  while ((path = path.parent_path()) != DataPath && fs::remove(path, ignored)) continue;
}

// Changes an existing row and does nothing without one. CompareWithIndex has made sure that each
// listed file has a row.
void RemoteAssetClient::UpdateEntryInDB(const RemoteAssetClientEntry& file) {
  RunAs("UpdateEntryInDB", *m_dbConnection,
        "UPDATE RemoteAssetClientEntry SET path = ?, hash = ?, status = ? WHERE id = ?;",
        {file.path, file.hash, file.status, file.id});
}

// Downloads a file. Returns false if the backend does not respond: trying the other files would be pointless. An older
// file is only replaced if the hash is right, because the response may be an error message.
bool RemoteAssetClient::Fetch(RemoteAssetClientEntry& file) {
  const fs::path target = *FilePathFromName(file.id);
  const fs::path temporary = TempFilePath(target);
  for (int retry = 0;; ++retry) {
    ++m_fetchCount;
    const std::shared_ptr<WebRequest> request = RequestFile(file, temporary);
    // The wait fails if the worker is asked to stop. The result false then makes Update abort the
    // load.
    if (!request->Wait(m_stop.get_token())) {
      request->Stop();
      return false;
    }
    const bool isDownloaded = request->error().empty();
    const std::string hash = isDownloaded ? ComputeLocalContentHashStr(temporary) : "";
    const bool isValid = isDownloaded && hash == file.hash;
    // A status code of 0 means that no response came. An error status such as 500 still proves
    // that the backend is there.
    const bool hasResponse = request->statusCode() != 0;
    if (!isValid) {
      const std::string error = isDownloaded ? "the hash does not match: " + hash : request->error();
      log.Error("Failed to download item={0} entryUrl={1} entryDest={2} viaTemp={3}: {4}", file.id, file.url,
                target.string(), temporary.string(), error);
      if (retry < MaxRetry) {
        // The pause grows to one, two and four times firstRetryDelay. After a response there is no
        // pause, since the backend is reachable.
        if (!hasResponse && !WaitToRetry(firstRetryDelay * (1 << retry))) return false;
        continue;
      }
      SetError(RemoteAssetClientActivity::ErrorState::NetworkError, error);
    }
    if (isValid || (isDownloaded && !fs::exists(target))) {  // better than no file: the listed hash may be wrong
      // The rename puts the finished file in place in one step, so the target does not hold half a
      // download.
      RunDiskStep(fmt::format("copy file from {} to {}", temporary.string(), target.string()),
                  [&] { fs::rename(temporary, target); });
    }
    // A file kept in spite of a wrong hash is not marked, so the next load requests it again.
    if (isValid) MarkLocal(file);
    // A file with its own URL does not come through the hub's end point, so its failure says
    // nothing about the other files. Otherwise four tries without a response in the last one end
    // the load.
    return !file.url.empty() || hasResponse;
  }
}

bool RemoteAssetClient::WaitToRetry(std::chrono::milliseconds length) {
  std::unique_lock lock(m_activityMutex);
  // The condition is constantly false, so a notification about a new load does not cut the pause
  // short; a stop does. The mutex is free during the wait, so other threads can still queue loads
  // and ask for the status.
  m_activity.wait_for(lock, m_stop.get_token(), length, [] { return false; });
  return !m_stop.stop_requested();
}

std::shared_ptr<WebRequest> RemoteAssetClient::RequestFile(const RemoteAssetClientEntry& file, const fs::path& target) {
  const fs::path folder = target.parent_path();
  // A name may contain folders, which may not exist yet.
  RunDiskStep("create directory " + folder.string(), [&] { fs::create_directories(folder); });
  std::shared_ptr<engine::Stream> output;
  RunDiskStep("create file " + target.string(),
              [&] { output = std::make_shared<engine::FileStream>(engine::FileStream::Create(target)); });
  if (file.url.empty()) {
    const std::string route = fmt::format("/{}/dist/{}", DBName, Hux::Uri::EscapeDataString(file.path));
    return endPoint->Generate(endPoint->Prepare(endPoint->Get(route)), nullptr, 0, std::move(output));
  }
  const auto request = std::make_shared<WebRequest>(file.url);
  // The output has to be set before the start, so that the response goes into the file from the
  // beginning.
  request->SaveTo(std::move(output));
  request->Start();
  return request;
}

// Runs a step on the disk, and reports a failure as a lack of space. Only this file fails, because there may be room
// for another one.
void RemoteAssetClient::RunDiskStep(const std::string& action, const std::function<void()>& step) {
  try {
    step();
  } catch (const std::exception&) {
    SetError(RemoteAssetClientActivity::ErrorState::OutOfSpace, "RemoteAssetClient: Could not " + action);
    // Passed on to end Fetch; Update catches it and goes on with the next file.
    throw;
  }
}

// ---- Status

void RemoteAssetClient::SetActivity(RemoteAssetClientActivity::State state) {
  const std::lock_guard lock(m_activityMutex);
  m_currentActivity.state = state;
}

void RemoteAssetClient::SetError(RemoteAssetClientActivity::ErrorState error, const std::string& details) {
  // Called by the worker and by OnList, hence the lock. The error stays until NextLoad takes
  // another load.
  const std::lock_guard lock(m_activityMutex);
  m_currentActivity.errorState = error;
  m_currentActivity.errorDetails = details;
}

void RemoteAssetClient::MarkLocal(RemoteAssetClientEntry& file) const {
  // The worker is the one that changes the status, but ServedFiles may be copying the files for
  // another thread at the same moment.
  const std::lock_guard lock(m_activityMutex);
  file.status = kLocal;
}

// Returns a copy made under the lock, so the caller can read it while the worker goes on.
RemoteAssetClient::Entries RemoteAssetClient::ServedFiles() const {
  const std::lock_guard lock(m_activityMutex);
  return m_current->files;
}

RemoteAssetClient::Entries RemoteAssetClient::QueuedFiles() const {
  Entries files = ServedFiles();
  // Files whose download failed stay in the result after the load is over.
  std::erase_if(files, [](const RemoteAssetClientEntry& file) { return file.status == kLocal; });
  return files;
}

RemoteAssetClient::RemoteAssetClientDBStats RemoteAssetClient::DBStats() const {
  // Both numbers come from the same copy, so they add up to the number of files: of five files
  // with three local ones, the result is 3 and 2.
  const Entries files = ServedFiles();
  const auto local = static_cast<int>(std::ranges::count(files, kLocal, &RemoteAssetClientEntry::status));
  return {local, static_cast<int>(files.size()) - local};
}

RemoteAssetClientActivity RemoteAssetClient::CurrentActivity() const {
  const std::lock_guard lock(m_activityMutex);
  return m_currentActivity;
}

RemoteAssetClientActivity RemoteAssetClient::RequestedActivity() const {
  const std::lock_guard lock(m_activityMutex);
  using enum RemoteAssetClientActivity::State;
  // Looks at waiting loads alone. One that the worker has already taken shows up in
  // CurrentActivity instead.
  return {.state = m_requested.empty() ? Idle : ListFinished};
}
