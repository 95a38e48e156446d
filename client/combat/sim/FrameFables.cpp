/*
 * Checks the size of an incoming snapshot, records its arrival in the knob's roadblockInfo and
 * moves it into the knob's queue of pending snapshots.
 */
#include "client/combat/sim/FrameFables.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"

namespace WylApp {

void FrameFables::QueueCompressedSnapshotToApplyToLogic(WylCombatSim::SimContextKnob& knob,
                                                        WylCombatSim::PendingFable snapshot) {
  // The simulation reads the encoded string, which is longer than the packed data, from a buffer of this size.
  constexpr int kLimit = WylCombatSim::FablerInfo::SIZE_SYMBIOTE;
  // The larger of the stated and the actual size counts, so a stated size that is too low does not
  // get past the limit.
  const int size = std::max(snapshot.snapSizeCompressed, static_cast<int>(snapshot.strSnapshotPackedData.size()));
  // The largest accepted size is kLimit - 2.
  if (size >= kLimit - 1) {
    return WylCommon::WylLogger::GetLogger<FrameFables>().Error(
        "Rejecting snapshot for Knob ID: '{0}' frame: '{1}'. Incoming size {2} too big (limit: {3})",
        knob.GetFriendlyIdent().PackToString(), snapshot.idxSnapshotFrameNumber, size, kLimit);
  }
  knob.roadblockInfo.lastSnapshotReceived = Hux::Time::realtimeSinceStartup();
  // The frame number must be read before the snapshot is moved from below.
  knob.roadblockInfo.lastSnapshotFrame = snapshot.idxSnapshotFrameNumber;
  knob.pendingFableState.QueueFableSnapshot(std::make_shared<WylCombatSim::PendingFable>(std::move(snapshot)));
}

}  // namespace WylApp
