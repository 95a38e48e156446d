/*
 * Lists the battles fought at a node and lets the player share or watch each one. Open stores the
 * node in the properties, and Render walks the logs of its NPCs backwards and adds an entry view
 * per battle. An entry holds the shared node and two indexes, not a copy of the battle, and reads
 * its log entry through them when it renders or a button is pressed. Texts and colors come from
 * tables indexed by outcome, behind lookups that replace unknown values.
 */
#include "client/modes-extra/ave/screens/AvENodeLogModalView.h"

#include <cmath>
#include <iterator>

#include "client/combat/session/CombatReplay.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/world/data/CombatShareData.h"
#include "engine/core/Find.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

// indexed by CombatOutcome
static constexpr const char* sOutcomeStrings[] = {"ID_VICTORY", "ID_DEFEAT", "ID_TIE"};
// Has the same order as sOutcomeStrings. OutcomeIndex checks only the length of that table, so a
// new outcome needs a row in both and a column in sDefaultDescriptions.
static const engine::Color sOutcomeColors[] = {{0.4f, 0.73333335f, 0.41568628f, 1},
                                               {0.62352943f, 0.18431373f, 0.26666668f, 1},
                                               {0.8392157f, 0.654902f, 0.21960784f, 1}};

// Default messages for sharing a battle, by AvE::NodeType and outcome. Types without a row use the one for camps.
static constexpr const char* sDefaultDescriptions[][3] = {
    {},
    {"ID_AVE_SHARE_COMBAT_DEFAULT_DESC_COMBAT_WON", "ID_AVE_SHARE_COMBAT_DEFAULT_DESC_COMBAT_LOST",
     "ID_AVE_SHARE_COMBAT_DEFAULT_DESC_COMBAT_TIE"},
    {},
    {"ID_AVE_SHARE_COMBAT_DEFAULT_DESC_BOSS_WON", "ID_AVE_SHARE_COMBAT_DEFAULT_DESC_BOSS_LOST",
     "ID_AVE_SHARE_COMBAT_DEFAULT_DESC_BOSS_TIE"},
    {"ID_AVE_SHARE_COMBAT_DEFAULT_DESC_MINIBOSS_WON", "ID_AVE_SHARE_COMBAT_DEFAULT_DESC_MINIBOSS_LOST",
     "ID_AVE_SHARE_COMBAT_DEFAULT_DESC_MINIBOSS_TIE"}};

static std::size_t OutcomeIndex(CombatOutcome outcome) {  // unknown outcomes count as victories
  // The cast to an unsigned type turns a negative value into a huge one, so the single comparison
  // below catches values on both sides of the range.
  const auto index = static_cast<std::size_t>(outcome);
  return index < std::size(sOutcomeStrings) ? index : 0;
}

static const char* DefaultDescription(AvE::NodeType type, CombatOutcome outcome) {
  const auto row = static_cast<std::size_t>(type);
  // An empty row holds null pointers, so its first text tells whether the row is filled. A type
  // with value 2 has an empty row and one with value 5 is past the end, and both use the Combat
  // row, which must therefore stay filled. The size test has to come first, as it guards the read.
  const bool hasRow = row < std::size(sDefaultDescriptions) && sDefaultDescriptions[row][0];
  return sDefaultDescriptions[hasRow ? row : static_cast<std::size_t>(AvE::NodeType::Combat)][OutcomeIndex(outcome)];
}

// The node must not be null, since Render dereferences it without a check. Sharing ownership keeps
// it alive while the modal is open.
void AvENodeLogModalView::Open(std::shared_ptr<const AvE::NodeData> node) {
  Properties props;
  props.node = std::move(node);
  ReactModalLite::Open<AvENodeLogModalView>(std::move(props), /*showBG=*/true);
}

ElementPtr AvENodeLogModalView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const AvE::NodeData& node = *props->node;
  // A node type without a label gets an empty subtitle.
  const std::string* label = engine::FindByKey(AvEUtils::nodeLabelLookup, AvE::Extensions::GetCachedString(node.type));
  auto root = GetComponentRoot();
  auto modal = root->Add(Prefab("AvENodeLogModal", "UI/SharedComponents/AvE/AvENodeLogModal"));
  modal->Add(Bind("SubtitleLabel", GOP().SetLabelText(label ? *label : "")));
  auto rows = SimpleScrollViewComponent::AddVerticalScrollingGrid(
      modal->Add(Bind("ScrollContainer")), config.NodeLogScrollerWidth, config.NodeLogScrollerHeight,
      config.NodeLogEntryHeight, "NodeLog", toolkit::Pivot::Top);
  const auto count = static_cast<std::int32_t>(node.npcData.size());
  // Goes backwards through NPCs and their logs, so the last entry of the last NPC is on top. If
  // the first NPC has 2 battles and the second has 1, the order is second/1, first/2, first/1. The
  // counters are signed because the loops end at -1, which an unsigned counter can't reach.
  for (std::int32_t npc = count - 1; npc >= 0; --npc) {
    const auto& log = node.npcData[npc].log;
    for (auto entry = static_cast<std::int32_t>(log.size()) - 1; entry >= 0; --entry) {
      AvENodeLogEntryProperties entryProperties;
      entryProperties.npcIndex = npc;
      entryProperties.npcCount = count;
      entryProperties.entryIndex = entry;
      entryProperties.nodeData = props->node;
      const std::string& combatId = log[entry].combatId;
      // The combat id is the key. Without one, the two indexes make a key that is unique in this
      // list, such as "0 2".
      rows->Add(Element<AvENodeLogEntryView>(combatId.empty() ? fmt::format("{} {}", npc, entry) : combatId,
                                             std::move(entryProperties)));
    }
  }
  return root;
}

