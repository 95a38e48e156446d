#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/startup/cinematics/SceneParts.h"
#include "client/ui/view/Listening.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/scene/SceneObject.h"

// The shuttle that brings commanders to the home base. It comes when the player could unlock a commander, and leaves
// when there is nobody left to unlock.
class ShuttleSequenceManager : public engine::Component, public Hux::Listening {
 public:
  using Part = engine::Ref<engine::SceneObject>;
  enum class States { Wait, LerpToPoint, ArrivedWait, OpenHatchLerp };  // away, flying, landed, hatch open

  Part ShuttleHull, ShuttleHatch, ShuttleLandingFX;
  std::vector<Part> ArrivalLocs, DepartureLocs;  // waypoints
  std::vector<float> LerpTimes;                  // seconds from each waypoint to the next
  Part mount;                                    // camera position while the hatch opens
  Part lookat;                                   // the camera's target during the sequence

  States CurrentState() const { return state_; }
  void OpenHatch();  // does nothing unless the shuttle has landed
  void Depart() { Fly(false); }

  static void describe(auto& type) {
    using Shuttle = ShuttleSequenceManager;
    Fields<&Shuttle::ShuttleHull, &Shuttle::ShuttleHatch, &Shuttle::ShuttleLandingFX, &Shuttle::ArrivalLocs,
           &Shuttle::DepartureLocs, &Shuttle::LerpTimes, &Shuttle::mount, &Shuttle::lookat>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void CommanderUpdate();
  void Fly(bool isArrival);
  void LerpToPoint();
  void RotateHatch(float from, float to, float seconds);
  void Celebrate();
  void OnCommanderUnlocked(const std::string& commanderId);
  void OnCinematicChanged();
  void LandForCinematic();
  void OnWindowClosed(Hux::WindowInfoPtr window);
  void OnInventoryChanged(std::string_view item, std::int32_t quantity);

  States state_ = States::Wait;
  bool wasArrive = false;
  std::size_t currentIndex = 0;  // index of the last waypoint passed
  float animTime = 0;            // seconds since that waypoint, or since the hatch began to move
  float currentHatchAngle = 0;   // degrees; negative: open
  // The region camera's target and zoom before it turned to the shuttle.
  engine::Vector3 prevLookat{0};
  float prevCamZoom = -1;
};

// A tap on the shuttle shows who is waiting inside.
class CommanderUnlockOnTouch : public TapTarget {
 public:
  void DoClickAction() override { Owner().GetInParents<ShuttleSequenceManager>()->OpenHatch(); }
};

// A bell that sends the shuttle away.
class ShuttleDepartOnTouch : public TapTarget {
 public:
  void DoClickAction() override { Owner().GetInParents<ShuttleSequenceManager>()->Depart(); }
};
