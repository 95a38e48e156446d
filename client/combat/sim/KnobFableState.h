#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>

namespace WylCombatSim {

struct SimContextKnob;
struct SimLogicFrame;

// A snapshot of a battle, from the server or taken on this device.
struct PendingFable {
  // Returns a negative number if this snapshot is of a later frame than `other`, so that sorting puts the latest one
  // first.
  int CompareTo(const PendingFable& other) const { return other.idxSnapshotFrameNumber - idxSnapshotFrameNumber; }
  std::string ToString(const SimContextKnob& knob) const;  // `knob`: the battle it belongs to

  std::uint32_t oskelFromSnapshot = 0;
  int idxSnapshotFrameNumber = 0;
  std::string strSnapshotPackedData;
  int snapSizeCompressed = 0;
  int snapSizeUncompressed = 0;
  std::uint32_t crcSnapDataCompressed = 0;
  std::string strSnapEncodeFormat;
};

// Keeps the latest snapshot until the simulation's thread can use it.
class KnobFableState {
 public:
  void QueueFableSnapshot(std::shared_ptr<const PendingFable> snapshot);
  // Returns null if there is no snapshot, or if it is too early to load it.
  std::shared_ptr<const PendingFable> GetSuitableFableIfAvailable(const SimContextKnob& knob,
                                                                  const SimLogicFrame& frame);
  void ResetFirstSnapshotFlag() { haveReceivedAtLeastOneSnapshot = false; }

  std::atomic<bool> haveReceivedAtLeastOneSnapshot = false;

 private:
  std::mutex m_mutex;
  std::shared_ptr<const PendingFable> m_pendingSnapshot;
  bool haveAppliedSnapshot = false;
};

}  // namespace WylCombatSim
