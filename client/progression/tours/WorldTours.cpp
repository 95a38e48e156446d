/*
 * Builds the tours that bring the player to the world map and search it for a target. A command in
 * the source's location is sent to the server by BT_Search, which polls a shared reply while the
 * callback moves the camera or places the arrow. If nothing is found outside the tutorial, the
 * search fails instead of aborting, which leaves room for the closing message. Nodes return Abort
 * when the tour is meant to end there, since TourManager keeps ticking after Success or Failure.
 */
#include "client/progression/tours/WorldTours.h"

#include "client/fx/FloatingTextManager.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/rules/world/FindCommands.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/radial/RadialMenu.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "toolkit/core/Widget.h"

using ReactiveViewLayer::Dispatcher;

namespace {

// Sends a search to the world server, once per tour. The response may arrive after the tour has ended.
class BT_Search : public BTBehavior {
 public:
  using OnFound = void (*)(HexPos hex);
  // Ends with `foundStatus` once something is found.
  BT_Search(WorldManager::Command findCommand, OnFound onFound, Status foundStatus, bool notifiesTutorial)
      : findCommand(std::move(findCommand)),
        onFound_(onFound),
        foundStatus_(foundStatus),
        notifiesTutorial_(notifiesTutorial) {}

  Status Update() override {
    // The flag is set even if Send finds no WorldManager. In that case no reply arrives and the
    // node stays Running.
    if (!std::exchange(sentRequest, true)) Send();
    if (!reply_->hasArrived) return Status::Running;
    if (reply_->pos != HexPos::Invalid) return foundStatus_;
    // Failure lets a selector above try its next child, while Abort ends the whole tour.
    if (!NUEStore::Instance().GetState()->NUEActive()) return Status::Failure;
    if (notifiesTutorial_) Dispatcher::Dispatch(FindObjectFailed());
    return Status::Abort;
  }

 private:
  // Owned jointly by the node and the callback, so a late response still has somewhere to write.
  struct Reply {
    bool hasArrived = false;
    HexPos pos = HexPos::Invalid;
  };

  void Send() {
    auto* world = Hux::Zentro::Hub::Find<WorldManager>();
    if (!world) return;
    // Captures no `this`, because the node may be destroyed before the response arrives. OnFound
    // is a plain function pointer for the same reason: it depends on no tour, and it runs even if
    // the tour has ended.
    const auto onFindComplete = [reply = reply_, onFound = onFound_](const auto& response) {
      // A response that is null or of another type gives null here and counts as nothing found.
      const auto* found = dynamic_cast<const WorldShared::FindObjectResponse*>(response.get());
      reply->hasArrived = true;
      reply->pos = found ? found->pos : HexPos::Invalid;
      if (reply->pos != HexPos::Invalid) onFound(reply->pos);
    };
    world->FindObject(LocalPlayerUtils::cid(), findCommand, onFindComplete);
  }

  const WorldManager::Command findCommand;
  const OnFound onFound_;
  // Abort if finding the target completes the tour, Success if a sequence should go on to its next
  // step.
  const Status foundStatus_;
  const bool notifiesTutorial_;
  const std::shared_ptr<Reply> reply_ = std::make_shared<Reply>();
  bool sentRequest = false;
};

class BT_ShoutToExploreWhenWorldIsReady : public BTBehavior {
 public:
  explicit BT_ShoutToExploreWhenWorldIsReady(std::string exploreMsg) : exploreMsg(std::move(exploreMsg)) {}

  Status Update() override {
    // Waits for the world, so that the message does not appear while it is still loading.
    if (!TourView().WorldReady()) return Status::Running;
    if (!std::exchange(m_shouted, true)) {
      // An empty message falls back to a general text ID.
      FloatingTextManager::SpawnTextUI(exploreMsg.empty() ? "ID_WORLD_ITEM_NOT_AVAILABLE" : exploreMsg);
    }
    return Status::Abort;
  }

