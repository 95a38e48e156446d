#pragma once

#include <mutex>
#include <string>
#include <utility>

namespace engine {

// A library that is loaded at run time by its name: "wylai" is libwylai.so, next to the program or among the system's
// libraries. It is loaded on first use, and never unloaded. Any thread may use it.
class SharedLibrary {
 public:
  explicit SharedLibrary(std::string name) : name_(std::move(name)) {}

  bool IsAvailable();

  // Returns a pointer to a function of the library: library.Function<int(const char*)>("Open"). If the function or the
  // library is missing, throws a std::runtime_error that names the function.
  template <class Signature>
  Signature* Function(const char* entryPoint) {
    return reinterpret_cast<Signature*>(Find(entryPoint));
  }

 private:
  void* Find(const char* entryPoint);

  const std::string name_;
  std::once_flag loadOnce_;
  void* handle_ = nullptr;
};

}  // namespace engine
