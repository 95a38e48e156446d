#pragma once

#include <functional>
#include <future>

#include "engine/core/Object.h"
#include "engine/core/Operation.h"

namespace engine {

// An asset that is being loaded: a worker reads its file, and the main thread creates it on first access.
class AssetLoading : public Operation {
 public:
  using Make = std::function<Object*()>;  // runs on the main thread; throws if it fails
  using Read = std::function<Make()>;     // runs on a worker; throws if it fails
  explicit AssetLoading(Read read);

  bool IsDone() const override;

 protected:
  Object* Get();  // waits if necessary; if the asset is absent or broken, logs an error and returns null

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

// Returns the result of `load`. If it throws, logs the exception and returns null.
Object* LoadOrLog(const std::function<Object*()>& load);

}  // namespace engine
