/*
 * Fills the card of the selected island and keeps it placed next to that island. The island's type
 * picks the template and the text ids, after which separate steps fill in the title, the enemy's
 * power, the rewards and the top left corner. Render stores the text ids in locConfig, which the
 * title and the info button read later. Once mounted, the card is positioned again on every tick,
 * independently of rendering.
 */
#include "client/modes-extra/ave/hud/AvENodeInfoOverlay.h"

#include <algorithm>
#include <map>

#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/hud/AvEBossIconView.h"
#include "client/modes-extra/ave/hud/AvENodeInfoRewards.h"
#include "client/modes-extra/ave/hud/AvENodeOverlay.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/core/Text.h"

using AvE::NodeType;
using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

// Returns the template of the island's card: empty if the island has only a menu, null if it cannot be selected.
static const char* PrefabOf(NodeType type) {
  switch (type) {
    case NodeType::Combat:
    case NodeType::CombatPathReveal: return "UI/SharedComponents/AvE/AveNodeInfoOverlay_Normal";
    case NodeType::Boss: return "UI/SharedComponents/AvE/AveNodeInfoOverlay_Boss";
    case NodeType::MiniBoss: return "UI/SharedComponents/AvE/AveNodeInfoOverlay_MiniBoss";
    case NodeType::Tower:
    case NodeType::SupplyCrate: return "";
    default: return nullptr;
  }
}

// Returns the texts for the island's type. A mini-boss, which is a row of camps, has its own texts for each faction.
static const AvENodeInfoOverlay::LocConfig& TextsOf(const AvE::NodeData& node) {
  // Shared by all cards and filled on demand. Adding entries to a std::map does not move the
  // existing ones, so the returned reference, which a card keeps as a pointer, stays valid.
  static std::map<std::string, AvENodeInfoOverlay::LocConfig> locLookup;
  const std::string type = engine::ToUpper(AvE::Extensions::GetCachedString(node.type));
  const std::string typeAndFaction =
      node.type == NodeType::MiniBoss ? type + "_" + engine::ToUpper(AvEUtils::GetFactionForNode(node)) : type;
  // A single lookup finds the entry or adds an empty one; the ids are put together only when it is
  // new.
  const auto [found, isNew] = locLookup.try_emplace(typeAndFaction);
  if (isNew) {
    const std::string prefix = "ID_AVE_OVERLAY_INFO_";
    // Subtitle and info are built from the type alone, so all factions share them, while the other
    // three use the longer key. A type string of "Boss" gives the title id
    // "ID_AVE_OVERLAY_INFO_TITLE_BOSS".
    found->second = {.title = prefix + "TITLE_" + typeAndFaction,
                     .subtitle = prefix + "SUBTITLE_" + type,
                     .info = prefix + "INFO_" + type,
                     .expandedInfoTitle = prefix + "EXPANDED_TITLE_" + typeAndFaction,
                     .expandedInfoBody = prefix + "EXPANDED_BODY_" + typeAndFaction};
  }
  return found->second;
}

// Null means that there is no enemy to describe; the callers then leave out the name or the icon.
static const AvENPCConfig* FirstNPC(const AvE::NodeData& node) {
  return node.npcData.empty() ? nullptr : AvEUtils::GetNPCConfig(node.npcData.front().npcId);
}

ElementPtr AvENodeInfoOverlay::Render() {
  auto root = GetComponentRoot();
  const AvE::NodeData& node = *props->nodeData;
  const char* prefab = PrefabOf(node.type);
  // Null has to be ruled out before the first character is read below. Only null is an error; an
  // empty path is the normal case of an island with just a menu.
  if (!prefab) {
    engine::log::Error("No supported Overlay for nodeType={}", AvE::Extensions::GetCachedString(node.type));
    return root;
  }
  if (!*prefab) return root;
  // Must be set before TitleText and before the info button can be pressed, since both dereference
  // it.
  locConfig = &TextsOf(node);
  // The path is also the element's id, so a different kind of card gets a different id.
  auto layout = root->Add(Prefab(prefab, prefab))->Add(Bind("Layout"));
  layout->Add(Bind("TitleLabel", GOP().SetLabelText(TitleText())));
  layout->Add(BindOptional("SubtitleLabel", GOP().SetLabelText(locConfig->subtitle)));
  layout->Add(BindOptional("InfoLabel", GOP().SetLabelText(locConfig->info)));
  AddPower(*layout);
  AddRewards(*layout);
  layout->Add(BindOptional("InfoButton", GOP().SetOnClick(this, &AvENodeInfoOverlay::OnInfoPressed)));
  AddTopLeft(*layout);
  return root;
}

