/*
 * Moves one boat of the trading post through a cycle: docked, leaving, waiting at sea, arriving,
 * docked again. ReadState compares the caravan's data with the current status and starts a
 * departure or docks the boat. OnUpdate then drives the rest by timer, leg by leg along the
 * waypoints. Events from the inventory, resources, buildings and the dispatcher lead to a new
 * read, at once or after a short delay, except a rush, which starts the return directly. Init has
 * to run first, because ReadState does nothing until the boat part is known.
 */
#include "client/economy/tradingpost/TradingPostCaravanBehaviour.h"

#include <algorithm>
#include <numeric>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/economy/tradingpost/OrderBoards.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"

REGISTER_CLASS(TradingPostCaravanPathNode, engine::Component);
REGISTER_CLASS(TradingPostCaravanBehaviour, engine::Component);

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;

void TradingPostCaravanBehaviour::Init(std::int32_t caravan, const SceneObject* leaving, const SceneObject* arriving,
                                       const engine::Held<engine::AnimatorController>& rower, bool isStatic) {
  caravan_ = caravan;
  isStatic_ = isStatic;
  // The order must match the BoatStatus values Leaving (0) and Arriving (1), which are cast to
  // indexes into this array.
  paths_ = {ReadPath(leaving), ReadPath(arriving)};
  boat_ = Owner().Find("Root");
  AddRower(rower);
  ReadState();
}

TradingPostCaravanBehaviour::Path TradingPostCaravanBehaviour::ReadPath(const SceneObject* container) {
  Path path;
  for (std::size_t i = 0; container && i < path.size(); ++i) {
    const SceneObject* point = container->Find(fmt::format("POINT_{}", i));
    if (point) path[i] = point->Get<TradingPostCaravanPathNode>();
  }
  // A route is all or nothing: if one of the five waypoints is missing, the whole route becomes
  // empty. Code that finds one node null can therefore treat the route as absent.
  return std::ranges::all_of(path, [](const Node& node) { return node != nullptr; }) ? path : Path();
}

void TradingPostCaravanBehaviour::AddRower(const engine::Held<engine::AnimatorController>& controller) {
  SceneObject* seat = Hux::Util::GetObjectExactMatch(&Owner(), "VillagerLocation");
  SceneObject* model = seat ? BundleManager::Load("chr_tl_gatherer_02_pre") : nullptr;
  if (!model) return;
  SceneObject* rower = model->Instantiate(seat);
  rower_ = rower->GetInChildren<engine::Animator>(engine::Inactive::Included);
  if (rower_) rower_->SetController(controller);
  if (SceneObject* oars = Hux::Util::GetObjectExactMatch(rower, "model:geo_gatherer_Oar")) {
    oars->SetActive(true);
  } else {
    engine::log::Error("Missing the 'model:geo_gatherer_Oar' tool from the chr_tl_gatherer_02_pre  prefab");
  }
}

// ---- State

// Resets the status, so that a boat that is already away does not leave again when the player returns to the town.
void TradingPostCaravanBehaviour::OnEnable() {
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &TradingPostCaravanBehaviour::OnInventoryChange);
  Listen<Hux::Zentro::ResourcesManager>(&Hux::Zentro::ResourcesManager::OnResourceChange,
                                        &TradingPostCaravanBehaviour::OnResourceChange);
  Listen<BaseManager>(&BaseManager::onBuildingFinalized, &TradingPostCaravanBehaviour::OnBuildingFinalized);
  Dispatcher::RegisterHandler(this, &TradingPostCaravanBehaviour::OnTrashed);
  Dispatcher::RegisterHandler(this, &TradingPostCaravanBehaviour::OnRushed);
  status_ = BoatStatus::None;
  // Before Init there is no boat yet, and Init does the first read itself.
  if (boat_) ReadState();
}

void TradingPostCaravanBehaviour::OnDisable() {
  StopListening();
  Dispatcher::UnregisterHandler(this, &TradingPostCaravanBehaviour::OnTrashed);
  Dispatcher::UnregisterHandler(this, &TradingPostCaravanBehaviour::OnRushed);
}

