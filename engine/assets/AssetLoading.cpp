#include "engine/assets/AssetLoading.h"

#include "engine/core/Log.h"
#include "engine/core/Worker.h"

namespace engine {

AssetLoading::AssetLoading(Read read) {
  auto task = std::make_shared<std::packaged_task<Make()>>(std::move(read));
  read_ = task->get_future();
  RunOnWorker([task] { (*task)(); });
}

bool AssetLoading::IsDone() const {
  return !read_.valid() || read_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

Object* AssetLoading::Get() {
  if (read_.valid()) made_ = LoadOrLog([this] { return read_.get()(); });
  return made_.Get();
}

Object* LoadOrLog(const std::function<Object*()>& load) {
  try {
    return load();
  } catch (const std::exception& error) {
    log::Error("{}", error.what());
    return nullptr;
  }
}

}  // namespace engine