std::string AvENodeInfoOverlay::TitleText() const {
  // A mini-boss has a title without a name. For the other types the commander's name is filled in,
  // and if no commander is found the bare id is returned, which is also what the other labels are
  // given.
  if (props->nodeData->type == NodeType::MiniBoss) return Localizer::GetString(locConfig->title);
  const AvENPCConfig* npc = FirstNPC(*props->nodeData);
  const auto* commander = npc ? WorldRulesFacade::Instance().GetCommanderConfig(npc->commanderId) : nullptr;
  return commander ? Localizer::Substitute(locConfig->title, "name", commander->FlavorName()) : locConfig->title;
}

// Only members of the map's squad see the enemy's power.
void AvENodeInfoOverlay::AddPower(ViewElement& layout) const {
  const AvE::NodeData& node = *props->nodeData;
  auto label = GOP();
  auto icon = GOP();
  auto health = GOP();
  const auto& instance = aveState->InstanceData;
  // A mini-boss shows the first enemy not yet beaten, the other types their first enemy. A
  // negative index means none, and with an empty list 0 is not less than the size 0, so hasEnemy
  // is false there too.
  const std::int32_t index = node.type == NodeType::MiniBoss ? AvEUtils::GetFirstNonClearedNPCIndex(node) : 0;
  const bool hasEnemy = index >= 0 && std::cmp_less(index, node.npcData.size());
  const auto* npc = hasEnemy ? &node.npcData[index] : nullptr;
  const auto* config = npc ? AvEUtils::GetNPCConfig(npc->npcId) : nullptr;
  const auto* difficulty = instance ? AvEUtils::GetDifficultyConfig(instance->aveConfigId) : nullptr;
  // If this is true, npc, config, difficulty and instance are all set: config requires npc, and
  // difficulty requires instance. The order matters, because instance is dereferenced last.
  const bool isShown = config && difficulty && AvEUtils::IsLocalPlayerParticipating(*instance);
  if (isShown) {
    const std::int32_t enemy = AvEUtils::CalculateArmyPower(node, *config, *difficulty);
    // The color comes from comparing the player's potential army power with the enemy's.
    const engine::Color color = AvENodeOverlay::PowerColor(AvEUtils::CalcPotentionalArmyPower(*instance), enemy);
    label.SetLabelText(Localizer::FormatInteger(enemy)).SetWidgetColor(color);
    icon.SetWidgetColor(color);
    health.SetProgressBar(npc->commanderHealth);
  }
  // These widgets belong to the template, so they are bound even when there is nothing to show, in
  // order to hide them. For the health bar, isShown is tested first because npc may be null.
  layout.Add(Bind("PowerLabel", label.SetIsRendering(isShown)));
  layout.Add(Bind("PowerIcon", icon.SetIsRendering(isShown)));
  layout.Add(Bind("HealthBar", health.SetActive(isShown && AvENodeOverlay::IsWounded(*npc))));
}

