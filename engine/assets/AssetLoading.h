#pragma once

#include <functional>
#include <future>

#include "engine/core/Object.h"
#include "engine/core/Operation.h"

namespace engine {

// An asset on its way: a worker reads its file, and the main thread makes it when it is first asked for.
class AssetLoading : public Operation {
 public:
  using Make = std::function<Object*()>;  // on the main thread
  using Read = std::function<Make()>;     // on a worker; both throw what is wrong
  explicit AssetLoading(Read read);

  bool IsDone() const override;

 protected:
  Object* Get();  // waits for it if need be; null, and a log line, when it is absent or broken

 private:
  std::future<Make> read_;
  Held<Object> made_;
};

template <class T>
class Loading : public AssetLoading {
 public:
  using AssetLoading::AssetLoading;
  T* Get() { return dynamic_cast<T*>(AssetLoading::Get()); }
};

// What `load` returns. What it throws becomes a log line, and null.
Object* LoadOrLog(const std::function<Object*()>& load);

}  // namespace engine
