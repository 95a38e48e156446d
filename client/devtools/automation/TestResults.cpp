/*
 * Formats test results as text and decides whether file-writing publishers may act. Each published
 * result passes through MayWrite and FileFor before a subclass sees it. SessionSummaryPublisher
 * only remembers the file name from those calls and writes all summaries at once in Finish, so
 * results must be published before that.
 */
#include "client/devtools/automation/TestResults.h"

#include <filesystem>

#include "engine/core/AtomicFile.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/platform/CommandLine.h"

namespace Vardel::Gorvane {

std::string TestResultSummary::ToString() const {
  // Added in 64 bits, because the sum of two 32-bit counts could overflow.
  const std::int64_t total = std::int64_t{NumberOfSuccesses} + NumberOfFailures;
  // Three successes and one failure give 75. Without failures the result is 100 even if nothing
  // ran, which also avoids dividing zero by zero.
  const float passed =
      NumberOfFailures == 0 ? 100 : 100 * static_cast<float>(NumberOfSuccesses) / static_cast<float>(total);
  const std::string indent = ParentName.empty() ? "" : "\t";
  std::string text =
      indent + engine::Format("{0} {1}/{2} ({3:N0} %) passed\n", TestName, NumberOfSuccesses, total, passed);
  if (!SummaryMessage.empty()) text += indent + "\t" + SummaryMessage + "\n";
  return text;
}

void CustomArtifactRegistry::RaisePublishEvent() {
  engine::NotifyAll("CustomArtifactRegistry.OnPublishCustomArtifacts", OnPublishCustomArtifacts);
}

// ForceWrite takes precedence over the command line.
static bool MayWrite() { return TestResultsPublisher::ForceWrite || !engine::platform::WasStartedWith("-runTests"); }

// Replaces an existing extension or appends a missing one: with ".txt", both "out/run.json" and
// "out/run" become "out/run.txt".
std::string TestResultsPublisher::FileFor(const std::string& outputFileName) const {
  return std::filesystem::path(outputFileName).replace_extension(FileExtension()).string();
}
void TestResultsPublisher::PublishSuccess(const std::string& testName, float seconds, const std::string& outputFileName,
                                          const Messages& log, const std::string& parentName) {
  if (MayWrite()) WriteSuccess(testName, seconds, FileFor(outputFileName), log, parentName);
}
void TestResultsPublisher::PublishError(const std::string& testName, float seconds, const std::string& error,
                                        const std::string& outputFileName, const Messages& log,
                                        const std::string& parentName) {
  if (MayWrite()) WriteError(testName, seconds, error, FileFor(outputFileName), log, parentName);
}

void SessionSummaryPublisher::Finish(const std::vector<TestResultSummary>& summaries, const Messages&) {
  // The name is empty if no result got past MayWrite, so this check also keeps Finish from writing
  // when files are not allowed. After several results, the name published last is used.
  if (_outputFilename.empty()) return;
  std::string text;
  for (const TestResultSummary& summary : summaries) text += summary.ToString();
  engine::Guarded("writing the test results", [&] { engine::WriteFile(_outputFilename, engine::AsBytes(text)); });
}

}  // namespace Vardel::Gorvane
