/*
 * Shows commanders as cards in a scrolling grid and keeps one of them selected. The owner passes
 * in the commanders; once the widget has started, each new list or changed status refreshes the
 * cards, sorts the grid and restores the selection. Every selection, tapped or automatic, ends in
 * one listener call, so the owner can update itself in a single place. Cards are reused by
 * position: card i shows commander i of the list, while the grid may display them in another
 * order. Data that arrives before the start is only stored and is shown when the widget starts.
 */
#include "client/army/recovery/CommanderListWidget.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CommanderListCard, engine::Component);
REGISTER_CLASS(CommanderListWidget, engine::Component);

// ---- A card

void CommanderListCard::OnCreate() {
  constexpr float kBadgeScale = 0.6f;
  // The component type is deduced from the field that is passed in, so a field and its lookup
  // cannot disagree.
  const auto find = [this]<class T>(engine::Ref<T>& part, std::string_view name) {
    part = Hux::Util::FindComponent<T>(&Owner(), name);
  };
  find(icon, "Icon Commander");
  find(classIcon, "ClassIcon");
  find(commanderClass, "CommanderClass");
  find(rarityBorder, "RarityBorder");
  find(statusLabel, "Status");
  find(levelBadgeAnchor, "LevelBadgeAnchor");
  find(healthBar, "HealthBar");
  find(knockedOutIcon, "KnockedOutIcon");
  // The badge is a child of the anchor, so ShowParts hides the level together with the anchor.
  engine::SceneObject* badge =
      UIHelper::InstantiateUIChild("UI/SharedComponents/UI01/LevelIndicator", &levelBadgeAnchor->Owner());
  badge->SetLocalScale(engine::Vector3(kBadgeScale));
  levelLabel = badge->Find("Label")->Get<toolkit::Label>();
  toolkit::Listener::Get(Owner()).onClick += {this, &CommanderListCard::OnClick};
}

// Without a listener the card is only for display, and a tap makes no sound.
void CommanderListCard::OnClick(engine::SceneObject*) {
  if (!onClicked) return;
  AudioClick::Play();
  onClicked();
}

// Stores the recovery time as well, which the list uses for sorting. The other overload leaves
// that value as it was.
void CommanderListCard::Set(CommanderData& commander, CmdrDisplayStatus status, bool isEnabled, bool showHealth) {
  commanderId = commander.commanderId;
  m_initialRecoveryTime = ClientCommanderUtils::CalcCommanderRecoveryTime(commander);
  UpdateState(commanderId, commander.level, ClientCommanderUtils::GetHealth(commander), status, isEnabled, showHealth);
}

// For callers that have no commander record. Status None gives an empty status text and puts the
// card in the first sort group.
void CommanderListCard::Set(std::string_view id, std::int32_t level, float health, bool showHealth) {
  commanderId = id;
  UpdateState(id, level, health, CmdrDisplayStatus::None, /*isEnabled=*/true, showHealth);
}

void CommanderListCard::UpdateState(std::string_view id, std::int32_t level, float health, CmdrDisplayStatus status,
                                    bool isEnabled, bool showHealth) {
  // This must come before UpdateStatus: it activates the status label, which UpdateStatus then
  // hides again if there is no text.
  ShowParts(true);
  UpdateStatus(id, status);
  ShowCommander(id, isEnabled);
  healthBar->Owner().SetActive(showHealth);
  // Knocked out means no health left, and it is shown only where health is shown at all.
  knockedOutIcon->Owner().SetActive(showHealth && health <= 0);
  if (showHealth) {
    healthBar->SetValue(health);
    healthBar->foreground->SetColor(ClientCommanderUtils::HealthColor(health));
  }
  levelLabel->SetText(std::to_string(level));
}

void CommanderListCard::ShowCommander(std::string_view id, bool isEnabled) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderConfig* config = rules.GetCommanderConfig(id);
  // An id without a config is logged and gets blank pictures; UpdateState still fills in the
  // level, health and status.
  if (!config) {
    WylCommon::WylLogger::GetLogger<CommanderListCard>().Error("Invalid commanderId={0} or config does not exist.", id);
    icon->SetBaseTexturePath("");
    return classIcon->SetSpriteName("");
  }
  icon->SetBaseTexturePath(PlayerFaction::IconTexturePathForFaction(config->faction, config->fullSpriteName));
  icon->SetShader(isEnabled ? DefaultShader : DisabledShader);
  rarityBorder->SetSpriteName(StyleGuide::GetRarityBorderSpriteByInt(config->rarity));
  if (const CommanderClassConfig* classConfig = rules.GetCommanderClassConfig(config->classId)) {
    classIcon->SetSpriteName(classConfig->icon);
    // The name now depends on the class. Later calls use the reference taken in OnCreate, so they
    // don't need to find the object by its old name.
    classIcon->Owner().SetName("ClassIcon" + config->classId);
  } else {
    WylCommon::WylLogger::GetLogger<CommanderListCard>().Error("Invalid classId={0} or config does not exist.",
                                                               config->classId);
    classIcon->SetSpriteName("");
  }
}

