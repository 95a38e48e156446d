#pragma once

#include <string_view>

namespace WylCommon {

// Measures the code between BeginSample() and EndSample(). Samples can be nested.
class IProfiler {
 public:
  virtual ~IProfiler() = default;
  virtual void BeginSample(std::string_view message, bool emitConsoleLog) = 0;
  virtual void EndSample() = 0;
  virtual bool IsEnabled() const = 0;
};

// Takes no samples.
class KnobProfiler : public IProfiler {
 public:
  void BeginSample(std::string_view, bool) override {}
  void EndSample() override {}
  bool IsEnabled() const override { return false; }
};

}  // namespace WylCommon
