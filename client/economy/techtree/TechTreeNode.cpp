/*
 * Looks up a node's display name, and plays through research along the links in Nodes.
 */
#include "client/economy/techtree/TechTreeNode.h"

#include "client/core/text/Localizer.h"

std::string TechTreeNode::GetFlavorName() const { return Hux::Localizer::GetString("ID_TECH_" + Name); }

void TechTreeNode::Lock() {
  State = TechState::Locked;
  for (TechTreeNode* node : Nodes) node->Lock();
}

void TechTreeNode::Unlock() {
  State = TechState::Unlocked;
  Rank = 1;
}

void TechTreeNode::Research() {
  // On a researched node this just raises Rank, say from 1 to 2; the dependent nodes stay as they
  // are.
  if (State != TechState::Unlocked) return Upgrade();
  State = TechState::Researched;
  Rank = 1;
  for (TechTreeNode* node : Nodes) node->Unlock();
}