// The health bar and the knocked-out icon are left out because they depend on showHealth, not just
// on whether the card has a commander.
void CommanderListCard::ShowParts(bool areShown) const {
  const std::array<toolkit::Widget*, 6> parts = {
      commanderClass.Get(), icon.Get(), classIcon.Get(), statusLabel.Get(), levelBadgeAnchor.Get(), rarityBorder.Get()};
  for (toolkit::Widget* part : parts) part->Owner().SetActive(areShown);
}

// Only hides the parts. The id and the sort values stay as they were until the next Set.
void CommanderListCard::SetEmpty() {
  ShowParts(false);
  healthBar->Owner().SetActive(false);
  knockedOutIcon->Owner().SetActive(false);
}

namespace {

struct StatusDisplay {
  const char* text;
  // A lower number places the card nearer the front of the list.
  std::int32_t order;
};

// Statuses without a case, such as Idle and None, get no text and order 1, so commanders who are
// free come first. Moving and RallyWaiting share 7 and are then ordered by recovery time.
StatusDisplay StatusDisplayOf(CmdrDisplayStatus status) {
  using enum CmdrDisplayStatus;
  switch (status) {
    case Moving: return {"ID_RECOVERY_UI_TRAVELING", 7};
    case RallyWaiting: return {"ID_RECOVERY_UI_RALLYING", 7};
    case PotentionalCombat:
    case Combat: return {"ID_RECOVERY_UI_COMBAT", 3};
    case Harvesting: return {"ID_RECOVERY_UI_HARVESTING", 6};
    case DefendingBase:
    case DefendingControlPoint:
    case DefendingSacredSite: return {"ID_RECOVERY_UI_REINFORCING", 5};
    case Encamping: return {"ID_RECOVERY_UI_ENCAMPED", 8};
    case DefendingGate: return {"ID_RECOVERY_UI_DEFENDING", 4};
    case Returning: return {"ID_RECOVERY_UI_RETURNING", 2};
    default: return {"", 1};
  }
}

}  // namespace

void CommanderListCard::UpdateStatus(std::string_view id, CmdrDisplayStatus status) {
  commanderId = id;
  m_displayStatus = status;
  const auto [text, order] = StatusDisplayOf(status);
  m_sortByStatusVal = order;
  statusLabel->SetText(text);
  statusLabel->Owner().SetActive(*text != '\0');
}

// ---- The list

static CmdrDisplayStatus StatusOf(const CommanderData& commander) {
  // With no continent there are no armies to look up, so the commander counts as idle.
  const auto continent = WorldManager::PrimaryContinentContext();
  return continent ? ClientCommanderUtils::GetDisplayStatus(*continent, commander.commanderId)
                   : CmdrDisplayStatus::Idle;
}

void CommanderListWidget::Init(std::string_view commanderId, bool showHealth) {
  selected = commanderId;
  shouldShowHealth = showHealth;
}

void CommanderListWidget::OnStart() {
  Grid->onCustomSort = [](const engine::SceneObject& a, const engine::SceneObject& b) {
    // Tuples compare from left to right: an idle commander with 600 seconds to recover, (1, 600,
    // 4), comes before a returning one with 60, (2, 60, 0). SortIndex settles ties, so equal cards
    // keep the order of the owner's list.
    const auto order = [](const engine::SceneObject& object) {
      const auto* card = object.Get<CommanderListCard>();
      return std::tuple(card->GetSortByStatusVal(), card->GetInitialRecoveryTime(), card->SortIndex);
    };
    return order(a) < order(b);
  };
  started = true;
  const toolkit::Panel* outerPanel = Owner().GetInParents<toolkit::Panel>();
  // The scroll view has a panel of its own, which must lie above the panel around it. With an
  // outer depth of 5, an inner depth of 3 becomes 6, while 7 is left alone.
  if (toolkit::Panel* panel = ScrollView->GetPanel(); outerPanel && panel && panel->depth <= outerPanel->depth) {
    panel->depth = outerPanel->depth + 1;
  }
  EntityStore::Instance().onLocalEntitiesChanged += {this, &CommanderListWidget::OnMapChanged};
  // Shows a list that was set before the start, when Set could only store it.
  if (!commanders.empty()) RefreshCards();
}

void CommanderListWidget::OnDestroy() {
  // The subscription is made in OnStart, so a widget that never started has none to remove.
  if (started) EntityStore::Instance().onLocalEntitiesChanged -= {this, &CommanderListWidget::OnMapChanged};
}

