#include "client/rules/RACRefreshingManager.h"

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/kernel/LaborPoolCog.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/rules/data/Table.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Enum.h"
#include "engine/core/PathInside.h"
#include "engine/core/Stream.h"
#include "engine/core/TellAll.h"
#include "engine/core/Text.h"

namespace {

constexpr const char* kRefreshSegment = "RACRefreshingManager.RefreshData";

}  // namespace

struct RACRefreshingManager::LaborTask : WylCommon::ILabor {
  LaborTask(RACRefreshingManager& manager, const Json& list, Hux::Action<bool> cb)
      : manager(manager),
        load(manager.loadDataThreaded_),
        number(++manager.lastLoad_),
        list(list),
        cb(std::move(cb)),
        reading{.log = manager.log} {}
  void Labor_Run() override { load(reading); }
  void Labor_Complete() override { manager._finalizeDataLoad(*this); }

  RACRefreshingManager& manager;  // main thread
  const LoadDataThreaded load;
  const int number;
  const Json list;
  const Hux::Action<bool> cb;
  Reading reading;
};

RACRefreshingManager::RACRefreshingManager(std::string name, AssetType assetType, WylCommon::WylLogger& log,
                                           LoadDataThreaded load)
    : AutoRefreshingManager(std::move(name), APIVersion), m_assetType(assetType), log(log), loadDataThreaded_(load) {}

void RACRefreshingManager::SetRemoteAssetClient(RemoteAssetClient* client) {
  remoteAssetClient = client;
  if (const Json waiting = std::exchange(assetList, Json()); client && waiting.Size() > 0) Load(waiting, nullptr);
}

void RACRefreshingManager::OnData(const Json& data, Hux::Action<bool> cb) {
  if (remoteAssetClient) return Load(data["list"], std::move(cb));
  assetList = data["list"];
  cb(true);
}

void RACRefreshingManager::Load(const Json& list, Hux::Action<bool> cb) {
  StartRoutine(RefreshData(std::make_shared<LaborTask>(*this, list, std::move(cb))));
}

Hux::Coroutines::Routine RACRefreshingManager::RefreshData(std::shared_ptr<LaborTask> task) {
  LoadTimeProfiler::SegBegin(kRefreshSegment, std::string(engine::EnumName(m_assetType)));
  if (!task->list.IsList() || task->list == installed_) {  // all stays, and so do the rows that screens show
    installedLoad_ = task->number;
    Finish(*task);
    co_return;
  }
  const RemoteAssetClient::LoadPtr files = remoteAssetClient->LoadLatest(task->list);
  for (int progress = 0; files->Active; co_await engine::NextFrame()) {
    if (files->progress == progress) continue;
    progress = files->progress;
    Hub().OnLoginProgress();  // a slow server that is asked again and again is no reason to give up
  }
  task->reading.files = files->files;
  WylCommon::LaborPoolCog::GetInstance()->QueueLaborTask(task);
}

void RACRefreshingManager::Reading::ReadFiles(
    std::string_view profilerPrefix, std::string_view failure,
    const std::function<void(std::string_view text, const std::string& name)>& read) {
  for (const RemoteAssetClientEntry& file : files) {
    const std::string segment = std::string(profilerPrefix) + file.id;
    const std::filesystem::path path = *engine::PathInside(RulesFileLoader::GetRootConfigPath(), file.id);
    if (file.status != "local") {
      isComplete = false;
      if (!std::filesystem::exists(path)) continue;  // whoever could not fetch it has said so
    }
    LoadTimeProfiler::SegBegin(segment);
    try {
      read(engine::DecodeText(engine::AsText(engine::ReadFile(path))), file.id);
    } catch (...) {
      isComplete = false;
      log.Error("{0}{1}. Try uploading rules? If you already tried that here's the actual problem: \n{2}", failure,
                file.id, engine::log::Describe(std::current_exception()));
    }
    LoadTimeProfiler::SegEnd(segment);
  }
}

void RACRefreshingManager::Reading::CountRows(const engine::Class& type, void* root) {
  for (const engine::Field& field : type.Fields()) {
    const auto* table = dynamic_cast<const TableType*>(field.type);
    if (table) rows += table->CountRows(field.Member(root));
  }
}

// What is older than the set in use comes too late.
void RACRefreshingManager::_finalizeDataLoad(const LaborTask& task) {
  if (task.number > installedLoad_) {
    installedLoad_ = task.number;
    installed_ = task.reading.isComplete ? task.list : Json();
    engine::log::Info("The data set {} has come: files {}, rows {}", Name(), task.reading.files.size(),
                      task.reading.rows);
    FinalizeLoadData(task.reading.data);
  }
  Finish(task);
}

void RACRefreshingManager::Finish(const LaborTask& task) {
  dataLoaded = true;
  engine::TellAll([this] { return "a listener to " + Name(); }, OnDataLoaded);
  LoadTimeProfiler::SegEnd(kRefreshSegment, std::string(engine::EnumName(m_assetType)));
  if (task.cb) task.cb(true);
}
