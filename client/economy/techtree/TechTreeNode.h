#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Hux::Zentro {
struct SkillTreeNode;
}

// A node of the displayed skill tree, with its position on the screen. It can simulate research locally, but the
// screens use the state in SkillTreesManager instead.
struct TechTreeNode {
  enum class TechState { Locked, Unlocked, Finalizing, Finalizable, Researched };

  std::vector<TechTreeNode*> Nodes;    // nodes whose first level requires this one
  std::vector<TechTreeNode*> Parents;  // nodes that this one's first level requires
  engine::Vector3 RenderPosition{};
  std::string Name, id;  // both are the node's id; Name is for looking up texts
  std::string IconPath;
  TechState State{};
  std::int32_t Rank = 0;  // highest active level; 0 if there is none
  std::shared_ptr<const Hux::Zentro::SkillTreeNode> Data;
  std::string treeId;

  std::string GetFlavorName() const;  // in the player's language

  // ---- Local simulation of research
  void Lock();  // also locks all nodes that depend on it
  void Unlock();
  void Upgrade() { ++Rank; }
  void Research();
};
