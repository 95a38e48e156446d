#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace config {

// The files that battles need besides the rules: settings, base layouts, special powers and maps. They are read during
// start-up on a separate thread, once all files have been downloaded.
class ConfigManager {
 public:
  virtual ~ConfigManager() = default;

  static void init();
  static bool isDoneLoading();  // whether all files were read without errors

  bool m_isDoneLoading = false;

 protected:
  // Reads the file `url` in the folder of downloaded data. If it is a folder, reads all its ".json" files, subfolders
  // first. Errors are logged; in a folder, only the faulty file is skipped.
  void Load(std::string_view url);
  virtual void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) = 0;

 private:
  bool LoadPath(const std::filesystem::path& path);  // false if a file of the folder was skipped
};

// Base class for the managers, which define the `url` of their files. Each login creates a new instance. Old ones are
// kept until the end of the run, because they may still be in use.
template <class Manager>
class ConfigManagerOf : public ConfigManager {
 public:
  static const Manager* Instance() { return instance_; }  // null before the first Init
  static void Init() {
    static std::vector<std::unique_ptr<Manager>> all;
    Manager& newManager = *all.emplace_back(std::make_unique<Manager>());
    newManager.Load(Manager::url);
    instance_ = &newManager;
  }
  static bool IsLoaded() { return instance_ && instance_.load()->m_isDoneLoading; }

 private:
  static inline std::atomic<const Manager*> instance_;
};

}  // namespace config
