#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// The status of a claimable reward in a row: the time left for it, and then whether it was claimed or missed.
class ClaimCountdown {
 public:
  ClaimCountdown() = default;
  ~ClaimCountdown() { Stop(); }
  ClaimCountdown(const ClaimCountdown&) = delete;
  ClaimCountdown& operator=(const ClaimCountdown&) = delete;

  // Updates the row until the reward expires. `expireAt` is a time of Hux::Time, in milliseconds.
  void Show(std::int64_t expireAt, bool isClaimed, toolkit::Label* label, engine::SceneObject* claimButton);

  // Returns where the rewards begin to fly when they are claimed.
  static engine::Vector3 SpawnPoint(const engine::SceneObject& claimButton);

 private:
  void OnTick();
  void Stop();

  std::int64_t expireAt_ = 0;
  bool isClaimed_ = false;
  engine::Ref<toolkit::Label> label_;
  engine::Ref<engine::SceneObject> claimButton_;
};
