#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "client/region/life/NavGround.h"
#include "engine/scene/Component.h"

// Brings its object over the ground of the home base to where it is sent: around buildings, also those that are built
// meanwhile, and around whoever stands there. People who meet make room for each other. What is too wide for that, such
// as a truck, sets off only when its whole way is free, which then is its own until it has driven there: so nobody ever
// comes towards it, and nobody waits for who waits for him. What only stands there, such as a lamp, has an agent too if
// others shall keep off it.
class NavAgent : public engine::Component {
 public:
  enum class PathStatus : std::uint8_t { Complete, Partial, Invalid };

  float speed = 3.5f;          // a second
  float pace = 1;              // how much of that its legs make
  float stoppingDistance = 0;  // nearer to its destination it does not go
  float radius = 0.8f;         // of the room that it takes
  int avoidancePriority = 50;  // who has the lower number goes first
  bool isPatient = false;      // a truck rather stays than drives around others over the grass

  const engine::Vector3& Destination() const { return destination_; }
  void SetDestination(const engine::Vector3& destination);
  void ResetPath();

  bool PathPending() const { return isPending_; }  // its way is looked for with its next step
  PathStatus Status() const { return status_; }
  float RemainingDistance() const;  // along its way; 0 without one. What lies within a building counts to its door
  bool HasArrived() const { return isSent_ && !isPending_ && way_.empty() && !IsHindered(); }
  bool IsHindered() const;                      // no way leads near to there now, or somebody has come to stand in it
  float Velocity() const { return velocity_; }  // how fast it went in the last frame

  bool IsWide() const;
  void PlaceNear(const engine::Vector3& place);  // where it stands in nobody's way

  static void describe(auto& type) {
    Fields<&NavAgent::speed, &NavAgent::pace, &NavAgent::stoppingDistance, &NavAgent::radius,
           &NavAgent::avoidancePriority>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  // That no other one needs. Where it stands now may be among it although that is near to one.
  NavGround FreeGround(const std::optional<engine::Vector3>& own) const;
  // Where it stands, or will stand, or drives, with so much room.
  void AppendNeeded(std::vector<NavGround::Round>& places, float room) const;
  bool IsWayClear() const;  // of buildings
  void FindWay();
  void StandAside();
  void Go(float length);
  engine::Vector3 PastOthers(engine::Vector3 at) const;

  static inline std::vector<NavAgent*> all_;  // that are on

  engine::Vector3 destination_{0};
  std::shared_ptr<const NavGround> ground_;  // on which its way was found
  bool isSent_ = false, isPending_ = false;
  PathStatus status_ = PathStatus::Invalid;
  std::vector<engine::Vector3> way_;  // where it still has to go, the last place first
  float velocity_ = 0;
  float nearest_ = 0, late_ = 0;  // what was left of its way when it last came nearer, and the seconds since then
};
