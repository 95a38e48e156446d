#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>

#include "client/economy/tradingpost/TradingPostActions.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/view/Listening.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Easing.h"
#include "engine/scene/SceneObject.h"

struct TradingPostCaravanData;
namespace Hux::Zentro {
class ResourcesStatus;
}

// A waypoint of a boat, and how the boat moves there from the previous one.
class TradingPostCaravanPathNode : public engine::Component {
 public:
  engine::Easing EasingType = engine::Easing::Linear;
  float Duration = 1;  // in seconds

  static void describe(auto& type) {
    Fields<&TradingPostCaravanPathNode::EasingType, &TradingPostCaravanPathNode::Duration>(type);
  }
};

// A boat of the home base's trading post. It is docked while it has open orders, rows out to sea after the last
// delivery, and comes back about halfway through the wait for new orders.
class TradingPostCaravanBehaviour : public engine::Component, public Hux::Listening {
 public:
  enum class BoatStatus { Leaving, Arriving, Waiting, Docked, None };

  // Sets up the boat. `leaving` and `arriving` are routes with the waypoints "POINT_0" to "POINT_4". Without them the
  // boat just disappears and appears. `isStatic`: for a model in a window, where nothing moves.
  void Init(std::int32_t caravan, const engine::SceneObject* leaving, const engine::SceneObject* arriving,
            const engine::Held<engine::AnimatorController>& rower, bool isStatic);
  BoatStatus Status() const { return status_; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  using Node = engine::Ref<TradingPostCaravanPathNode>;
  using Path = std::array<Node, 5>;
  static Path ReadPath(const engine::SceneObject* container);

  const TradingPostCaravanData* Caravan() const;  // null if the boat is not unlocked yet
  void AddRower(const engine::Held<engine::AnimatorController>& controller);
  void ScheduleReadState(float seconds) { secondsUntilRead_ = seconds; }
  void ReadState();
  void StartJourney(BoatStatus status);
  void Wait();
  void Dock();
  void Move();
  void ShowBoards();
  bool IsTraveling() const { return status_ == BoatStatus::Leaving || status_ == BoatStatus::Arriving; }

  void OnInventoryChange(std::string_view, std::int32_t);
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { ReadState(); }
  void OnBuildingFinalized(const std::shared_ptr<BuildingData>& building);
  void OnTrashed(const CaravanTrashed&);
  void OnRushed(const CaravanRushed& action);

  std::int32_t caravan_ = 0;
  engine::Ref<engine::SceneObject> boat_;  // the moving part of the model
  engine::Ref<engine::Animator> rower_;
  std::array<Path, 2> paths_;  // indexed by BoatStatus: Leaving, Arriving
  BoatStatus status_ = BoatStatus::None;
  std::size_t node_ = 0;                // index of the last waypoint reached
  float timer_ = 0;                     // seconds since the last waypoint, or since the boat began to wait
  float secondsUntilRead_ = 0;          // seconds until ReadState(); 0: not scheduled
  std::int64_t finishedJourneyTS_ = 0;  // `availableTS` of the last finished journey; the boat docks before that time
  bool isRushed_ = false, isStatic_ = false;
};
