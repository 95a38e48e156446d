// The popup of a node: what it is, and what the player can do with it now.

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/economy/techtree/TechTreeISDP.h"
#include "client/economy/techtree/TechTreeUI.h"
#include "client/fx/FloatingTextManager.h"
#include "client/region/BaseManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/rewards/SkillTreesDB.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIFactionItemTexture.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/layout/Grid.h"

using Hux::Localizer;

// ---- Opening and closing

void TechTreeUI::ShowPopup(TechTreeNodeView& view) {
  // Closing first turns off the old highlight and reports the old popup as closed. The selection
  // must be set before the contents, which are read from it.
  ClosePopup();
  m_selectedNodeView = &view;
  UpdatePopupContentsZentro();
  view.Highlight->Owner().SetActive(true);
  TapCatcher->SetActive(true);
  PopupPanel->SetActive(true);
  if (OnShowPopup) OnShowPopup(view.Node.RenderPosition, &TreeContainer->Owner());
  // Without a marker the panel stays where it was. Otherwise the marker's position is converted
  // into the space of the panel's parent, and z is kept so that the panel's depth does not change.
  if (!centerMarkerRef) return;
  const engine::Vector3 position = PopupPanel->Parent()->ToLocal(centerMarkerRef->Position());
  PopupPanel->SetLocalPosition({position.x, position.y, PopupPanel->LocalPosition().z});
}

void TechTreeUI::ClosePopup() {
  // Has to stop before the selection is cleared, since the routine reads m_selectedNodeView
  // without a check.
  StopRoutine(m_popupUpdater);
  if (PopupPanel) PopupPanel->SetActive(false);
  if (TapCatcher) TapCatcher->SetActive(false);
  if (!m_selectedNodeView) return;
  // Runs while the selection is still set, so the callback must not call ClosePopup itself.
  if (OnClosePopup) OnClosePopup();
  m_selectedNodeView->Highlight->Owner().SetActive(false);
  m_selectedNodeView = nullptr;
}

void TechTreeUI::OnClickPopupBackground() {
  if (m_pendingTransactionResponse) {
    return engine::log::Info("Pending transaction, blocking taps until we get response");
  }
  ClosePopup();
}

// ---- Contents

void TechTreeUI::UpdatePopupContentsZentro() {
  // Needs a selected node; its first level exists because the build skips nodes without one. The
  // cases below are tried in order: locked, nothing to research next, being researched, ready to
  // start.
  const TechTreeNode& node = m_selectedNodeView->Node;
  const NodeLevel& firstLevel = *GetFirstLevelNodeData();
  const NodeLevel* target = GetTargetNodeData();
  const bool isLocked = IsLocked(firstLevel);
  const std::string name = node.GetFlavorName();
  // A node with several levels has a text for each rank: rank 2 of `x` uses ID_TECH_DESC_x_2,
  // while rank 0 and nodes with a single level use ID_TECH_DESC_x.
  const bool hasTextByRank = node.Rank > 0 && node.Data->levels.size() > 1;
  std::string description =
      Localizer::GetString("ID_TECH_DESC_" + node.Name + (hasTextByRank ? "_" + std::to_string(node.Rank) : ""));

  // A refresh can come while the countdown runs. The old routine ends here and a new one starts
  // below only if time is left, so the two never run side by side.
  StopRoutine(m_popupUpdater);
  PopupUseItemButton->Owner().SetActive(false);
  PopupUpgradeButton->Owner().SetActive(!m_pendingTransactionResponse);
  const NodeLevel* shownLevel = isLocked ? &firstLevel : target;  // the level whose costs and time are shown
  if (isLocked) {
    SetPopupHeader(Localizer::Substitute("ID_NODELOCKED", "buffName", name), ColorLocked);
    SetPopupButton("ID_UI_OK", /*isPrimary=*/false);
  } else if (!target) {
    SetPopupHeader(name, ColorUnlocked);
    SetPopupButton("ID_UI_OK", /*isPrimary=*/false);
  } else if (bool isRunning = false; UpdateFinalizeState(*node.Data, isRunning)) {
    if (isRunning) m_popupUpdater = StartRoutine(UpdatePopupEachSecond());
    // Research under way has no costs or duration to show; null hides both.
    shownLevel = nullptr;
  } else {
    if (node.Rank == 0) {
      SetPopupHeader(Localizer::Substitute("ID_RESEARCH_ITEM", "buffName", name), ColorUnlocked);
    } else {
      // Rank is the highest active level, so the one on offer is Rank + 1: at rank 2 the header
      // gets 3.
      SetPopupHeader(Localizer::Substitute("ID_UPGRADE_ITEM",
                                           {{"buffName", name}, {"number", Localizer::FormatInteger(node.Rank + 1)}}),
                     ColorResearched);
    }
    const std::int32_t coins = RedeemerUtil::GetSCCost(ClientRedeemerUtils::ToRedeemerObjects(target->unlockCost));
    if (!TechBuildingLevelSufficient(*target)) {
      // Pressing OK here shows the building warning, because DoUpgradeZentro repeats this check.
      SetPopupButton("ID_UI_OK", /*isPrimary=*/false);
    } else if (coins < 1) {
      SetPopupButton("ID_UI_UPGRADE", /*isPrimary=*/true);
    } else {
      SetPopupButton(std::to_string(coins), /*isPrimary=*/true, StyleGuide::SC_ICON_PATH());
    }
  }
  UpdatePopupCosts(shownLevel);
  PopupDurationLabel->Owner().Parent()->SetActive(shownLevel != nullptr);
  if (shownLevel) {
    const std::int64_t duration = BuffUtils::GetBuffedResearchDuration(shownLevel->duration);
    PopupDurationLabel->SetText(
        Localizer::Substitute("ID_TECHTREE_DURATION_LABEL", "duration", TimeUtils::CombatFormatSeconds(duration)));
    const std::string warning = GetBuildingLevelReqsWarning(*shownLevel);
    if (!warning.empty()) description += "\n[a00000]" + warning + "[-]";
  }
  PopupDescriptionLabel->SetText(description);
}

