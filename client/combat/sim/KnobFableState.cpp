/*
 * Keeps at most one pending snapshot and hands it to the simulation when its frame is due.
 * QueueFableSnapshot stores it and GetSuitableFableIfAvailable takes it out, both under m_mutex.
 */
#include "client/combat/sim/KnobFableState.h"

#include <fmt/format.h>

#include "client/combat/sim/SimContextKnob.h"

namespace WylCombatSim {

// Includes the whole packed data, so the text can be very long.
std::string PendingFable::ToString(const SimContextKnob& knob) const {
  return fmt::format(
      "Pending Fable"
      "\n..      SimContextKnob ID: {}"
      "\n..       oskelFromSnapshot: {}"
      "\n.. idxSnapshotFrameNumber: {}"
      "\n..    strSnapEncodeFormat: {}"
      "\n..     snapSizeCompressed: {}"
      "\n..   snapSizeUncompressed: {}"
      "\n..  crcSnapDataCompressed: {}"
      "\n.. FablerInfo.JSON_BUF_SIZE: {}"
      "\n.. FablerInfo.ENCMODE_LABEL_SIZE: {}"
      "\n..  strSnapshotPackedData (may be in b64'd compressed form): {}",
      knob.GetFriendlyIdent().PackToString(), oskelFromSnapshot, idxSnapshotFrameNumber, strSnapEncodeFormat,
      snapSizeCompressed, snapSizeUncompressed, crcSnapDataCompressed, FablerInfo::SIZE_SYMBIOTE,
      FablerInfo::ENCMODE_LABEL_SIZE, strSnapshotPackedData);
}

void KnobFableState::QueueFableSnapshot(std::shared_ptr<const PendingFable> snapshot) {
  {
    const std::lock_guard lock(m_mutex);
    // Replaces a snapshot that has not been taken yet, without comparing their frames.
    m_pendingSnapshot = std::move(snapshot);
  }
  haveReceivedAtLeastOneSnapshot = true;
}

// In a battle without a server, a snapshot waits for its frame if the frame is at most this far ahead. Otherwise it is
// loaded immediately.
static constexpr int kMaxFramesAhead = 33;

static bool IsTooEarly(const PendingFable& snapshot, const SimContextKnob& knob, const SimLogicFrame& frame) {
  if (knob.epochInfo.EnableTimebasedFableCheck()) {
    const int shownFrame = static_cast<int>(knob.epochInfo.gameTimePerEngine * SimContextKnob::TARGET_FPS);
    // With frame 100 shown, a snapshot of frame 101 is loaded and one of frame 102 waits.
    return snapshot.idxSnapshotFrameNumber >= shownFrame + 2 && !knob.epochInfo.AllowForwardLeapingPendingSnapshots();
  }
  const int framesAhead = snapshot.idxSnapshotFrameNumber - frame.simBlob.tickInfo.tickFrame;
  // At tick 200, snapshots of frames 200 to 233 wait, while 199 and 234 are loaded at once.
  return framesAhead >= 0 && framesAhead <= kMaxFramesAhead;
}

std::shared_ptr<const PendingFable> KnobFableState::GetSuitableFableIfAvailable(const SimContextKnob& knob,
                                                                                const SimLogicFrame& frame) {
  const std::lock_guard lock(m_mutex);
  if (!m_pendingSnapshot) return nullptr;
  // The first snapshot is never held back, however far ahead it is.
  if (haveAppliedSnapshot && IsTooEarly(*m_pendingSnapshot, knob, frame)) return nullptr;
  haveAppliedSnapshot = true;
  // The move empties the member, so each queued snapshot is handed out at most once.
  return std::move(m_pendingSnapshot);
}

}  // namespace WylCombatSim
