#pragma once

#include <array>
#include <cstdint>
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

// A place on the way of a boat, and how it gets there from the last one.
class TradingPostCaravanPathNode : public engine::Component {
 public:
  engine::Easing EasingType = engine::Easing::Linear;
  float Duration = 1;  // in seconds

  static void describe(auto& type) {
    Fields<&TradingPostCaravanPathNode::EasingType, &TradingPostCaravanPathNode::Duration>(type);
  }
};

// A boat of the home base's trading post. It lies at its place while it asks for goods, rows out to sea with the last
// of them, and is back when its time is over.
class TradingPostCaravanBehaviour : public engine::Component, public Hux::Listening {
 public:
  enum class BoatStatus { Leaving, Arriving, Waiting, Docked, None };

  // Its ways out and back, each with the places "POINT_0" to "POINT_4". Without them it only comes and goes. In a
  // window it is still.
  void Init(std::int32_t caravan, const engine::SceneObject* leaving, const engine::SceneObject* arriving,
            const engine::Held<engine::AnimatorController>& rower, bool isStill);
  BoatStatus Status() const { return status_; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  using Node = engine::Ref<TradingPostCaravanPathNode>;
  using Path = std::array<Node, 5>;
  static Path ReadPath(const engine::SceneObject* container);

  const TradingPostCaravanData* Caravan() const;  // null: it does not come yet
  void AddRower(const engine::Held<engine::AnimatorController>& controller);
  void ReadSoon(float seconds) { readIn_ = seconds; }
  void ReadState();
  void Begin(BoatStatus status);
  void Wait();
  void Dock();
  void Move();
  void ShowBoards();
  bool IsTravelling() const { return status_ == BoatStatus::Leaving || status_ == BoatStatus::Arriving; }

  void OnInventoryChange(std::string_view, std::int32_t);
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { ReadState(); }
  void OnBuildingFinalized(const std::shared_ptr<BuildingData>& building);
  void OnTrashed(const CaravanTrashed&);
  void OnRushed(const CaravanRushed& action);

  std::int32_t caravan_ = 0;
  engine::Ref<engine::SceneObject> boat_;  // its moving part
  engine::Ref<engine::Animator> rower_;
  std::array<Path, 2> paths_;  // by the status
  BoatStatus status_ = BoatStatus::None;
  std::size_t node_ = 0;  // where it was last
  float timer_ = 0;       // seconds since then, or since it waits
  float readIn_ = 0;      // seconds; 0: not
  std::int64_t backFrom_ = 0;  // the end of that journey, as it is home a little earlier
  bool isRushed_ = false, isStill_ = false;
};
