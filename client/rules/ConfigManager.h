#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace config {

// The files that battles read beside the rules: settings, layouts of bases, special powers, maps. Start-up has them
// read on a thread of its own, once all files were fetched.
class ConfigManager {
 public:
  virtual ~ConfigManager() = default;

  static void init();
  static bool isDoneLoading();  // all of them, without an error

  bool m_isDoneLoading = false;

 protected:
  // Reads a file below the folder of fetched data, or every ".json" file of a folder there, those of its own folders
  // first. An error is logged; in a folder it costs that file only.
  void Load(std::string_view url);
  virtual void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) = 0;

 private:
  void LoadPath(const std::filesystem::path& path);
};

// The base of one kind, which has its `url`. Who still reads an instance when another login brings the next keeps it:
// they live to the end of the run.
template <class Manager>
class ConfigManagerOf : public ConfigManager {
 public:
  static const Manager* Instance() { return instance_; }  // null before the first Init
  static void Init() {
    static std::vector<std::unique_ptr<Manager>> all;
    Manager& made = *all.emplace_back(std::make_unique<Manager>());
    made.Load(Manager::url);
    instance_ = &made;
  }
  static bool IsLoaded() { return instance_ && instance_.load()->m_isDoneLoading; }

 private:
  static inline std::atomic<const Manager*> instance_;
};

}  // namespace config
