/*
 * Holds the lower part of the island's card in three variants: for a camp, for a row of camps and
 * for a boss. Each view binds the labels of its own template and takes the rewards from a
 * different place: the enemy's config, the current enemy's own data or the island itself. The camp
 * and the boss share one helper for the grid of rewards, while the row of camps shows its two
 * rewards as separate labels and icons.
 */
#include "client/modes-extra/ave/hud/AvENodeInfoRewards.h"

#include "client/army/select/UnitIconView.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

// Makes the rewards scrollable if there are too many to fit.
static void AddRewards(const ElementPtr& layout, const std::vector<RedeemerObject>& rewards) {
  // Three rewards still go straight into the container; from the fourth on they are put into a
  // scroll view.
  constexpr std::size_t kMaxWithoutScrolling = 3;
  constexpr float kHeight = 120;
  auto container = layout->Add(ViewContext::Bind("GridContainer"));
  const bool isLong = rewards.size() > kMaxWithoutScrolling;
  if (isLong) {
    // Replaces the variable, so that the grid below lands inside the scroll view without a second
    // code path.
    container = container->Add(ViewContext::Element<SimpleScrollViewComponent>(
        "ScrollViewComponent", {.movement = toolkit::ScrollView::Movement::Horizontal,
                                .contentPivot = toolkit::Pivot::Center,
                                .height = kHeight}));
  }
  container->Add(CostItemGridView::CreateElement(
      {.pivot = toolkit::Pivot::Center, .lootList = rewards, .style = CostButton::LabelStyle::Reward}));
}

static std::string PlusText(int levels) { return Localizer::Substitute("ID_GENERIC_APPLY", "number", levels); }

// ---- A camp

ElementPtr AvENodeInfoDuoRewardGridView::Element(std::string id, Properties props) {
  // Ties the class to its template, so callers pass only an id and the properties.
  return ViewContext::Element<AvENodeInfoDuoRewardGridView>(
      std::move(id), "UI/SharedComponents/AvE/AvENodeInfoDuoRewardGridWidget", std::move(props));
}

ElementPtr AvENodeInfoDuoRewardGridView::Render() {
  const AvE::NodeData& node = *props->nodeData;
  // A copy of the shared pointer, which keeps the run alive for the rest of this method even if
  // the store's state is replaced.
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  const auto* difficulty = instance ? AvEUtils::GetDifficultyConfig(instance->aveConfigId) : nullptr;
  // Tiers count from 1, and 0 means none. With three amounts, tiers 1 to 3 are valid and tier 3
  // reads index 2; this check is what protects the subscript below.
  const bool hasTier =
      difficulty && node.tier > 0 && std::cmp_less_equal(node.tier, difficulty->buffAmountByTier.size());
  auto root = GetComponentRoot();
  auto layout = root->Add(Bind("Layout"));
  layout->Add(Bind("PrimaryLabel", GOP().SetLabelText(props->nodeConfig->PrimaryLabel)));
  // Bound even without a tier, since it is part of the template and has to be switched off.
  auto level = layout->Add(Bind("LevelIndicator", GOP().SetActive(hasTier)));
  if (hasTier) {
    const auto& amount = difficulty->buffAmountByTier[node.tier - 1];
    level->Add(Bind("Label", GOP().SetLabelText(PlusText(amount.min))));
  }
  layout->Add(Bind("SecondaryLabel", GOP().SetLabelText(props->nodeConfig->SecondaryLabel)));
  const AvENPCConfig* npc = node.npcData.empty() ? nullptr : AvEUtils::GetNPCConfig(node.npcData.front().npcId);
  // Without a known enemy no grid is added and the labels stand alone.
  if (npc) AddRewards(layout, npc->combatRewards);
  return root;
}

// ---- A row of camps

ElementPtr AvENodeInfoDuoRewardView::Element(std::string id, Properties props) {
  return ViewContext::Element<AvENodeInfoDuoRewardView>(
      std::move(id), "UI/SharedComponents/AvE/AvENodeInfoDuoRewardWidget", std::move(props));
}

static const AvE::NPCData* CurrentEnemy(const AvE::NodeData& node) {
  // An enemy being fought comes first, then the next one available. If there is neither, the last
  // enemy is used, so null is returned only for an empty list.
  if (const AvE::NPCData* fighting = AvEUtils::GetFirstInCombatNPC(node)) return fighting;
  const std::int32_t next = AvEUtils::GetFirstAvailableNPCIndex(node);
  if (next >= 0) return &node.npcData[next];
  return node.npcData.empty() ? nullptr : &node.npcData.back();
}

ElementPtr AvENodeInfoDuoRewardView::Render() {
  auto root = GetComponentRoot();
  auto layout = root->Add(Bind("Layout"));
  const AvE::NPCData* enemy =
      props->nodeData->type == AvE::NodeType::MiniBoss ? CurrentEnemy(*props->nodeData) : nullptr;
  // Other island types and empty rows keep the bare layout, with none of its labels set.
  if (!enemy) return root;
  const auto& rewards = enemy->rewardData;
  layout->Add(Bind("PrimaryLabel", GOP().SetLabelText(props->nodeConfig->PrimaryLabel)));
  // The second reward supplies the level beside the primary icon. With a single reward the
  // indicator is off and its text empty, so rewards[1] is read only if it exists.
  layout->Add(Bind("PrimaryIcon"))
      ->Add(Bind("LevelIndicator", GOP().SetActive(rewards.size() > 1)))
      ->Add(Bind("Label", GOP().SetLabelText(rewards.size() > 1 ? PlusText(static_cast<int>(rewards[1].value)) : "")));

  // The first reward names a unit by its id, and its value is the bonus. For rewards with values 2
  // and 5, the unit's label and icon show 2 and the primary icon shows 5. If there is no such
  // unit, the label is emptied and the icon switched off.
  const UnitConfig* unit = rewards.empty() ? nullptr : RulesFacade::Instance().GetUnitConfig(rewards.front().id);
  const std::string plus = unit ? PlusText(static_cast<int>(rewards.front().value)) : "";
  layout->Add(Bind("SecondaryLabel", GOP().SetLabelText(unit ? Localizer::Substitute("ID_AVE_UNIT_BUFF")
                                                                   .Param("plusNumber", plus)
                                                                   .Param("unitName", unit->FlavorName())
                                                                   .Build()
                                                             : "")));
  auto icon = layout->Add(Bind("SecondaryIcon", GOP().SetActive(unit != nullptr)));
  // The icon's children need the unit, whereas the icon itself is bound above in either case so
  // that it can be hidden.
  if (unit) {
    icon->Add(UnitIconView::Element("UnitIconView", {.unitId = rewards.front().id}));
    icon->Add(Bind("LevelIndicator"))->Add(Bind("Label", GOP().SetLabelText(plus)));
  }
  return root;
}

// ---- A boss

ElementPtr AvENodeInfoSingleGridView::Element(std::string id, Properties props) {
  return ViewContext::Element<AvENodeInfoSingleGridView>(
      std::move(id), "UI/SharedComponents/AvE/AvENodeInfoSingleGridWidget", std::move(props));
}

ElementPtr AvENodeInfoSingleGridView::Render() {
  auto root = GetComponentRoot();
  auto layout = root->Add(Bind("Layout"));
  layout->Add(BindOptional("SecondaryLabel", GOP().SetLabelText(props->nodeConfig->SecondaryLabel)));
  // A boss's rewards are stored on the island, not on its enemy, and must be converted to the type
  // that the shared grid takes.
  AddRewards(layout, AvEUtils::RewardsAsRedeemers(props->nodeData->rewardData));
  return root;
}
