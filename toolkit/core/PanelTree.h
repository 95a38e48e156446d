#pragma once

#include <vector>

#include "toolkit/core/Panel.h"

namespace toolkit {

// All areas on and below a panel that has no other one above it, in the order of the tree: those that hold others come
// before them.
class PanelTree {
 public:
  explicit PanelTree(Panel& top) : top_(&top) {}

  void Forget() { isCollected_ = false; }
  // Every area follows its anchors; who listens hears of widgets that moved, and may end any of them, and the panels too.
  // False when all stood still.
  bool Settle();

  Panel* Top() const { return top_.Get(); }

 private:
  void Visit(const SceneObject& object, Panel* panel, Area* around);

  struct Member {
    Area* area;
    Widget* widget;  // null when it is none
    Area* around;
  };

  // Hands the panels their widgets, if anything in the tree has changed.
  void Collect();
  static void Settle(const Member& member, bool& hasMoved);

  Ref<Panel> top_;
  std::vector<Member> members_;
  std::vector<Panel*> panels_;
  bool isCollected_ = false;
  std::uint32_t version_ = 0;
};

}  // namespace toolkit
