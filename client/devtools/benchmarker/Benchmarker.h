#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"

namespace Vardel::Benchmarker {

// BENCHMARK=1 ./play prints at the end what took longest: starts of components, scenes, bundles, assets, requests,
// routines and work of other threads.
struct Benchmarker {
  static constexpr const char* Version = "2.0.2";
  static bool IsActive();
  static bool IsActive(const char* variable);  // `variable`: value of BENCHMARK, or null
  static void Begin();                         // must be called before the game starts
  static std::string Report();                 // longest jobs first
};

struct BenchmarkerLogging {
  // Logs at level Info, whatever the `type`.
  static void LogMessage(std::string_view category, engine::log::Level type, std::string_view message);
  static void LogVerboseMessage(std::string_view category, std::string_view message) {
    LogMessage(category, engine::log::Level::Error, message);
  }
};

// Request to a service that stores reports.
struct StoreBenchmarkReportRequest {
  std::string ReportName, Content;

  static void describe(auto& type) {
    Fields<&StoreBenchmarkReportRequest::ReportName, &StoreBenchmarkReportRequest::Content>(type);
  }
};

// For an empty first scene: loads the game's real first scene, so that its loading is measured, too.
struct BenchmarkPreloader : engine::Component {
  void OnStart() override;
};

struct BenchmarkerSettings : engine::Asset {
  static constexpr float DefaultImportanceThreshold = 0.01f;
  std::vector<std::string> _jobsToIgnore;
  float _importanceThreshold = DefaultImportanceThreshold;  // jobs below this fraction of the longest job are omitted
  std::string _overrideProductName;                         // name at the top of the report; may be empty

  static BenchmarkerSettings* Instance();  // null if the asset is missing
  static float ImportanceThreshold();
  static std::string OverrideProductName();

  static void describe(auto& type) {
    Fields<&BenchmarkerSettings::_jobsToIgnore, &BenchmarkerSettings::_importanceThreshold,
           &BenchmarkerSettings::_overrideProductName>(type);
  }
};

}  // namespace Vardel::Benchmarker
