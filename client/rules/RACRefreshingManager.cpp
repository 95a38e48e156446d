/*
 * Turns lists of remote assets into loaded data, one list at a time. OnData and
 * SetRemoteAssetClient pass a list to Load, which leaves it in m_next for the single RefreshData
 * routine. LoadFiles waits for the client's files and has the labor pool read them into a Reading,
 * whose data _finalizeDataLoad gives to the subclass. Finish then installs the facades and informs
 * the listeners. m_installed remembers a completely read list, so that the same one is not loaded
 * again.
 */
#include "client/rules/RACRefreshingManager.h"

#include <fmt/format.h>

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/kernel/LaborPoolCog.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/rules/data/Table.h"
#include "client/rules/InitUtils.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/PathInside.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"

namespace {

constexpr const char* kRefreshSegment = "RACRefreshingManager.RefreshData";

}  // namespace

// Does not refer to the manager, because the hub may be destroyed before the task has finished.
struct RACRefreshingManager::LaborTask : WylCommon::ILabor {
  LaborTask(LoadDataThreaded load, std::shared_ptr<Reading> reading) : load(load), reading(std::move(reading)) {}
  void Labor_Run() override {
    load(*reading);
    // Reached only if load did not throw. The pool releases the task either way, so this flag is
    // what tells success from failure.
    reading->isRead = true;
  }

  const LoadDataThreaded load;
  const std::shared_ptr<Reading> reading;
};

RACRefreshingManager::RACRefreshingManager(std::string name, AssetType assetType, WylCommon::WylLogger& log,
                                           LoadDataThreaded load)
    : AutoRefreshingManager(std::move(name), APIVersion), m_assetType(assetType), log(log), m_loadDataThreaded(load) {}

void RACRefreshingManager::SetRemoteAssetClient(RemoteAssetClient* client) {
  remoteAssetClient = client;
  // OnData has already answered the callback of a waiting list, so none is passed on. Setting a
  // null client discards the waiting list.
  if (const Json waitingAssets = std::exchange(assetList, Json()); client && waitingAssets.Size() > 0)
    Load(waitingAssets, nullptr);
}

void RACRefreshingManager::OnData(const Json& data, Hux::Action<bool> cb) {
  const Json list = data["list"];
  // An empty list means that nothing has changed. Before any data are loaded, it makes Load retry the previous list.
  if (list.Size() == 0 && dataLoaded) return cb(true);
  if (list.IsList() && remoteAssetClient) return Load(list, std::move(cb));
  if (list.IsList()) assetList = list;
  cb(true);
}

// Ends the client's worker, which uses the hub's endpoint.
void RACRefreshingManager::Dispose() {
  if (remoteAssetClient) remoteAssetClient->Done();
}

void RACRefreshingManager::Load(const Json& list, Hux::Action<bool> cb) {
  m_next = Notice{list, std::move(cb)};
  // At most one routine runs. If there is one already, it finds the new notice in m_next on its
  // next pass.
  if (!std::exchange(m_isRunning, true)) StartRoutine(RefreshData());
}

// Handles one notice at a time. A newer notice replaces all earlier ones, whose callbacks are then not called.
Hux::Coroutines::Routine RACRefreshingManager::RefreshData() {
  const std::string type(engine::EnumName(m_assetType));
  while (m_next) {
    const Notice notice = *std::exchange(m_next, std::nullopt);
    const auto reading = std::make_shared<Reading>(log);
    const bool isNew = notice.list != m_installed;  // otherwise the set in use stays, because screens show its rows
    LoadTimeProfiler::SegBegin(kRefreshSegment, type);
    if (isNew) {
      m_isLoading = true;
      co_await LoadFiles(notice.list, reading);
      if (reading->isRead) _finalizeDataLoad(notice.list, *reading);
      // Cleared before the wait below, which would otherwise wait for this manager itself.
      m_isLoading = false;
    }
    co_await engine::Until([this] { return m_next || !InitUtils::IsLoading(); });  // install related sets together
    LoadTimeProfiler::SegEnd(kRefreshSegment, type);
    // If a newer notice has arrived, this one ends without a callback or OnDataLoaded, although
    // its data may already have been handed to the subclass.
    if (!m_next) Finish(notice, !isNew || reading->isRead);
  }
  // Nothing is awaited between the loop's last look at m_next and this line, so no notice can slip
  // in between and be left waiting.
  m_isRunning = false;
}

