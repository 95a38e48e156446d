#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Hux::Zentro {
struct SkillTreeNode;
}

// A node of the tree that is shown, at its place on the screen.
struct TechTreeNode {
  enum class TechState { Locked, Unlocked, Finalizing, Finalizable, Researched };

  std::vector<TechTreeNode*> Nodes;    // whose first level needs this one
  std::vector<TechTreeNode*> Parents;  // that its own first level needs
  engine::Vector3 RenderPosition{};
  std::string Name, id;  // both are the node's id; texts go by the first
  std::string IconPath;
  TechState State{};
  std::int32_t Rank = 0;  // its highest active level; 0: none is
  std::shared_ptr<const Hux::Zentro::SkillTreeNode> Data;
  std::string treeId;

  std::string GetFlavorName() const;  // in the player's language

  // What would come of a research, without asking anybody. The screens go by the SkillTreesManager instead.
  void Lock();  // and all that need it
  void Unlock();
  void Upgrade() { ++Rank; }
  void Research();
};
