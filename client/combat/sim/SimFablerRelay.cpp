/*
 * Carries snapshots between a battle and the record that the library reads and writes in each
 * step. Before a step, the prep hook writes the battle's id into the frame, then either fills in a
 * due snapshot to load or, if SnapshotKeeper::Request named this battle, asks for a new one. After
 * the step, the post hook copies the result to where Take finds it. Two member flags carry the
 * choice from one hook to the other, and a mutex guards the request shared between threads.
 */
#include "client/combat/sim/SimFablerRelay.h"

#include <mutex>
#include <span>
#include <utility>

#include "client/combat/sim/SimContextKnob.h"

namespace WylCombatSim {

// ---- Snapshots to keep

static struct {
  std::mutex mutex;
  const SimContextKnob* knob = nullptr;  // battle to take a snapshot of; null once the snapshot is taken
  std::shared_ptr<const PendingFable> keptSnapshot;
} snapshotRequest;

// Replaces an earlier request and drops a snapshot that nobody took. The battle's address is only
// compared later, not dereferenced.
void SnapshotKeeper::Request(const SimContextKnob& knob) {
  const std::lock_guard lock(snapshotRequest.mutex);
  snapshotRequest.knob = &knob;
  snapshotRequest.keptSnapshot = nullptr;
}

std::shared_ptr<const PendingFable> SnapshotKeeper::Take() {
  const std::lock_guard lock(snapshotRequest.mutex);
  return std::exchange(snapshotRequest.keptSnapshot, nullptr);
}

static bool IsRequested(const SimContextKnob& knob) {
  const std::lock_guard lock(snapshotRequest.mutex);
  return snapshotRequest.knob == &knob;
}

// ---- Before and after each step

// Copies as much of `text` as fits, and a terminating null character. Returns the copied length.
static std::int32_t CopyNullTerminated(std::string_view text, std::span<char> into) {
  // The span must not be empty, because one character is reserved for the null. Longer text is
  // cut: a span of 64 takes at most 63 characters.
  const std::size_t length = text.copy(into.data(), into.size() - 1);
  into[length] = '\0';
  return static_cast<std::int32_t>(length);
}

void SimFablerRelay::FillBlobFrameHeader(const SimContextKnob& knob, FrameHeader& header) {
  // Converts the id only when it changes. The check for an empty text covers the first call, when
  // the id may equal the initial headerId_.
  if (const engine::Guid& id = knob.GetFriendlyIdent().id; headerText_.empty() || id != headerId_) {
    headerId_ = id;
    headerText_ = id.ToString();
  }
  CopyNullTerminated(headerText_, header.bytKnobContextServerIdGuid);
}

void SimFablerRelay::FillFabler(const PendingFable& snapshot, FablerInfo& fabler) {
  fabler.oskelSnapshotVersion = snapshot.oskelFromSnapshot;
  fabler.flagsJsonDesires |= FablerInfo::SNAPACT_LoadFromJson;
  fabler.ptrSymbioteBuffer = symbiote.data();
  fabler.numSnapBufBytesUsed = CopyNullTerminated(snapshot.strSnapshotPackedData, symbiote);
  fabler.lenSnapEncodeModeLabel = CopyNullTerminated(snapshot.strSnapEncodeFormat, fabler.bytSnapEncodeModeLabel);
  fabler.numBytesCompressed = snapshot.snapSizeCompressed;
  fabler.numBytesUncompressed = snapshot.snapSizeUncompressed;
  fabler.valCrc32 = snapshot.crcSnapDataCompressed;
}

void SimFablerRelay::ComSimMember_LogicThinkPrepFrame(MemberManager&, float, SimContextKnob& knob,
                                                      SimLogicFrame& frame) {
  FillBlobFrameHeader(knob, frame.simBlob.headerInfo);
  const std::shared_ptr<const PendingFable> snapshot = knob.pendingFableState.GetSuitableFableIfAvailable(knob, frame);
  if (!snapshot) {
    // A step that loads a snapshot does not get here, so a request made meanwhile stays pending
    // for a later step.
    isSnapshotRequested_ = IsRequested(knob);
    if (!isSnapshotRequested_) return;
    frame.simBlobFable.flagsJsonDesires |= FablerInfo::SNAPACT_GenerateJson;
    frame.simBlobFable.ptrSymbioteBuffer = symbiote.data();
    return;
  }

  FillFabler(*snapshot, frame.simBlobFable);
  SimTickInfo& tick = frame.simBlob.tickInfo;
  // Must run before tick is overwritten below, to record the frame number at which the snapshot
  // came in.
  knob.metricsInfo.RecordEvent(KnobMetrics::SnapshotInject, tick.tickFrame);
  flagMolestedKnobState = true;

  // The library returns the frame of the snapshot itself, and the battle continues with the next frame.
  const int loadedFrame = snapshot->idxSnapshotFrameNumber;
  const float secondsPerFrame = knob.secondsPerLogicFrame;
  // With loadedFrame 120 and 0.05 seconds per frame, this passes frame 121 and 6.05 seconds, while
  // the current frame is labelled 120 and 6.0 seconds.
  knob.InvokeStompAndZoom(loadedFrame + 1, secondsPerFrame * static_cast<float>(loadedFrame + 1));
  tick = {loadedFrame, secondsPerFrame * static_cast<float>(loadedFrame)};
}

void SimFablerRelay::KeepSnapshot(const SimContextKnob& knob, const SimLogicFrame& frame) {
  const FablerInfo& fabler = frame.simBlobFable;
  std::shared_ptr<const PendingFable> keptSnapshot;  // null: the snapshot did not fit into the buffer
  if (fabler.numSnapBufBytesUsed > 0) {
    const auto* text = static_cast<const char*>(fabler.ptrSymbioteBuffer);
    keptSnapshot = std::make_shared<PendingFable>(
        PendingFable{.oskelFromSnapshot = fabler.oskelSnapshotVersion,
                     .idxSnapshotFrameNumber = frame.simBlob.tickInfo.tickFrame,
                     .strSnapshotPackedData = std::string(text, static_cast<std::size_t>(fabler.numSnapBufBytesUsed)),
                     .snapSizeCompressed = fabler.numBytesCompressed,
                     .snapSizeUncompressed = fabler.numBytesUncompressed,
                     .crcSnapDataCompressed = fabler.valCrc32,
                     .strSnapEncodeFormat = fabler.bytSnapEncodeModeLabel});
  }
  // The text is copied before locking, so that Request and Take do not wait for it.
  const std::lock_guard lock(snapshotRequest.mutex);
  // Another battle may have been requested during the step. Its request must stay, so this
  // snapshot is dropped.
  if (snapshotRequest.knob != &knob) return;
  snapshotRequest.knob = nullptr;
  snapshotRequest.keptSnapshot = keptSnapshot;
}

void SimFablerRelay::ComSimMember_LogicThinkPostFrame(MemberManager&, float, SimContextKnob& knob,
                                                      SimLogicFrame& frame) {
  if (std::exchange(isSnapshotRequested_, false)) KeepSnapshot(knob, frame);
  if (std::exchange(flagMolestedKnobState, false)) knob.snapshotApplied = true;
}

}  // namespace WylCombatSim
