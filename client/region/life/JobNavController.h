#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/scene/SceneObject.h"

class VillagerNav;

// How a villager does jobs of one kind: what his body does, and which tools he has in hand.
class JobNavController {
 public:
  using List = std::map<std::string, std::unique_ptr<JobNavController>, std::less<>>;
  static List All(VillagerNav& villager);  // one of each kind: "Walk", "Unload", "Gather", "FirePit" and "Sleep"

  explicit JobNavController(VillagerNav& villager);
  virtual ~JobNavController() = default;

  virtual void StartMoveAnimation();  // he sets off
  virtual void StopMoveAnimation();   // he is there
  virtual void SetUpJob() = 0;
  virtual bool DoingJob() = 0;  // each frame from then on, until it is false
  virtual void WakeUp() {}

 protected:
  void ShowTool(const engine::Ref<engine::SceneObject>& tool, bool isShown) const;

  VillagerNav& villager;
  const bool isTehlani;  // only they have tools
};
