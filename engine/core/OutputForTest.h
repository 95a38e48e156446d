#pragma once

#include <gtest/gtest.h>

#include <cstdio>
#include <exception>
#include <string>

namespace engine {

// For tests: while this exists, standard output is kept here. If the test has failed when this is destroyed, all output
// is printed, including the messages of the failed checks.
class OutputForTest {
 public:
  OutputForTest() { testing::internal::CaptureStdout(); }
  ~OutputForTest() {
    written_ += testing::internal::GetCapturedStdout();
    if (testing::Test::HasFailure() || std::uncaught_exceptions() > 0) std::fputs(written_.c_str(), stdout);
  }

  // Returns what was written since the last call.
  std::string Take() {
    const std::string text = testing::internal::GetCapturedStdout();
    testing::internal::CaptureStdout();
    written_ += text;
    return text;
  }

 private:
  std::string written_;
};

}  // namespace engine
