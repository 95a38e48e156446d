#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Bytes.h"

namespace Vardel::Gorvane {

struct TestResultSummary {
  std::string TestName;
  std::int32_t NumberOfSuccesses = 0, NumberOfFailures = 0;
  std::string SummaryMessage;
  std::int64_t EndTime = 0;  // in seconds since 1970
  std::string ParentName;    // the test that this one was a part of

  std::string ToString() const;
};

// Writes what came of tests into a file in the folder where the game keeps its own. A program that is started with
// -runTests leaves that to who has started it.
class SessionSummaryPublisher {
 public:
  static inline bool ForceWrite = false;

  void PublishSuccess(const std::string& outputFileName) { Remember(outputFileName); }
  void PublishError(const std::string& outputFileName) { Remember(outputFileName); }
  void Finish(const std::vector<TestResultSummary>& summaries) const;
  static std::string FileExtension() { return ".txt"; }

 private:
  void Remember(const std::string& outputFileName);
  std::string _outputFilename;
};

// What was logged while tests ran, by whom.
struct RunResultLog {
  std::string runId, clientId;
  std::vector<std::string> logMessages;
};

// What a run leaves besides: a file that is there, or the bytes of one.
struct CustomArtifact {
  std::string Name;
};
struct FileArtifact : CustomArtifact {
  std::string Filename;
};
struct RawArtifact : CustomArtifact {
  engine::Bytes Content;
};

struct CustomArtifactRegistry {
  static inline Hux::Action<> OnPublishCustomArtifacts;  // a run is over: who keeps something else of it does so now
  static void RaisePublishEvent();
};

}  // namespace Vardel::Gorvane