const TradingPostCaravanData* TradingPostCaravanBehaviour::Caravan() const {
  if (!LocalPlayerUtils::HasBase()) return nullptr;
  const auto base = LocalPlayerUtils::HomeBase();
  // With two caravans in the data, indexes 0 and 1 are valid and a boat with index 2 gets null.
  const bool isValid = base->tradingPostData && caravan_ < std::ssize(base->tradingPostData->caravans);
  return isValid ? &base->tradingPostData->caravans[caravan_] : nullptr;
}

// Each call overwrites the countdown, so a burst of changes ends in a single read. The latest
// delay wins: 0.1 after a pending 0.25 brings the read forward.
void TradingPostCaravanBehaviour::OnInventoryChange(std::string_view, std::int32_t) { ScheduleReadState(0.1f); }
void TradingPostCaravanBehaviour::OnTrashed(const CaravanTrashed&) { ScheduleReadState(0.25f); }

void TradingPostCaravanBehaviour::OnBuildingFinalized(const std::shared_ptr<BuildingData>& building) {
  const BuildingConfig* config = building->Config();
  if (config && config->BuildingClass == BuildingConfig::ORDER) ScheduleReadState(0.25f);
}

void TradingPostCaravanBehaviour::OnRushed(const CaravanRushed& action) {
  const bool isTechTree = !action.buildingConfigId.empty() && TradingPostUtils::IsTechTree(action.buildingConfigId);
  if (action.caravanIndex != caravan_ || isTechTree) return;
  StartJourney(BoatStatus::Arriving);
  // Must follow StartJourney, which clears the flag.
  isRushed_ = true;
}

void TradingPostCaravanBehaviour::ReadState() {
  // A boat that is under way or waiting finishes its cycle undisturbed by new data; Move reads the
  // state again once it has docked.
  if (!boat_ || isStatic_ || IsTraveling() || status_ == BoatStatus::Waiting) return;
  const TradingPostCaravanData* caravan = Caravan();
  boat_->SetActive(caravan != nullptr);
  if (!caravan) return;
  // The boat is back before availableTS, while the time is still running down. Without the second
  // test it would leave again at once. If it returns from a wait that ends at 1000, 1000 is
  // remembered and it stays docked; a later wait ending at 1500 differs and sends it off.
  if (!TradingPostUtils::IsTimingDown(*caravan) || caravan->availableTS == finishedJourneyTS_) {
    if (status_ != BoatStatus::Docked) Dock();
  } else {
    // Has to be taken before StartJourney changes the status.
    const bool leftEarlier = status_ == BoatStatus::None;  // before the player came to the town
    StartJourney(BoatStatus::Leaving);
    if (leftEarlier) Wait();
  }
  ShowBoards();
}

void TradingPostCaravanBehaviour::ShowBoards() {
  const TradingPostCaravanData* caravan = Caravan();
  // A departing boat shows full boards whatever the data holds; the caravan's own orders appear
  // when the return journey starts.
  if (status_ == BoatStatus::Leaving) {
    OrderBoards::ShowFull(Owner());
  } else if (caravan) {
    OrderBoards::Show(Owner(), *caravan);
  }
}

// ---- Movement

void TradingPostCaravanBehaviour::StartJourney(BoatStatus status) {
  // Set before ShowBoards, which picks the boards by status.
  status_ = status;
  node_ = 0;
  timer_ = 0;
  isRushed_ = false;
  if (rower_) rower_->SetBool("Rowing", /*value=*/true);
  ShowBoards();
}

static void AlignWith(SceneObject& boat, const SceneObject& target) {
  boat.SetLocalPosition(target.LocalPosition());
  boat.SetLocalRotation(target.LocalRotation());
}

