#pragma once

#include <cstdint>

namespace WorldShared {

// The clock that rules read, in Unix time.
class IClock {
 public:
  virtual ~IClock() = default;
  virtual std::int64_t GetTime() const = 0;  // in milliseconds
  std::int64_t GetTimeMS() const { return GetTime(); }
  std::int64_t GetTimeSecs() const { return GetTime() / 1000; }
};

// This machine's clock. Any thread may read it.
class SystemClock : public IClock {
 public:
  static const SystemClock& Instance();
  std::int64_t GetTime() const override;
};

}  // namespace WorldShared
