#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/SceneObject.h"

class VillagerNav;

// Controls how a villager does jobs of one kind: the animations and the tools.
class JobNavController {
 public:
  using List = std::map<std::string, std::unique_ptr<JobNavController>, std::less<>>;
  static List All(VillagerNav& villager);  // one of each kind: "Walk", "Unload", "Gather", "FirePit" and "Sleep"

  explicit JobNavController(VillagerNav& villager);
  virtual ~JobNavController() = default;

  virtual void StartMoveAnimation();  // called when the villager sets off
  virtual void StopMoveAnimation();   // called on arrival
  virtual void SetUpJob() = 0;
  virtual bool DoingJob() = 0;  // called each frame until it returns false
  virtual void WakeUp() {}

 protected:
  void ShowTool(const engine::Ref<engine::SceneObject>& tool, bool isShown) const;

  VillagerNav& villager;
  const bool isTehlani;  // only the Tehlani have tools
};