void AvENodeInfoOverlay::AddRewards(ViewElement& layout) const {
  // One id is enough for the three views, since a card gets exactly one of them.
  constexpr const char* kId = "AvENodeInfoDuoRewardView";
  const NodeType type = props->nodeData->type;
  // Moved into whichever view is chosen, so it must not be used after the branches.
  AvENodeInfoRewardProperties rewardProperties;
  rewardProperties.nodeData = props->nodeData;
  rewardProperties.nodeConfig = props->nodeConfig;
  auto container = layout.Add(BindOptional("BottomContainer"));
  if (type == NodeType::Boss) {
    container->Add(AvENodeInfoSingleGridView::Element(kId, std::move(rewardProperties)));
  } else if (type == NodeType::MiniBoss) {
    container->Add(AvENodeInfoDuoRewardView::Element(kId, std::move(rewardProperties)));
  } else {
    // Render has already returned for islands without a card, so only the two kinds of camp get
    // here.
    container->Add(AvENodeInfoDuoRewardGridView::Element(kId, std::move(rewardProperties)));
  }
}

static std::string ArchetypeOf(const AvEState& state, const std::string& commanderId) {
  // Elite commanders and archetypes are parallel lists, matched by index for the local player's
  // faction. If the commander is second but only one archetype has arrived, index 1 is not less
  // than size 1 and the result is empty. An unknown commander also gives an empty text.
  const auto* aveConfig = state.InstanceData ? AvEUtils::GetConfig(state.InstanceData->aveConfigId) : nullptr;
  const auto* elites = aveConfig ? aveConfig->eliteConfigs.Find(LocalPlayerUtils::Faction()) : nullptr;
  if (!elites || !state.AvEData) return {};
  const auto found = std::ranges::find(*elites, commanderId, &AvE::EliteConfig::commanderId);
  const auto index = static_cast<std::size_t>(found - elites->begin());
  return found != elites->end() && index < state.AvEData->archetypes.size() ? state.AvEData->archetypes[index] : "";
}

void AvENodeInfoOverlay::AddTopLeft(ViewElement& layout) const {
  const AvE::NodeData& node = *props->nodeData;
  if (node.type == NodeType::Boss) {
    const AvENPCConfig* npc = FirstNPC(node);
    auto container = layout.Add(Bind("CommanderContainer"));
    if (!npc) return;
    // With the commander as its id, the icon of another boss counts as a different element.
    container->Add(Element<AvEBossIconView>(
        npc->commanderId, {.commanderId = npc->commanderId,
                           .scale = AvEUIConfig::Instance().BossNodeInfoOverlayIconScale,
                           .status = node.status,
                           .archetype = ArchetypeOf(*AvEStore::Instance().GetState(), npc->commanderId)}));
  } else if (node.type == NodeType::MiniBoss) {
    // The battle to fight next is one more than those won: with one of three enemies cleared, the
    // numbers are 2 and 3.
    const auto wonCount = std::ranges::count_if(node.npcData, [](const AvE::NPCData& npc) { return npc.cleared > 0; });
    layout.Add(Bind("BattleLabel", GOP().SetLabelText("ID_AVE_STACK_BATTLE")));
    layout.Add(Bind("BattleNumberLabel", GOP().SetLabelText(Localizer::Substitute("ID_BASIC_RATIO")
                                                                .Param("number1", std::to_string(wonCount + 1))
                                                                .Param("number2", std::to_string(node.npcData.size()))
                                                                .Build())));
  }
}

void AvENodeInfoOverlay::OnInfoPressed() {
  GenericModal::Open({.title = locConfig->expandedInfoTitle, .msg = locConfig->expandedInfoBody});
}

// ---- Position

void AvENodeInfoOverlay::ComponentDidMount() {
  // The helper gets a function instead of a position, so it reads the current worldPos whenever it
  // asks. It has to exist before the listener is added, because Tick dereferences it unchecked.
  uiHelper.emplace(*worldCamera, *uiCamera, Hux::Function<engine::Vector3>([this] { return props->worldPos; }),
                   refGameObject);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &AvENodeInfoOverlay::Tick);
}

void AvENodeInfoOverlay::Tick() {
  // There is no layout if Render stopped early, as it does for towers and supply crates.
  if (!mainContent) return;
  uiHelper->SetPosition(*mainContent, props->nodeConfig->OverlayOffset, props->nodeConfig->OverlayInfoOffset);
}
