/*
 * Plays the cinematic of a new commander in the home base and then opens the commander's details.
 * If the player is elsewhere when the tour is created, the tree also gets steps that go to the
 * base before and to the world map afterwards. BT_UnlockCommander starts the cinematic and polls a
 * flag of the tour, which the handler for the end of the cinematic sets.
 */
#include "client/progression/tours/BT_CommanderUnlockTour.h"

#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;

namespace {

struct BT_UnlockCommander : NodeOf<BT_CommanderUnlockTour> {
  using NodeOf::NodeOf;
  void Initialize() override { bStartedCinematic = false; }
  Status Update() override {
    if (!std::exchange(bStartedCinematic, true)) {
      NoxPopup::CloseAllPopups();
      NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::None);
      WylApp::CinematicManager& cinematics = WylApp::CinematicManager::Instance();
      // If the cinematic does not start, no end can be expected, so the flag is set here and the
      // next tick goes on.
      if (!cinematics.Play(cinematics.COMMANDER_UNLOCK_CINE, CommanderUnlockData{tour.CommanderId}))
        tour.EndCinematic();
      return Status::Running;
    }
    // Aborts the tour if the cinematic has ended because the player left the home base.
    if (!tour.IsCinematicDone()) return Status::Running;
    if (!TourView().RegionReady()) return Status::Abort;
    RegionManager::Instance()->SetInitialCameraPosition({});
    return Status::Success;
  }
  bool bStartedCinematic = false;
};

struct BT_CommanderUnlock_ReturnToWorld : BTBehavior {
  explicit BT_CommanderUnlock_ReturnToWorld(HexPos oldHexPos) : oldHexPos(oldHexPos) {}
  void Initialize() override { goingToWorld = false; }
  Status Update() override {
    if (TourView().AtWorld()) return TourView().WorldReady() ? Status::Success : Status::Running;
    GameModeCog& modes = *GameModeCog::GetInstance();
    // Must come before the check of goingToWorld: during the transition the player is not at the
    // world yet, and the second tick would take that for having left again.
    if (modes.IsTransitioning()) return Status::Running;
    if (std::exchange(goingToWorld, true)) return Status::Abort;  // the player has already left the map again
    modes.TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData::At(oldHexPos));
    return Status::Running;
  }
  const HexPos oldHexPos;
  bool goingToWorld = false;
};

struct BT_OpenCommanderDetails : BTBehavior {
  explicit BT_OpenCommanderDetails(std::string commanderId) : commanderId(std::move(commanderId)) {}
  Status Update() override {
    NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default);
    CommanderListPopup::InitInfo list;
    // The commander's window opens once the list is set up. The id is copied because the tour ends
    // in this same tick, while the callback may run later.
    list.SetupCompleteCB = [id = commanderId] { CommanderInfoWindow3::Open(id); };
    CommanderListPopup::Open(list);
    return Status::Success;
  }
  const std::string commanderId;
};

}  // namespace

BT_CommanderUnlockTour::BT_CommanderUnlockTour(const std::string& commanderId) : CommanderId(commanderId) {
  Dispatcher::RegisterHandler(this, &BT_CommanderUnlockTour::HandleCinematicEnded);
  const bool isAway = !TourView().AtRegion();
  if (isAway) Add<BT_AutoGoToRegion>();
  Add<BT_UnlockCommander>(*this);
  // The viewed position is read now, while the player is still there; BT_AutoGoToRegion leaves it
  // before this step runs.
  if (isAway) Add<BT_CommanderUnlock_ReturnToWorld>(WorldViewUtils::GetViewedHexPosition());
  Add<BT_OpenCommanderDetails>(commanderId);
  Add<BTAbort>();
}

BT_CommanderUnlockTour::~BT_CommanderUnlockTour() {
  Dispatcher::UnregisterHandler(this, &BT_CommanderUnlockTour::HandleCinematicEnded);
}

bool BT_CommanderUnlockTour::IsRunning() {
  const std::type_info* tour = TourManager::Instance().GetTourType();
  return tour && *tour == typeid(BT_CommanderUnlockTour);
}
