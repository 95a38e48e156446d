#include "engine/assets/FileSet.h"

#include <algorithm>

#include "engine/core/Stream.h"

namespace engine {

std::vector<std::string> Folder::List() const {
  std::vector<std::string> files;
  std::error_code ignored;
  constexpr auto kOptions = std::filesystem::directory_options::follow_directory_symlink;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(path_, kOptions, ignored)) {
    if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(path_).generic_string());
  }
  std::ranges::sort(files);  // the same order on every machine
  return files;
}

Bytes Folder::Read(const std::string& file) const { return ReadFile(path_ / file); }

std::string Folder::UrlOf(const std::string& file) const {
  return "file://" + std::filesystem::absolute(path_ / file).string();
}

}  // namespace engine
