#pragma once

#include <optional>
#include <vector>

#include "client/economy/techtree/SkillTreePipUpdater.h"
#include "client/economy/techtree/TechTreeNode.h"
#include "client/ui/widgets/UITextureRef.h"

// The colors for the states of nodes.
struct TechTreeColors {
  engine::Color ColorLocked, ColorUnlocked, ColorResearched;
};

// The line from a node to one that depends on it.
struct TechTreeLineView {
  engine::Ref<toolkit::Sprite> Line;
  const TechTreeNode* NodeFrom;
  const TechTreeNode* NodeTo;

  void Render(const TechTreeColors& colors) const;
};

// A node on the screen.
class TechTreeNodeView {
 public:
  TechTreeNode& Node;
  std::vector<TechTreeLineView> Lines;
  const engine::Ref<engine::SceneObject> ViewObject;
  const engine::Ref<toolkit::Sprite> Highlight;  // visible while the node's popup is open

  TechTreeNodeView(TechTreeNode& node, engine::SceneObject& pip, const TechTreeColors& colors);
  void Render();  // shows the node's current state
  void Dispose();

 private:
  const TechTreeColors colors_;
  const engine::Ref<toolkit::Sprite> Pip, RankFill;
  const engine::Ref<toolkit::Label> RankLabel;
  const engine::Ref<Hux::UITextureRef> Icon, IconLocked;
  std::optional<SkillTreeFinalizableGlowUpdater> FinalizableGlowUpdater;
  std::optional<SkillTreeFinalizeLabelUpdater> FinalizeLabelUpdater;
};
