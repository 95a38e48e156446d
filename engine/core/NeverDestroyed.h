#pragma once

#include <utility>

namespace engine {

// A static object that is never destroyed, because other statics and threads may still use it while the process exits:
//
//   static engine::NeverDestroyed<std::vector<Camera*>> cameras;
//   cameras->push_back(this);
template <class T>
class NeverDestroyed {
 public:
  template <class... Args>
  explicit NeverDestroyed(Args&&... args) : object_(new T(std::forward<Args>(args)...)) {}
  NeverDestroyed(const NeverDestroyed&) = delete;
  NeverDestroyed& operator=(const NeverDestroyed&) = delete;

  T& operator*() const { return *object_; }
  T* operator->() const { return object_; }

 private:
  T* const object_;
};

}  // namespace engine
