#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

namespace WylCombatSim {

class DepotFramePool;

// The results of one step of a battle's simulation.
struct SimLogicFrame {
  void ReturnToPool();  // nobody may read it afterwards
  void VerifyCheckpoints() const {}
  static void DBG_DumpStructSizes() {}

  std::int64_t tymPizzaCooked = 0;  // time at which the step was finished, from Time::NowCombatMS
  SimLogicStruct simBlob;
  FablerInfo simBlobFable;
  DepotFramePool* poolOwner = nullptr;
};

// A pool of frames, which are large. Any thread may use it.
class DepotFramePool {
 public:
  static constexpr int SNAP_POOL_SIZE = 16;  // number of frames allocated at a time

  DepotFramePool() { ExpandFreePool(); }

  SimLogicFrame& AcquireItem();
  void ReleaseItem(SimLogicFrame& frame);  // call once per AcquireItem

  int NumUsed() const;
  int NumFree() const;

 private:
  void ExpandFreePool();

  mutable std::mutex mutex_;
  std::vector<std::unique_ptr<SimLogicFrame[]>> frames_;
  std::vector<SimLogicFrame*> listFreePool;  // free frames; the one returned last is reused first
};

// Frames that wait to be shown, in order. The simulation's thread adds them, the main thread takes them.
class KnobFrameQueue {
 public:
  explicit KnobFrameQueue(int numFramesDesired);

  bool IsLogicFrameNeeded() const;
  void AppendLogicFutureFrame(SimLogicFrame& frame);
  SimLogicFrame* RetrieveFrontmostFrame();  // null: there is none
  float PeekTimeOfFrontmostFrame() const;   // -1: there is none
  void PurgeFrames(int firstFrame);         // releases all frames from this one on; -1: all
  void DBG_DumpQueueInfo(const SimLogicFrame& /*added*/) const {}

 private:
  mutable std::mutex mutex_;
  std::vector<SimLogicFrame*> queFifoFrames;
  const std::size_t numFramesDesired;
};

}  // namespace WylCombatSim
