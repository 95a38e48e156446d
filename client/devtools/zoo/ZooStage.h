#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

// Shows every model of one kind that the rules mention, in rows, each on its own plinth. New models appear without any
// further work.
class ZooStage : public engine::Component {
 public:
  enum class Kind { Battle, World, Region };
  Kind kind = Kind::Battle;
  float width = 60;                          // width of a row
  float gap = 1;                             // distance between two plinths
  engine::Held<engine::SceneObject> plinth;  // a mesh that is 1 wide
  engine::Held<engine::SceneObject> beside;  // object beside each model, to compare their sizes; may be null

  static void describe(auto& type) {
    Fields<&ZooStage::kind, &ZooStage::width, &ZooStage::gap, &ZooStage::plinth, &ZooStage::beside>(type);
  }

 protected:
  void OnStart() override;

 private:
  void AddBattle();
  void AddWorld();
  void AddRegion();
  void Add(const std::string& id, std::string_view model);
  engine::Routine Arrange();
};
