#pragma once

#include <mutex>
#include <string>

namespace engine {

// Code that is found by name when the game runs: "wylai" is libwylai.so, beside the program or where the system keeps
// libraries. It is loaded when it is first needed, and stays. Any thread may use it.
class SharedLibrary {
 public:
  explicit SharedLibrary(std::string name) : name_(std::move(name)) {}

  bool IsThere();

  // library.Function<int(const char*)>("Open") is a pointer to that function. Throws std::runtime_error, which names
  // the entry point, when it or the library is missing.
  template <class Signature>
  Signature* Function(const char* entryPoint) {
    return reinterpret_cast<Signature*>(Find(entryPoint));
  }

 private:
  void* Find(const char* entryPoint);

  const std::string name_;
  std::once_flag looked_;
  void* handle_ = nullptr;
};

}  // namespace engine