void TechTreeUI::SetPopupHeader(const std::string& text, const engine::Color& color) {
  PopupHeaderLabel->SetText(text);
  PopupHeaderLabel->SetColor(color);
}

void TechTreeUI::SetPopupButton(std::string_view text, bool isPrimary, std::string_view icon) {
  // The button is made on first use and then reused. Its callback stays OnClickUpgrade; what a
  // press does is worked out from the state at that moment, not from the text shown.
  if (!m_upgradeButton) {
    m_upgradeButton = StyleGuide::AddCtaButton(*PopupUpgradeButton);
    m_upgradeButton->SetOnClickCallback({this, &TechTreeUI::OnClickUpgrade});
  }
  m_upgradeButton->SetMode(icon.empty() ? CTAButton::Mode::OneLine : CTAButton::Mode::OneLineWithIcon);
  m_upgradeButton->SetState(text, {}, icon, CTAButton::Style::Active,
                            isPrimary ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
}

// Shows the state of the node's research, or returns false if the node is not being researched. Sets
// `needsFurtherUpdates` to whether there is time left.
bool TechTreeUI::UpdateFinalizeState(const SkillTreeNode& node, bool& needsFurtherUpdates) {
  std::int32_t remaining = 0;
  const bool isFinalizing = NodeBeingFinalized(node, remaining);
  // Time left means a rush price and the item button; 0 left means ACTIVATE. The item button is
  // set before the early return, so it is also hidden for a node that is not being researched.
  needsFurtherUpdates = isFinalizing && remaining > 0;
  PopupUseItemButton->Owner().SetActive(needsFurtherUpdates);
  if (!isFinalizing) return false;
  const TechTreeNode& selectedNode = m_selectedNodeView->Node;
  if (needsFurtherUpdates) {
    SetPopupHeader(Localizer::Substitute(selectedNode.Rank > 0 ? "ID_UPGRADING_ITEM" : "ID_RESEARCHING_ITEM",
                                         {{"buffName", selectedNode.GetFlavorName()},
                                          {"level", Localizer::FormatInteger(selectedNode.Rank + 1)}}),
                   ColorUnlocked);
    SetPopupButton(std::to_string(RushPrice(remaining)), /*isPrimary=*/true, StyleGuide::HC_ICON_PATH());
  } else {
    SetPopupHeader(Localizer::Substitute("ID_DONE_ITEM", "buffName", selectedNode.GetFlavorName()), ColorUnlocked);
    SetPopupButton("ID_UI_ACTIVATE", /*isPrimary=*/true);
  }
  return true;
}

engine::Routine TechTreeUI::UpdatePopupEachSecond() {
  bool needsFurtherUpdates = true;
  while (needsFurtherUpdates) {
    // Waits frame by frame until the clock value changes, then updates the header and the price.
    // The pass that finds no time left switches the button to ACTIVATE, and then the loop ends.
    const int second = Hux::Time::Now();
    while (Hux::Time::Now() == second) co_await engine::NextFrame();
    UpdateFinalizeState(*m_selectedNodeView->Node.Data, needsFurtherUpdates);
  }
}

// The button and the check in DoUpgradeZentro both use this, so the same remaining time is priced
// by the same formula.
std::int32_t TechTreeUI::RushPrice(std::int32_t seconds) {
  return LocalGameExchange::HCCostForSpeedup(seconds, RushCost::RushCostType::LearningTech);
}

// ---- Costs, except for coins, which are on the button

void TechTreeUI::UpdatePopupCosts(const NodeLevel* level) {
  engine::SceneObject& cards = CostsContainer->Owner();
  // Each refresh makes the cards anew, so the old ones must go or they would pile up.
  UIHelper::DestroyChildren(&cards);
  bool hasCosts = false;
  if (level) {
    const auto costs = ClientRedeemerUtils::ToRedeemerObjects(GetUpgradeCostForNodeLevel(*level));
    engine::log::Info("costs.Count: {}", costs.size());
    for (const RedeemerObject& cost : costs) {
      if (cost.data == RedeemerUtil::SOFT_CURRENCY_ID) continue;
      MakeCostCard(cost.data, cost.quantity);
      hasCosts = true;
    }
  }
  // Coins alone make no card, so the label hides too: 500 coins and 2 of an item give one card,
  // `x2`, while 500 coins alone give none.
  PopupRequirementsLabel->Owner().SetActive(hasCosts);
  CostsContainer->Reposition();
}

void TechTreeUI::MakeCostCard(const std::string& itemId, std::int64_t count) {
  engine::log::Info("itemId: {}, x{}", itemId, count);
  engine::SceneObject* card = Hux::Util::AddChild(&CostsContainer->Owner(), CostCardPrefab);
  card->SetActive(true);
  auto* label = Hux::Util::FindComponent<toolkit::Label>(card, "Label");
  label->SetText("x" + Localizer::FormatLong(count));
  if (LocalItemUtils::GetItemCount(itemId) < count) label->SetColor(StyleGuide::red());
  Hux::Util::FindComponent<UIFactionItemTexture>(card, "Icon")->SetItemId(itemId);
  if (const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    ItemHintOverlay::Add(*card->Get<toolkit::Widget>(), *item, static_cast<std::int32_t>(count));
  }
}

// ---- Player actions

bool TechTreeUI::DoUpgradeZentro() {
  if (!m_selectedNodeView || m_pendingTransactionResponse) return false;
  NoxSkillTreeManager& research = *NoxSkillTreeManager::Instance();
  const TechTreeNode& node = m_selectedNodeView->Node;
  engine::log::Info("m_selectedNodeView.Node.TreeIndex: {}", node.treeId);
  std::int32_t remaining = 0;
  // Research on this node takes precedence over starting a level: with no time left it is
  // activated, otherwise the player pays to finish it at once.
  if (NodeBeingFinalized(*node.Data, remaining)) {
    if (remaining == 0) {
      // Set before the request, so that a reply delivered during the call can clear it without
      // being overwritten afterwards.
      m_pendingTransactionResponse = true;
      research.FinalizeNode(*GetSkillTreeById(node.treeId), *node.Data, {this, &TechTreeUI::OnFinalizeResult});
      return true;
    }
    if (!LocalPlayerUtils::CanAffordHardCurrency(RushPrice(remaining))) {
      FloatingTextManager::SpawnTextUI("ID_CANNOT_AFFORD");
      return false;
    }
    research.RushComplete(node.treeId, node.id, {this, &TechTreeUI::OnRushResult});
    // Here the popup closes without waiting for the reply, which then only triggers a refresh.
    ClosePopup();
    return true;
  }

  const NodeLevel* target = GetTargetNodeData();
  // The order decides which obstacle the player hears about first: the building level, then the
  // goods. The deficit popup opens only if coins alone are missing.
  if (!target) {
    ClosePopup();
  } else if (!TechBuildingLevelSufficient(*target)) {
    FloatingTextManager::SpawnTextUI(GetBuildingLevelReqsWarning(*target));
  } else if (CanAffordCosts(*target)) {
    StartResearch(false);
  } else if (CanAffordNonSCCosts(*target)) {
    CraftDeficitPopup::Open(ClientRedeemerUtils::ToRedeemerObjects(target->unlockCost),
                            {this, &TechTreeUI::OnDeficitPopupFindButton}, {this, &TechTreeUI::OnDeficitGemRush});
  } else {
    FloatingTextManager::SpawnTextUI("Earn more skill points!");
  }
  // False even when StartResearch has sent a request, because true is kept for completing
  // research.
  return false;
}

// `buyMissingSC`: premium currency makes up for missing coins.
void TechTreeUI::StartResearch(bool buyMissingSC) {
  // Works out the target again, as the call can come later from the deficit popup. Null covers a
  // pending request, no selection and nothing that can be researched.
  const NodeLevel* target = m_pendingTransactionResponse ? nullptr : GetTargetNodeData();
  if (!target) return;
  NoxSkillTreeManager& research = *NoxSkillTreeManager::Instance();
  // One research at a time: another node's research blocks this one too.
  if (research.HasAnyFinalizing()) return FloatingTextManager::SpawnTextUI("ID_TECHTREE_CANTUNLOCK_FINALIZING");
  if (target->unlocked) return OnUpgradeResult("", nullptr);
  m_pendingTransactionResponse = true;
  PopupUpgradeButton->Owner().SetActive(false);
  const TechTreeNode& node = m_selectedNodeView->Node;
  research.UnlockNodeLevel(node.treeId, node.id, target->nodeLevel, buyMissingSC, {this, &TechTreeUI::OnUpgradeResult});
}

void TechTreeUI::OnUpgradeResult(const std::string& error, const Hux::Zentro::SkillTreesDB*) {
  if (!error.empty()) engine::log::Error("UnlockNodeLevel Error: {}", error);
  EndTransaction("upgrade", error);
}

void TechTreeUI::EndTransaction(const char* action, const std::string& error) {
  // The flag is cleared first so that the button can show again. Closing before RefreshAll leaves
  // no selection, so the popup is not refilled. The refresh also follows a failure, whose message
  // comes last, such as `upgrade node error: ...`.
  m_pendingTransactionResponse = false;
  ClosePopup();
  RefreshAll();
  if (!error.empty()) Hux::WindowManager::Instance()->ShowError(fmt::format("{} node error: {}", action, error));
}

// ---- Missing items

void TechTreeUI::OnDeficitPopupFindButton(CostButton* costButton) {
  const std::string item = costButton->m_gotoItem;  // a copy, because the button is destroyed with its popup
  CraftDeficitPopup::Close();
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) bases->OnUpgradeGotoExecuted(item);
  HomeMapController::RegionFindItem(item, "Collect");
}

void TechTreeUI::OnDeficitGemRush() {
  CraftDeficitPopup::Close();
  StartResearch(true);
}

void TechTreeUI::OnClickUseItem() {
  // Needs a selection, which exists while the button is visible, as it shows only during a
  // countdown. Using an item refreshes that countdown; buying through goes to DoUpgradeZentro,
  // which charges the rush price if time is left.
  ItemSelectorPopup::Open(std::make_shared<TechTreeISDP>(
      m_selectedNodeView->Node.Data, TechTreeISDP::OnSelectedCallback(this, &TechTreeUI::OnItemUsed),
      TechTreeISDP::OnFinishNowDel(this, &TechTreeUI::onItemSelectorPopupBuyThrough)));
}
