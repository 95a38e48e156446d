#include "engine/assets/FileSet.h"

#include <algorithm>

#include "engine/core/Stream.h"

namespace engine {

std::vector<std::string> Folder::List() const {
  std::vector<std::string> files;
  for (const std::filesystem::path& folder : {path_, more_}) {
    std::error_code absent;
    constexpr auto kOptions = std::filesystem::directory_options::follow_directory_symlink;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, kOptions, absent)) {
      if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(folder).generic_string());
    }
  }
  std::ranges::sort(files);  // the same order on every machine
  return files;
}

Bytes Folder::Read(const std::string& file) const { return ReadFile(PathOf(file)); }

std::string Folder::UrlOf(const std::string& file) const {
  return "file://" + std::filesystem::absolute(PathOf(file)).string();
}

std::filesystem::path Folder::PathOf(const std::string& file) const {
  return (std::filesystem::exists(path_ / file) ? path_ : more_) / file;
}

}  // namespace engine
