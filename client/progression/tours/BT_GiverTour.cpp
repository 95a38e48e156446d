/*
 * Points at a quest giver in the region once a start time has passed, then ends the tour. A player
 * in the world view is sent to the region first. On each tick the pointing step checks for a lost
 * region or open windows, then for the start time, then points once and lets a timer run out
 * before the abort.
 */
#include "client/progression/tours/BT_GiverTour.h"

#include "client/core/runtime/Time.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/core/Time.h"

namespace {

struct BT_PointToGiver : NodeOf<BT_GiverTour> {
  // The delay counts from the construction of the tour, not from the first tick of this step: 1.5
  // adds 1500 ms to the current time.
  explicit BT_PointToGiver(BT_GiverTour& tour)
      : NodeOf(tour), startTime(Hux::Time::NowMS() + static_cast<std::int64_t>(tour.Delay * 1000)) {}

  Status Update() override {
    constexpr engine::Vector3 kOverBubble{0, 7, 0};
    if (!TourView().AtRegion() || UIUtils::AreWindowsOpen()) return EndOnceQueueIsEmpty();
    if (Hux::Time::NowMS() < startTime) return Status::Running;
    if (!pointed && TourView().RegionReady()) {
      const auto position = QuestViewUtils::GetGiverPosition(tour.GiverId);
      if (!position) return Status::Abort;
      TourManager::Instance().PointToRegionPosition(*position, kOverBubble);
      pointed = true;
      endTimer = 2;
      return Status::Running;
    }
    // The timer is still 0 while nothing has been pointed at, so the step waits here until the
    // region is ready.
    if (endTimer <= 0) return Status::Running;
    // Subtracts one frame per tick, so the wait is much longer than `endTimer` seconds.
    endTimer -= engine::time::FrameTime();
    return endTimer <= 0 ? Status::Success : Status::Running;
  }

 private:
  Status EndOnceQueueIsEmpty() const {
    const auto* surfaces = UISurfaceQueueManager::Instance();
    if (surfaces && !surfaces->IsQueueEmpty()) return Status::Running;
    if (pointed) TourManager::Instance().HidePreviousPointer();
    return Status::Success;
  }

  const std::int64_t startTime;  // on the server's clock, in milliseconds
  float endTimer = 0;
  bool pointed = false;
};

}  // namespace

BT_GiverTour::BT_GiverTour(std::string giverId, float delay) : GiverId(std::move(giverId)), Delay(delay) {
  if (TourView().AtWorld()) Add<BT_GoToRegion>();
  Add<BT_PointToGiver>(*this);
  Add<BTAbort>();
}
