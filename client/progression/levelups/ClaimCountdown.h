#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// What a row says about a reward that can be claimed: how long there is left for it, and then what became of it.
class ClaimCountdown {
 public:
  ClaimCountdown() = default;
  ~ClaimCountdown() { Stop(); }
  ClaimCountdown(const ClaimCountdown&) = delete;
  ClaimCountdown& operator=(const ClaimCountdown&) = delete;

  // Goes on by itself. The moment is one of Hux::Time, in milliseconds.
  void Show(std::int64_t expireAt, bool isClaimed, toolkit::Label* label, engine::SceneObject* claimButton);

  // Where the rewards of a row begin to fly.
  static engine::Vector3 SpawnPoint(const engine::SceneObject& claimButton);

 private:
  void OnTick();
  void Stop();

  std::int64_t expireAt_ = 0;
  bool isClaimed_ = false;
  engine::Ref<toolkit::Label> label_;
  engine::Ref<engine::SceneObject> claimButton_;
};
