#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/startup/cinematics/SceneParts.h"
#include "client/ui/view/Listening.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/scene/SceneObject.h"

// The shuttle that brings commanders to the home base. It comes while there is one whom the player could unlock, and
// leaves when there is none any more.
class ShuttleSequenceManager : public engine::Component, public Hux::Listening {
 public:
  using Part = engine::Ref<engine::SceneObject>;
  enum class States { Wait, LerpToPoint, ArrivedWait, OpenHatchLerp };  // away, on the way, there, and open

  Part ShuttleHull, ShuttleHatch, ShuttleLandingFX;
  std::vector<Part> ArrivalLocs, DepartureLocs;  // the places that it passes
  std::vector<float> LerpTimes;                  // seconds from each to the next
  Part mount, lookat;                            // from where, and what, the camera sees when it opens

  States CurrentState() const { return state_; }
  void OpenHatch();  // for who taps it while somebody waits in it
  void Depart();     // for who sends it away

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
  void TurnHatch(float from, float to, float seconds);
  void Celebrate();
  void OnCommanderUnlocked(const std::string& commanderId);
  void OnWindowClosed(Hux::WindowInfoPtr window);
  void OnInventoryChanged(std::string_view item, std::int32_t quantity);

  States state_ = States::Wait;
  bool wasArrive = false;
  std::size_t currentIndex = 0;  // of the place that it comes from
  float animTime = 0;            // since then, or since the hatch began to move
};

// Whoever taps the shuttle sees who waits in it.
class CommanderUnlockOnTouch : public TapTarget {
 public:
  void DoClickAction() override { Owner().GetInParents<ShuttleSequenceManager>()->OpenHatch(); }
};

// A bell that sends it away.
class ShuttleDepartOnTouch : public TapTarget {
 public:
  void DoClickAction() override { Owner().GetInParents<ShuttleSequenceManager>()->Depart(); }
};