// ---- Entries

std::string AvENodeLogEntryView::GetBattleNameText() const {
  // Indexes count from 0, but the player sees numbers from 1.
  const std::string number = std::to_string(props->entryIndex + 1);
  if (props->npcCount < 2) return Localizer::Substitute("ID_AVE_NODE_LOG_BATTLE_NAME", "number", number);
  // With several NPCs the name also tells which one was fought: npcIndex 1, npcCount 3 and
  // entryIndex 0 give fight 2 of 3, battle 1.
  return Localizer::Substitute("ID_AVE_NODE_LOG_BATTLE_NAME_MULTI",
                               {{"fightNumber", std::to_string(props->npcIndex + 1)},
                                {"maxFights", std::to_string(props->npcCount)},
                                {"number", number}});
}

ElementPtr AvENodeLogEntryView::Render() {
  const AvE::NPCLogEntry& entry = props->LogEntry();
  const std::size_t outcomeIndex = OutcomeIndex(entry.outcome);
  constexpr float kTolerance = 0.001f;  // 1 - 0.8f is slightly less than 0.2
  // Health is a fraction, and the loss is rounded down to whole percent. From 1 to 0.8 the product
  // is about 19.999998, which would show as 19% without the tolerance and shows as 20% with it. A
  // loss of 0.005 shows as 0%.
  const float damage = std::floor((entry.initialHealth - entry.finalHealth) * 100 + kTolerance);
  const auto button = [](const char* text, Hux::Action<> onClick) -> CTAButtonProperties {
    return {.label1 = text, .color = CTAButton::StyleColor::Secondary, .onClick = std::move(onClick)};
  };
  auto root = GetComponentRoot();
  auto row = root->Add(
      Prefab("AvENodeLogEntryWidget", "UI/SharedComponents/AvE/AvENodeLogEntryWidget", GOP(), Flags::PooledUI));
  row->Add(Bind("OutcomeBG", GOP().SetWidgetColor(sOutcomeColors[outcomeIndex])));
  row->Add(Bind("OutcomeLabel", GOP().SetLabelText(sOutcomeStrings[outcomeIndex])));
  row->Add(Bind("TimestampLabel", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry.ts))));
  row->Add(Bind("BattleNameLabel", GOP().SetLabelText(GetBattleNameText())));
  row->Add(Bind("Power/PowerLabel", GOP().SetLabelText(Localizer::FormatInteger(entry.ap))));
  row->Add(Bind("PlayerNameLabel", GOP().SetLabelText(UserProfileStore::Instance().GetUserName(entry.uid))));
  row->Add(Bind("DamageDoneLabel", GOP().SetLabelText(fmt::format("{:.0f}%", damage))));
  row->Add(Bind("ShareButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "ShareButton", button("ID_SHARE", {this, &AvENodeLogEntryView::OnShareButtonClicked})));
  row->Add(Bind("WatchButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "WatchButton", button("ID_WATCH", {this, &AvENodeLogEntryView::OnWatchButtonClicked})));
  return root;
}

void AvENodeLogEntryView::OnShareButtonClicked() {
  // The switch is tested at the click and not in Render, so the button stays visible when sharing
  // is off and explains itself when pressed.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::SHARE_COMBAT_REPLAYS))
    return FeatureKillManager::DisabledUI();
  AudioClick::Play();
  const AvE::NPCLogEntry& entry = props->LogEntry();
  // The difficulty and the enemy commander are both found through the NPC's config. If that is
  // missing, the battle is still shared, with the enemy fields left at their defaults and an empty
  // enemy name.
  const AvENPCConfig* npc = AvEUtils::GetNPCConfig(props->Enemy().npcId);
  const AvE::AvEDifficultyConfig* difficulty = npc ? AvEUtils::GetDifficultyConfig(npc->aveId) : nullptr;
  const CommanderConfig* enemy = npc ? WorldRulesFacade::Instance().GetCommanderConfig(npc->commanderId) : nullptr;
  CombatShareData battle;
  battle.battleId = entry.combatId;
  // The "my" fields describe the player who fought the battle, who need not be the one sharing it.
  // The message below names the same player.
  battle.myUID = entry.uid;
  battle.myCommanderId = entry.commanderId;
  battle.myCommanderLevel = entry.commanderLevel;
  battle.myArmyPower = entry.ap;
  if (npc) {
    battle.theirCommanderId = npc->commanderId;
    battle.theirCommanderLevel = npc->commanderLv;
  }
  // The difficulty is set only when the NPC is, so this one test covers both dereferences.
  if (difficulty) battle.enemyArmyPower = AvEUtils::CalculateArmyPower(*props->nodeData, *npc, *difficulty);
  AllianceUtils::ShareCombat(Localizer::Substitute(DefaultDescription(props->nodeData->type, entry.outcome),
                                                   {{"playerName", UserProfileStore::Instance().GetUserName(entry.uid)},
                                                    {"enemyName", enemy ? enemy->FlavorName() : std::string()}}),
                             battle);
}

void AvENodeLogEntryView::OnWatchButtonClicked() { WatchReplay(props->LogEntry().combatId, this); }
