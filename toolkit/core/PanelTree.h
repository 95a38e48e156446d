#pragma once

#include <cstdint>
#include <vector>

#include "toolkit/core/Panel.h"

namespace toolkit {

// All areas on and below a panel that has no other panel above it, in tree order: outer areas come before inner ones.
class PanelTree {
 public:
  explicit PanelTree(Panel& top) : top_(&top) {}

  void Invalidate() { isCollected_ = false; }
  // Makes every area follow its anchors, and calls the listeners of widgets that moved. The listeners may destroy any
  // widget or panel. Returns false if nothing moved.
  bool UpdateAreas();

  Panel* Top() const { return top_.Get(); }

 private:
  void Visit(const SceneObject& object, Panel* panel, Area* parentArea);

  struct Member {
    Area* area;
    Widget* widget;  // null if the area is a panel
    Area* parentArea;
  };

  // Updates the panels' lists of widgets if anything in the tree has changed.
  void Collect();
  static void UpdateArea(const Member& member, bool& hasMoved);

  Ref<Panel> top_;
  std::vector<Member> members_;
  std::vector<Panel*> panels_;
  bool isCollected_ = false;
  std::uint32_t version_ = 0;
};

}  // namespace toolkit
