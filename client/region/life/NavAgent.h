#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "client/region/life/NavGround.h"
#include "engine/scene/Component.h"

// Moves its object across the ground of the home base to a destination, around buildings, including new ones, and
// around other agents. People who meet make room for each other. Agents too wide for that, such as trucks, set off only
// when their whole path is free, and reserve it until they have driven along it. So there is neither oncoming traffic
// nor a deadlock. Static objects, such as lamps, can have an agent too, so that others avoid them.
class NavAgent : public engine::Component {
 public:
  enum class PathStatus : std::uint8_t { Complete, Partial, Invalid };

  float speed = 3.5f;          // units per second
  float pace = 1;              // factor for `speed`, so that it fits the walk animation
  float stoppingDistance = 0;  // distance from the destination at which it stops
  float radius = 0.8f;         // radius of the space that it occupies
  int avoidancePriority = 50;  // lower numbers have the right of way
  bool isPatient = false;      // a truck waits instead of taking a long detour over the grass

  const engine::Vector3& Destination() const { return destination_; }
  void SetDestination(const engine::Vector3& destination);
  void ResetPath();

  bool PathPending() const { return isPending_; }  // the path is computed in the next frame
  PathStatus Status() const { return status_; }
  float RemainingDistance() const;  // along the path, which ends at the door of a building; 0 without a path
  bool HasArrived() const { return hasDestination_ && !isPending_ && path_.empty() && !IsStuck(); }
  bool IsStuck() const;                         // true if no path leads close enough, or somebody blocks it
  float Velocity() const { return velocity_; }  // speed in the last frame

  bool IsWide() const;
  void TeleportNear(const engine::Vector3& position);  // moves it to the nearest spot where it blocks nobody

  static void describe(auto& type) {
    Fields<&NavAgent::speed, &NavAgent::pace, &NavAgent::stoppingDistance, &NavAgent::radius,
           &NavAgent::avoidancePriority>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  // Returns the ground that no other agent needs. The cell at `ownPosition` stays free in any case.
  NavGround FreeGround(const std::optional<engine::Vector3>& ownPosition) const;
  // Adds the circles that this agent needs, each with the radius `clearance`: where it stands, where it will stand, or
  // all of its path.
  void AppendNeededCircles(std::vector<NavGround::Circle>& circles, float clearance) const;
  bool IsPathClear() const;  // true if no building blocks the path
  void FindPath();
  void MakeWay();
  void MoveAlongPath(float length);
  engine::Vector3 AvoidOthers(engine::Vector3 position) const;

  static inline std::vector<NavAgent*> all_;  // all enabled agents

  engine::Vector3 destination_{0};
  std::shared_ptr<const NavGround> ground_;  // the ground on which the path was found
  bool hasDestination_ = false, isPending_ = false;
  PathStatus status_ = PathStatus::Invalid;
  std::vector<engine::Vector3> path_;  // remaining path, last point first
  float velocity_ = 0;
  float shortestRemainingDistance_ = 0;  // changes only with noticeable progress
  float secondsWithoutProgress_ = 0;
};
