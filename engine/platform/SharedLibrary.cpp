#include "engine/platform/SharedLibrary.h"

#include <dlfcn.h>

#include <stdexcept>

namespace engine {

bool SharedLibrary::IsThere() {
  std::call_once(looked_, [this] { handle_ = dlopen(("lib" + name_ + ".so").c_str(), RTLD_NOW | RTLD_LOCAL); });
  return handle_ != nullptr;
}

void* SharedLibrary::Find(const char* entryPoint) {
  void* found = IsThere() ? dlsym(handle_, entryPoint) : nullptr;
  if (!found) throw std::runtime_error(std::string("there is no ") + entryPoint + " in the library " + name_);
  return found;
}

}  // namespace engine