 private:
  const std::string exploreMsg;
  bool m_shouted = false;
};

struct BT_ComeToWorld : BTSequence {
  BT_ComeToWorld() {
    // Fails if the player is already at the world, so the sequence stops before BT_GoToWorld.
    Add<BT_Not>(std::make_unique<BT_AtWorld>());
    Add<BT_GoToWorld>();
  }
};

struct BT_PointToTeleport : BTBehavior {
  Status Update() override {
    constexpr float kSeconds = 5;
    const auto* menu = RadialMenu::Instance();
    engine::SceneObject* button = menu ? menu->GetRadialButton("TeleportBase") : nullptr;
    // The radial menu may not be open yet, so this keeps waiting for the button.
    if (!button) return Status::Running;
    const auto* widget = button->Get<toolkit::Widget>();
    // Moves the arrow from the button's center to its edge: 40 for a height of 80, or 0 without a
    // widget.
    const float halfHeight = widget ? static_cast<float>(widget->Height()) / 2 : 0;
    CalloutUI::PointToUI(*button, {0, halfHeight, -300}, 0, kSeconds);
    return Status::Abort;
  }
};

// Returns a reference, so the empty value for a missing location has to be static.
const engine::Value& LocationInstance(const ItemSourceInfo& source) {
  static const engine::Value nothing;
  return source.location ? source.location->instance : nothing;
}

std::string MessageOf(const ItemSourceInfo& source) {
  // The instance holds either a command or a text. With a command the message is therefore empty
  // and the general text is shown; with a text no search is added.
  const auto* text = LocationInstance(source).GetIf<std::string>();
  return text ? *text : std::string();
}

void PointAt(HexPos hex) {
  Dispatcher::Dispatch(FindObjectComplete{hex});
  // May run after the tour has ended or the player has left the map. PointToWorldHex then checks
  // the view itself.
  TourManager::Instance().PointToWorldHex(hex);
}

void LookAt(HexPos hex) {
  Dispatcher::Dispatch(FindObjectComplete{hex});
  TourManager::MoveToWorldHex(hex);
}

void OfferBaseMove(HexPos hex) {
  TourManager::MoveToWorldHex(hex);
  const auto home = WorldManager::HomeBaseEntity();
  // The camera moves in any case, but a move can only be offered for a known home base.
  if (home) Dispatcher::Dispatch(SetBaseMoveHex{home->eid, hex});
}

}  // namespace

BT_WorldFindTour::BT_WorldFindTour(const ItemSourceInfo& sourceInfo) {
  Add<BT_ComeToWorld>();
  if (const auto* command = LocationInstance(sourceInfo).GetIf<WorldManager::Command>()) {
    // WorldHarvest and Combat get an arrow at the target, while WorldLookAt only moves the camera
    // there.
    const bool wantsPointAt = sourceInfo.sourceType != ItemSourceInfo::ItemSourceType::WorldLookAt;
    Add<BT_Search>(*command, wantsPointAt ? PointAt : LookAt, Status::Abort, /*notifiesTutorial=*/true);
  }
  Add<BT_ShoutToExploreWhenWorldIsReady>(MessageOf(sourceInfo));
}

BT_FindHexNearAllianceLeaderTour::BT_FindHexNearAllianceLeaderTour(const ItemSourceInfo& sourceInfo) {
  Add<BT_ComeToWorld>();
  if (const auto* command = LocationInstance(sourceInfo).GetIf<WorldManager::Command>()) {
    auto& steps = Add<BTSequence>();
    // Must be Success, as Abort would end the tour before BT_PointToTeleport gets its turn.
    steps.Add<BT_Search>(*command, OfferBaseMove, Status::Success, /*notifiesTutorial=*/false);
    steps.Add<BT_PointToTeleport>();
  }
  Add<BT_ShoutToExploreWhenWorldIsReady>(MessageOf(sourceInfo));
}