// The parameters are taken by value because the routine outlives many frames. Each early return
// leaves isRead false, so the notice counts as failed.
Hux::Coroutines::Routine RACRefreshingManager::LoadFiles(Json list, std::shared_ptr<Reading> reading) {
  if (!remoteAssetClient) co_return;
  const RemoteAssetClient::LoadPtr files = remoteAssetClient->LoadLatest(list);
  while (files->Active) co_await engine::NextFrame();
  if (files->isAborted) co_return;
  reading->files = files->files;
  auto task = std::make_shared<LaborTask>(m_loadDataThreaded, reading);
  // The pool must hold the only strong reference, hence the move below. A copy kept here would
  // make the wait endless.
  const std::weak_ptr<LaborTask> runningTask = task;
  WylCommon::LaborPoolCog::GetInstance()->QueueLaborTask(std::move(task));
  while (!runningTask.expired()) co_await engine::NextFrame();  // the pool releases the task even if it failed
}

void RACRefreshingManager::Reading::ReadFiles(
    std::string_view profilerPrefix, std::string_view errorPrefix,
    const std::function<void(std::string_view text, const std::string& name)>& read) {
  for (const RemoteAssetClientEntry& file : files) {
    const std::string segment = std::string(profilerPrefix) + file.id;
    const std::filesystem::path path = *engine::PathInside(RulesFileLoader::GetRootConfigPath(), file.id);
    // The file is still read, but the set counts as incomplete, as it does when reading fails. The
    // other files are used all the same.
    if (file.status != "local") isComplete = false;
    LoadTimeProfiler::SegBegin(segment);
    try {
      read(engine::DecodeText(engine::AsText(engine::ReadFile(path))), file.id);
    } catch (...) {
      isComplete = false;
      log.Error("{0}{1}. Try uploading rules? If you already tried that here's the actual problem: \n{2}", errorPrefix,
                file.id, engine::log::Describe(std::current_exception()));
    }
    LoadTimeProfiler::SegEnd(segment);
  }
}

// Counts only for the log: a table adds its number of rows, any other field adds one section if it
// has a value.
void RACRefreshingManager::Reading::CountRows(const engine::Class& type, void* root) {
  for (const engine::Field& field : type.Fields()) {
    if (const auto* table = dynamic_cast<const TableType*>(field.type)) {
      rows += table->CountRows(field.Member(root));
    } else if (field.type->Value(field.Member(root))) {
      ++sections;
    }
  }
}

void RACRefreshingManager::_finalizeDataLoad(const Json& list, const Reading& reading) {
  // After an incomplete reading the list is forgotten, so the same list is loaded again when it
  // next arrives instead of being taken as unchanged.
  m_installed = reading.isComplete ? list : Json();
  std::string content;
  if (reading.rows > 0) content += fmt::format(", rows {}", reading.rows);
  if (reading.sections > 0) content += fmt::format(", sections {}", reading.sections);
  engine::log::Info("Loaded the data set {}: files {}{}", Name(), reading.files.size(), content);
  FinalizeLoadData(reading.data);
}

void RACRefreshingManager::Finish(const Notice& notice, bool isValid) {
  if (isValid) {
    // The facades come first, so that listeners of OnDataLoaded already find the new data there if
    // they could be installed.
    InitUtils::InitMetaDataFacades();
    dataLoaded = true;
    engine::NotifyAll([this] { return Name() + ".OnDataLoaded"; }, OnDataLoaded);
  }
  // An exception that escaped from the callback would end RefreshData with m_isRunning still true,
  // and no later notice would be handled.
  if (notice.cb) engine::Guarded([this] { return "a callback of " + Name(); }, [&] { notice.cb(isValid); });
}
