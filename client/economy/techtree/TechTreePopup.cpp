#include "client/economy/techtree/TechTreeUI.h"

// The popup of a node, and what the player can do there.

void TechTreeUI::ShowPopup(TechTreeNodeView& view) {
  ClosePopup();
  m_selectedNodeView = &view;
  view.Highlight->Owner().SetActive(true);
  if (OnShowPopup) OnShowPopup(view.Node.RenderPosition, &TreeContainer->Owner());
}

void TechTreeUI::ClosePopup() {
  if (!m_selectedNodeView) return;
  if (OnClosePopup) OnClosePopup();
  m_selectedNodeView->Highlight->Owner().SetActive(false);
  m_selectedNodeView = nullptr;
}