// An empty isEnabled means that all commanders are enabled.
void CommanderListWidget::Set(Commanders newCommanders, const IsEnabledFor& isEnabled) {
  commanders = std::move(newCommanders);
  isCommanderEnabled = isEnabled;
  if (started) RefreshCards();
}

// Called for every change of the player's armies. Refreshes the cards only if the status of a commander has changed.
void CommanderListWidget::OnMapChanged() {
  for (std::size_t i = 0; i < commanders.size(); ++i) {
    // Indexing both lists is valid because, once started, Set refreshes the cards at once. A
    // refresh also selects again, and so tells the listener about the new status.
    if (cards[i]->DisplayStatus() != StatusOf(*commanders[i])) return RefreshCards();
  }
}

// Reuses the cards there are, adds missing ones and destroys the surplus: with 5 cards and 3
// commanders, cards 4 and 3 go. The grid is repositioned before the selection is restored, since
// that step reads the grid's order and may scroll by it.
void CommanderListWidget::RefreshCards() {
  for (std::size_t i = 0; i < commanders.size(); ++i) {
    const Commander& commander = commanders[i];
    CardAt(i).Set(*commander, StatusOf(*commander), !isCommanderEnabled || isCommanderEnabled(commander),
                  shouldShowHealth);
  }
  while (cards.size() > commanders.size()) {
    Hux::Util::Destroy(&cards.back()->Owner());
    cards.pop_back();
  }
  Grid->Reposition();
  ScrollView->InvalidateBounds();
  RestoreSelection();
}

// The index may be at most the number of cards. RefreshCards asks in rising order, so a new card
// always lands at its own index.
CommanderListCard& CommanderListWidget::CardAt(std::size_t index) {
  if (index < cards.size()) return *cards[index];
  auto* card = UIHelper::AddChild(&Grid->Owner(), CardPrefab.Get())->Get<CommanderListCard>();
  card->Owner().SetName("CommanderListCard" + std::to_string(index));
  card->SortIndex = static_cast<std::int32_t>(index);
  // Captures the position, not the commander, because the card may show someone else after the
  // next refresh.
  card->onClicked = [this, index] { OnCardClicked(index); };
  return *cards.emplace_back(card);
}

CommanderListCard* CommanderListWidget::FindCard(std::string_view commanderId) const {
  return engine::Find(cards, commanderId, [](const auto& card) -> std::string_view { return card->commanderId; });
}

// Keeps the selected commander if still listed, otherwise picks the first card as displayed. An
// empty list selects nobody and calls no listener.
void CommanderListWidget::RestoreSelection() {
  if (commanders.empty()) return;
  const auto selectedCommander = engine::Find(
      commanders, selected, [](const Commander& it) -> auto& { return it->commanderId; });
  if (selectedCommander) {
    // Scrolls only for the first selection, so that later refreshes don't move the list under the
    // player's finger. The card exists, as the cards were just filled from the same list.
    if (std::exchange(isFirstSelection, false)) ScrollToCard(*FindCard(selected));
    return Select(selectedCommander);
  }
  const auto inOrder = Grid->GetChildList();
  const auto* firstCard = inOrder.empty() ? nullptr : inOrder.front()->Get<CommanderListCard>();
  // SortIndex leads from the displayed position back to the position in the commander list.
  Select(commanders[firstCard ? static_cast<std::size_t>(firstCard->SortIndex) : 0]);
}

// The drag amount is the share of the hidden height to scroll past. With 10 cards, 4 per line,
// cells 100 high and a region 150 high, there are 3 rows and an overhang of 150; card 5 is in row
// 1, which gives 100 / 150, about 0.67. Lower rows are capped at 1.
void CommanderListWidget::ScrollToCard(const CommanderListCard& card) {
  const auto inOrder = Grid->GetChildList();
  const auto index = std::ranges::find(inOrder, &card.Owner()) - inOrder.begin();
  // A limit below 1 counts as one card per line, which also avoids a division by zero.
  const auto perLine = std::max(Grid->maxPerLine, 1);
  const auto rows = (static_cast<int>(inOrder.size()) + perLine - 1) / perLine;
  const engine::Vector4 region = ScrollView->Region();
  const float overhang = Grid->cellHeight * static_cast<float>(rows) - (region.w - region.y);
  const float offset = Grid->cellHeight * static_cast<float>(index / perLine);
  ScrollView->SetDragAmount(0, overhang > 0 ? std::min(offset / overhang, 1.f) : 0);
}

void CommanderListWidget::OnCardClicked(std::size_t index) {
  if (index < commanders.size()) Select(commanders[index]);
}

void CommanderListWidget::Select(const Commander& commander) {
  // Stored before the listener is called, so if the listener sets a new list, the refresh already
  // restores this commander.
  selected = commander->commanderId;
  isFirstSelection = false;
  const Commander chosen = commander;  // a copy: the listener may replace the list that `commander` is in
  if (onClicked) onClicked(chosen);
}
