/*
 * Builds what the player sees of a campaign node while choosing an army: the deck, the popup that
 * explains a prescribed deck, and the reward cards. Rendering starts from the selected target. If
 * its node has a loadout, the deck is drawn locked, otherwise the ordinary deck view takes over.
 * The locked deck and the popup get their units from the same method, so both show the same
 * levels. The rewards view takes goods and stars from CampaignManager.
 */
#include "client/progression/campaign/CampaignArmyViews.h"

#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/loot/RewardInfoViews.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/DeckSelectView.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/fx/AudioClick.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignModals.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;
using Goods = CampaignManager::Goods;

// ---- The army

std::vector<UnitIconProperties> CampaignDeckSelectView::GetUnitGridPropsFromLoadout(std::string_view loadout) {
  std::vector<std::string> troops;
  std::vector<std::int32_t> levels;
  // Fills two parallel lists, so index i in both describes the same slot.
  WorldShared::ArmyPowerUtils::GetTroops(loadout, ArmyUtils::kMaxArmySize, troops, levels);
  std::vector<UnitIconProperties> units(troops.size());
  for (std::size_t i = 0; i < units.size(); ++i) {
    units[i].unitId = troops[i];
    units[i].level = levels[i];
    units[i].showLevel = true;
    units[i].showTroopDetailsButtonOnInfoModal = false;
  }
  return units;
}

std::vector<UnitIconProperties> CampaignDeckSelectView::GetUnitGridPropsFromCampaign(const CampaignConfig& node) const {
  const auto commander = CommanderUtils::GetCommanderData(props->armySelectState->selectedCommanderId);
  const auto buffs = ArmySelectUtils::GetAllRelevantBuffs(commander.get(), *props->armySelectState->targetInfo);
  std::vector<UnitIconProperties> units = GetUnitGridPropsFromLoadout(node.playerLoadout);
  for (UnitIconProperties& unit : units) {
    const std::int32_t bonus = ArmySelectUtils::GetUnitLevelBuffAmount(buffs, unit.unitId).amount;
    // The higher of the prescribed and the player's own level counts, and the buff comes on top:
    // prescribed 2, own 5 and a bonus of 1 give 6.
    unit.level = std::max(unit.level, LocalUnitUtils::GetUnitLevel(unit.unitId)) + bonus;
    // Marks a bonus from buffs, not a level that was raised because the player's own unit is
    // better.
    unit.isBuffed = bonus > 0;
    unit.showTroopDetailsButtonOnInfoModal = true;
  }
  return units;
}

const CampaignConfig* CampaignDeckSelectView::FindNodeWithFixedDeck() const {
  // targetInfo must be set, but its object may be null. A target without an object, or one that is
  // no campaign node, ends up like a node without a loadout.
  const auto& target = props->armySelectState->targetInfo->obj;
  const auto* node = target ? RulesFacade::Instance().rules->CampaignConfig.Find(target->configId) : nullptr;
  return node && !node->playerLoadout.empty() ? node : nullptr;
}

ElementPtr CampaignDeckSelectView::Render() {
  auto root = GetComponentRoot();
  const CampaignConfig* node = FindNodeWithFixedDeck();
  if (!node) {
    root->Add(DeckSelectView::Element(*props->armySelectState));
    return root;
  }
  DeckSelectProperties deck;
  deck.deckName = "ID_CAMPAIGN_MARCH_DECK_TITLE";
  deck.showDeckName = true;
  deck.showLocked = true;
  deck.onLockClicked = {this, &CampaignDeckSelectView::OnLockedIconClicked};
  deck.units = GetUnitGridPropsFromCampaign(*node);
  root->Add(Element<DeckSelectView>("DeckSelectView", std::move(deck)));
  return root;
}

void CampaignDeckSelectView::ComponentDidMount() {
  const CampaignConfig* node = FindNodeWithFixedDeck();
  auto& campaign = *CampaignManager::Instance();
  if (!node || campaign.HaveSeenFixedDeckPopup(node->id)) return;
  // Recorded in CampaignManager before the popup opens, so mounting the view again does not show
  // it twice. A click on the lock skips this check and can open it at any time.
  campaign.SeenFixedDeckPopup(node->id);
  OnLockedIconClicked();
}

void CampaignDeckSelectView::OnLockedIconClicked() {
  const CampaignConfig* node = FindNodeWithFixedDeck();
  if (!node) return;
  AudioClick::Play();
  CampaignFixedDeckProperties deck;
  deck.nid = node->id;
  deck.body = node->loadoutDescription;
  deck.units = GetUnitGridPropsFromCampaign(*node);
  CampaignFixedDeckModalContent::Open(node->loadoutTitle, std::move(deck));
}

// ---- Rewards

static ElementPtr RewardCard(std::string id, const RedeemerObject& reward, bool isClaimed) {
  if (!isClaimed) return ExpectedRewardCard(std::move(id), reward, /*isDebuffed=*/false, /*disableFinder=*/true);
  CostButton::InitData card(reward, CostButton::LabelStyle::Custom);
  card.customLabelOverride = "ID_CLAIMED";
  card.showAsClaimed = true;
  return ReactiveViewLayer::ViewContext::Element<ItemView>(std::move(id),
                                                           {.initData = std::move(card), .disableFinder = true});
}

static ElementPtr RewardGrid(const Goods& rewards, std::size_t maxRewards, bool isClaimed) {
  constexpr int kCardWidth = 90, kCardHeight = 100;
  auto grid = ReactiveViewLayer::ViewContext::Element<ReactiveViewLayer::GridViewComponent>(
      "GridViewComponent", {.elementWidth = kCardWidth, .elementHeight = kCardHeight});
  // The default limit is the largest size_t, which cuts nothing. With 5 rewards and a limit of 3,
  // cards 0, 1 and 2 are added.
  for (std::size_t i = 0; i < std::min(rewards.size(), maxRewards); ++i) {
    grid->Add(RewardCard(std::to_string(i), rewards[i], isClaimed));
  }
  return grid;
}

ElementPtr CampaignMarchBuilderRewardsView::Render() {
  const auto& campaign = *CampaignManager::Instance();
  Goods firstTime, mastery;
  // Asking for the step from 0 to all stars yields both lists, whatever the player has won
  // already. The stars read next decide just whether a grid is drawn as claimed.
  campaign.GetRewards(props->nid, /*currentScore=*/0, CampaignRules::kAllStars, firstTime, mastery,
                      /*displayableOnly=*/true);
  // Leaves out new stars that have not been shown yet. With 2 stars the first grid is claimed and
  // the mastery grid is not.
  const int stars = campaign.GetNodeValue(props->nid);
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("RewardsWidget", "UI/SharedComponents/Campaign/CampaignRewardsWidget"));
  widget->Add(Bind("HeaderLabel", GOP().SetLabelText(campaign.getMarchRewardsHeader(props->nid))));
  widget->Add(Bind("FirstTimeRewardsWidget/Grid"))->Add(RewardGrid(firstTime, props->maxRewards, stars > 0));
  widget->Add(Bind("MasteryRewardsWidget/Grid"))
      ->Add(RewardGrid(mastery, props->maxRewards, stars == CampaignRules::kAllStars));
  return root;
}
