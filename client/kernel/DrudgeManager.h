#pragma once

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCommon {

// Owns a thread that runs only while the client is in the foreground.
class IDrudge {
 public:
  virtual ~IDrudge() = default;
  virtual void Drudge_CommenceThreading() = 0;
  virtual void Drudge_ConcludeThreading() = 0;  // returns once the thread has ended
};

// Starts the drudges' threads on resume, and stops them on pause. If a drudge throws, the others are skipped and the
// root object gets the exception.
class DrudgeManager : public Cog<DrudgeManager>, public TShouter<IDrudge> {
 public:
  void ShoutCommence() {
    Shout([](IDrudge& drudge) { drudge.Drudge_CommenceThreading(); });
  }
  void ShoutConclude() {
    Shout([](IDrudge& drudge) { drudge.Drudge_ConcludeThreading(); });
  }
};

}  // namespace WylCommon
