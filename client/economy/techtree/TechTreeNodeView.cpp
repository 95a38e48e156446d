/*
 * Draws a node of the skill tree, and the lines in its view, from the node's State and Rank. The
 * constructor finds the parts of the pip by name and sets their fixed content; Render applies the
 * current state and has to be called again when it changes. Between renders, two updaters keep the
 * glow and the countdown current by themselves. Dispose ends them and destroys the pip.
 */
#include "client/economy/techtree/TechTreeNodeView.h"

#include <fmt/format.h>

#include "client/core/runtime/Util.h"
#include "client/sdk/rewards/SkillTreesDB.h"

using Hux::Util::FindComponent;
using TechState = TechTreeNode::TechState;

static constexpr float kGlowLightness = 0.33f;

static const engine::Color& ColorOf(const TechTreeNode& node, const TechTreeColors& colors) {
  switch (node.State) {
    case TechState::Locked: return colors.ColorLocked;
    case TechState::Researched: return colors.ColorResearched;
    // Unlocked, Finalizing and Finalizable share a color; the updaters show the difference.
    default: return colors.ColorUnlocked;
  }
}

// A line that starts at a researched node has the color of the node at its other end. All other lines look locked.
void TechTreeLineView::Render(const TechTreeColors& colors) const {
  if (!Line) return;
  engine::Color color = NodeFrom->State == TechState::Researched ? ColorOf(*NodeTo, colors) : colors.ColorLocked;
  // Keeps the transparency that the line already has, whatever the palette says.
  color.a = Line->Alpha();
  Line->SetColor(color);
}

TechTreeNodeView::TechTreeNodeView(TechTreeNode& node, engine::SceneObject& pip, const TechTreeColors& colors)
    : Node(node),
      ViewObject(&pip),
      Highlight(FindComponent<toolkit::Sprite>(&pip, "Highlight")),
      colors_(colors),
      Pip(FindComponent<toolkit::Sprite>(&pip, "Fill")),
      RankFill(FindComponent<toolkit::Sprite>(&pip, "RankFill")),
      RankLabel(FindComponent<toolkit::Label>(&pip, "RankLabel")),
      Icon(FindComponent<Hux::UITextureRef>(&pip, "Icon")),
      IconLocked(FindComponent<Hux::UITextureRef>(&pip, "IconLocked")) {
  Highlight->Owner().SetActive(false);
  FindComponent<toolkit::Label>(&pip, "Label")->SetText(node.GetFlavorName());
  Icon->SetBaseTexturePath(node.IconPath);
  IconLocked->SetBaseTexturePath(node.IconPath);
  // Mixes in a third of white: a channel of 0.4 becomes 0.4 + 0.33 * 0.6 = 0.598.
  FinalizableGlowUpdater.emplace(node.id, FindComponent<toolkit::Sprite>(&pip, "HighlightFinalizable"),
                                 Lerp(colors.ColorUnlocked, {1, 1, 1, 1}, kGlowLightness));
  FinalizeLabelUpdater.emplace(node.id, FindComponent<toolkit::Widget>(&pip, "FinalizeContainer"),
                               FindComponent<toolkit::Label>(&pip, "FinalizeLabelTimer"),
                               FindComponent<toolkit::Label>(&pip, "FinalizeLabelRushCost"),
                               FindComponent<toolkit::Widget>(&pip, "FinalizeHCSprite"));
}

void TechTreeNodeView::Render() {
  if (!ViewObject) return;
  const bool isLocked = Node.State == TechState::Locked;
  IconLocked->Owner().SetActive(isLocked);
  Icon->Owner().SetActive(!isLocked);
  Pip->SetSpriteName("bt_action_fill");
  Pip->SetColor(ColorOf(Node, colors_));
  RankFill->Owner().SetActive(Node.Rank > 0);
  RankLabel->Owner().SetActive(Node.Rank > 0);
  // Rank 2 of 5 levels gives "2/5". Data is not read at rank 0.
  if (Node.Rank > 0) RankLabel->SetText(fmt::format("{}/{}", Node.Rank, Node.Data->levels.size()));
  // Connects the updaters to the tick again if research has started since the last render.
  FinalizableGlowUpdater->Refresh();
  FinalizeLabelUpdater->Refresh();
  for (const TechTreeLineView& line : Lines) line.Render(colors_);
}

void TechTreeNodeView::Dispose() {
  // Comes before the pip is destroyed: the destructors disconnect the updaters from the tick,
  // which would otherwise go on refreshing widgets that are gone.
  FinalizableGlowUpdater.reset();
  FinalizeLabelUpdater.reset();
  Hux::Util::Destroy(ViewObject);
}
