#include "engine/platform/SharedLibrary.h"

#include <dlfcn.h>

#include <filesystem>
#include <stdexcept>

namespace engine {

bool SharedLibrary::IsAvailable() {
  std::call_once(loadOnce_, [this] {
    // The full path comes first: if a sanitizer intercepts dlopen, a name alone is not found next to the program.
    std::error_code ignored;
    const std::string file = "lib" + name_ + ".so";
    const auto beside = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path() / file;
    handle_ = dlopen(beside.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!handle_) handle_ = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
  });
  return handle_ != nullptr;
}

void* SharedLibrary::Find(const char* entryPoint) {
  void* found = IsAvailable() ? dlsym(handle_, entryPoint) : nullptr;
  if (!found) throw std::runtime_error(std::string("cannot find ") + entryPoint + " in the library " + name_);
  return found;
}

}  // namespace engine
