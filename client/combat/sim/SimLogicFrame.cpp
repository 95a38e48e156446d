/*
 * Recycles the large frame records and queues them between the simulation and the screen. A frame
 * is acquired from the pool, filled, appended to the queue, retrieved and at last returned to its
 * pool. The queue holds plain pointers; the pool owns the memory and frees it only when it is
 * destroyed.
 */
#include "client/combat/sim/SimLogicFrame.h"

#include <algorithm>

namespace WylCombatSim {

void SimLogicFrame::ReturnToPool() {
  // A frame created outside a pool has no owner, and nothing happens to it here.
  if (poolOwner) poolOwner->ReleaseItem(*this);
}

SimLogicFrame& DepotFramePool::AcquireItem() {
  const std::lock_guard lock(mutex_);
  // The frame handed out is not cleared, so it may still hold the results of an earlier step.
  if (listFreePool.empty()) ExpandFreePool();
  SimLogicFrame& frame = *listFreePool.back();
  listFreePool.pop_back();
  return frame;
}

void DepotFramePool::ReleaseItem(SimLogicFrame& frame) {
  const std::lock_guard lock(mutex_);
  listFreePool.push_back(&frame);
}

int DepotFramePool::NumUsed() const {
  const std::lock_guard lock(mutex_);
  // With two blocks and 20 free frames, 2 * 16 - 20 = 12 are in use.
  return static_cast<int>(frames_.size()) * SNAP_POOL_SIZE - static_cast<int>(listFreePool.size());
}

int DepotFramePool::NumFree() const {
  const std::lock_guard lock(mutex_);
  return static_cast<int>(listFreePool.size());
}

// Callers hold the mutex, except the constructor.
void DepotFramePool::ExpandFreePool() {
  SimLogicFrame* newFrames = frames_.emplace_back(std::make_unique<SimLogicFrame[]>(SNAP_POOL_SIZE)).get();
  // Makes room for every frame of the pool, so returning one never has to allocate.
  listFreePool.reserve(frames_.size() * SNAP_POOL_SIZE);
  for (int i = 0; i < SNAP_POOL_SIZE; ++i) {
    newFrames[i].poolOwner = this;
    listFreePool.push_back(&newFrames[i]);
  }
}

KnobFrameQueue::KnobFrameQueue(int numFramesDesired) : numFramesDesired(numFramesDesired) {
  queFifoFrames.reserve(numFramesDesired);
}

bool KnobFrameQueue::IsLogicFrameNeeded() const {
  const std::lock_guard lock(mutex_);
  return queFifoFrames.size() < numFramesDesired;
}

void KnobFrameQueue::AppendLogicFutureFrame(SimLogicFrame& frame) {
  const std::lock_guard lock(mutex_);
  queFifoFrames.push_back(&frame);
}

SimLogicFrame* KnobFrameQueue::RetrieveFrontmostFrame() {
  const std::lock_guard lock(mutex_);
  if (queFifoFrames.empty()) return nullptr;
  SimLogicFrame* frame = queFifoFrames.front();
  queFifoFrames.erase(queFifoFrames.begin());
  return frame;
}

float KnobFrameQueue::PeekTimeOfFrontmostFrame() const {
  const std::lock_guard lock(mutex_);
  return queFifoFrames.empty() ? -1 : queFifoFrames.front()->simBlob.tickInfo.tickTime;
}

void KnobFrameQueue::PurgeFrames(int firstFrame) {
  const std::lock_guard lock(mutex_);
  std::erase_if(queFifoFrames, [firstFrame](SimLogicFrame* frame) {
    const bool isPurged = firstFrame < 0 || frame->simBlob.tickInfo.tickFrame >= firstFrame;
    // Locks the pool's mutex while holding the queue's. The pool never calls the queue, so the two
    // cannot deadlock.
    if (isPurged) frame->ReturnToPool();
    return isPurged;
  });
}

}  // namespace WylCombatSim