void TradingPostCaravanBehaviour::Wait() {
  const Node& last = paths_[static_cast<std::size_t>(BoatStatus::Leaving)].back();
  if (last) AlignWith(*boat_, last->Owner());
  // Without a leaving route there is no place at sea to put the boat, so it is hidden until it
  // returns.
  boat_->SetActive(last != nullptr);
  status_ = BoatStatus::Waiting;
  timer_ = 0;
}

void TradingPostCaravanBehaviour::Dock() {
  if (rower_) rower_->SetBool("Rowing", /*value=*/false);
  const Node& jetty = paths_[static_cast<std::size_t>(BoatStatus::Arriving)].back();
  if (jetty) AlignWith(*boat_, jetty->Owner());  // the model may still be where it was when the player left the town
  status_ = BoatStatus::Docked;
}

void TradingPostCaravanBehaviour::OnUpdate() {
  const float seconds = engine::time::FrameTime();
  if (secondsUntilRead_ > 0) {
    secondsUntilRead_ -= seconds;
    // The countdown is now zero or less, so the outer test keeps this from running again until the
    // next schedule.
    if (secondsUntilRead_ <= 0) ReadState();
  }
  timer_ += seconds;
  if (IsTraveling()) return Move();
  if (status_ != BoatStatus::Waiting) return;
  const auto& returnPath = paths_[static_cast<std::size_t>(BoatStatus::Arriving)];
  const float travelTime = std::accumulate(returnPath.begin(), returnPath.end(), 0.0f, [](float sum, const Node& node) {
    return node ? sum + node->Duration : sum;
  });
  const TradingPostCaravanData* caravan = Caravan();
  // The remaining time falls while timer_ rises, so the boat sets off about halfway through its wait.
  const bool isDue =
      caravan && static_cast<float>(TradingPostUtils::RemainingTime(*caravan) - static_cast<int>(travelTime)) < timer_;
  // With 105 seconds remaining at the start of the wait and a travel time of 5, the test is 100 -
  // t < t, so the boat sets off after about 50 seconds. If less time remains than the journey
  // takes, the left side is negative and it sets off immediately.
  if (isDue) StartJourney(BoatStatus::Arriving);
}

void TradingPostCaravanBehaviour::Move() {
  constexpr float kRushFactor = 0.1f;  // shortens all legs except the last
  const Path& path = paths_[static_cast<std::size_t>(status_)];
  // True at the last waypoint, and also right at the start of an empty route, so a boat without
  // waypoints completes its journey in one step.
  const bool isAtEnd = node_ + 1 == path.size() || !path[node_ + 1];
  if (isAtEnd) {
    if (status_ == BoatStatus::Leaving) return Wait();
    // Stored before the read below, which relies on it to keep the boat docked.
    if (const auto* caravan = Caravan()) finishedJourneyTS_ = caravan->availableTS;
    // Docking comes first because ReadState returns early while the status is still Arriving.
    Dock();
    return ReadState();
  }
  boat_->SetActive(true);
  const TradingPostCaravanPathNode& next = *path[node_ + 1];
  const bool isLast = node_ + 2 == path.size();
  // On a rushed return with legs of 2 seconds, the first three take 0.2 seconds each and the last,
  // from node 3 to node 4, keeps its 2 seconds.
  const float duration = next.Duration * (isRushed_ && !isLast ? kRushFactor : 1);
  if (timer_ > duration) {
    // Snaps to the exact waypoint, since the last eased step may have stopped short of it. The
    // next leg starts from zero in the next frame.
    AlignWith(*boat_, next.Owner());
    timer_ = 0;
    ++node_;
    return;
  }
  const SceneObject& from = path[node_]->Owner();
  const SceneObject& to = next.Owner();
  const float progress = engine::Ease(next.EasingType, timer_, 0, 1, duration);
  boat_->SetLocalPosition(from.LocalPosition() + (to.LocalPosition() - from.LocalPosition()) * progress);
  boat_->SetLocalRotation(engine::Slerp(from.LocalRotation(), to.LocalRotation(), progress));
}
