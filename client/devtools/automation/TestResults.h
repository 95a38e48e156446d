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

// Hears what comes of tests. AutomationRunner::Publishers lists who does.
class ITestResultsPublisher {
 public:
  virtual ~ITestResultsPublisher() = default;
  virtual void PublishSuccess(const TestResultSummary& test, float seconds, const std::string& outputFileName) = 0;
  virtual void PublishError(const TestResultSummary& test, float seconds, const std::string& outputFileName) = 0;
  virtual void Finish(const std::vector<TestResultSummary>& summaries) = 0;  // of all, parts of others included
};

// The base of those that write files. In a program that is started with -runTests they leave that to who has started
// it.
class TestResultsPublisher : public ITestResultsPublisher {
 public:
  static inline bool ForceWrite = false;

  void PublishSuccess(const TestResultSummary& test, float seconds, const std::string& outputFileName) override;
  void PublishError(const TestResultSummary& test, float seconds, const std::string& outputFileName) override;
  void Finish(const std::vector<TestResultSummary>&) override {}

 protected:
  virtual std::string FileExtension() const = 0;
  virtual void WriteSuccess(const TestResultSummary& test, float seconds, const std::string& outputFileName) = 0;
  virtual void WriteError(const TestResultSummary& test, float seconds, const std::string& outputFileName) = 0;

 private:
  std::string FileFor(const std::string& outputFileName) const;
};

// A line for each test, in the folder where the game keeps its own files.
class SessionSummaryPublisher : public TestResultsPublisher {
 public:
  void Finish(const std::vector<TestResultSummary>& summaries) override;

 protected:
  std::string FileExtension() const override { return ".txt"; }
  void WriteSuccess(const TestResultSummary&, float, const std::string& file) override { _outputFilename = file; }
  void WriteError(const TestResultSummary&, float, const std::string& file) override { _outputFilename = file; }

 private:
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
