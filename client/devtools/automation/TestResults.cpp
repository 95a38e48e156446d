#include "client/devtools/automation/TestResults.h"

#include <filesystem>

#include "engine/core/AtomicFile.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/PathInside.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Directories.h"

namespace Vardel::Gorvane {

std::string TestResultSummary::ToString() const {
  const std::int64_t total = std::int64_t{NumberOfSuccesses} + NumberOfFailures;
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

static bool MayWrite() { return TestResultsPublisher::ForceWrite || !engine::platform::WasStartedWith("-runTests"); }

std::string TestResultsPublisher::FileFor(const std::string& outputFileName) const {
  return std::filesystem::path(outputFileName).replace_extension(FileExtension()).string();
}
void TestResultsPublisher::PublishSuccess(const TestResultSummary& test, float seconds,
                                          const std::string& outputFileName) {
  if (MayWrite()) WriteSuccess(test, seconds, FileFor(outputFileName));
}
void TestResultsPublisher::PublishError(const TestResultSummary& test, float seconds,
                                        const std::string& outputFileName) {
  if (MayWrite()) WriteError(test, seconds, FileFor(outputFileName));
}

void SessionSummaryPublisher::Finish(const std::vector<TestResultSummary>& summaries) {
  if (_outputFilename.empty()) return;
  std::string text;
  for (const TestResultSummary& summary : summaries) text += summary.ToString();
  const auto file = engine::PathInside(engine::directories::Persistent(), _outputFilename);
  if (!file) return engine::log::Error("{} is not a path in the game's folder", _outputFilename);
  engine::Guarded("writing the test results", [&] { engine::WriteFile(*file, engine::AsBytes(text)); });
}

}  // namespace Vardel::Gorvane
