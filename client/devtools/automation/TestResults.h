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
  std::string ParentName;    // name of the enclosing test; empty: none

  std::string ToString() const;
};

// Receives the results of tests. AutomationRunner::Publishers lists the publishers in use.
class ITestResultsPublisher {
 public:
  using Messages = std::vector<std::string>;

  virtual ~ITestResultsPublisher() = default;
  virtual void PublishSuccess(const std::string& testName, float seconds, const std::string& outputFileName,
                              const Messages& log, const std::string& parentName) = 0;
  virtual void PublishError(const std::string& testName, float seconds, const std::string& error,
                            const std::string& outputFileName, const Messages& log, const std::string& parentName) = 0;
  virtual void Shutdown(const Messages& log) = 0;
  // `summaries` includes nested tests.
  virtual void Finish(const std::vector<TestResultSummary>& summaries, const Messages& log) = 0;
};

// Base class of publishers that write files. If the program was started with -runTests, they write nothing, because the
// process that started it writes the results.
class TestResultsPublisher : public ITestResultsPublisher {
 public:
  static inline bool ForceWrite = false;

  void PublishSuccess(const std::string& testName, float seconds, const std::string& outputFileName,
                      const Messages& log, const std::string& parentName) override;
  void PublishError(const std::string& testName, float seconds, const std::string& error,
                    const std::string& outputFileName, const Messages& log, const std::string& parentName) override;
  void Shutdown(const Messages&) override {}
  void Finish(const std::vector<TestResultSummary>&, const Messages&) override {}

 protected:
  virtual std::string FileExtension() const = 0;
  virtual void WriteSuccess(const std::string& testName, float seconds, const std::string& outputFileName,
                            const Messages& log, const std::string& parentName) = 0;
  virtual void WriteError(const std::string& testName, float seconds, const std::string& error,
                          const std::string& outputFileName, const Messages& log, const std::string& parentName) = 0;

 private:
  std::string FileFor(const std::string& outputFileName) const;
};

// Writes a line for each test to a text file.
class SessionSummaryPublisher : public TestResultsPublisher {
 public:
  void Finish(const std::vector<TestResultSummary>& summaries, const Messages& log) override;

 protected:
  std::string FileExtension() const override { return ".txt"; }
  void WriteSuccess(const std::string&, float, const std::string& file, const Messages&, const std::string&) override {
    _outputFilename = file;
  }
  void WriteError(const std::string&, float, const std::string&, const std::string& file, const Messages&,
                  const std::string&) override {
    _outputFilename = file;
  }

 private:
  std::string _outputFilename;
};

// Log messages of a test run.
struct RunResultLog {
  std::string runId, clientId;
  std::vector<std::string> logMessages;
};

// Additional output of a run: an existing file, or the bytes of a new one.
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
  static inline Hux::Action<> OnPublishCustomArtifacts;  // called at the end of a run, to store additional output
  static void RaisePublishEvent();
};

}  // namespace Vardel::Gorvane
