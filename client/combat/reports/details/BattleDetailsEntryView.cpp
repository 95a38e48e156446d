/*
 * Renders one battle as a card, with the player's army on one side and the opponent on the other,
 * and keeps its countdown current. The entry's type drives most decisions: small predicates
 * classify it, and the methods that fill the card or compute the time switch on it. Render() lays
 * out the card, while OncePerSecond() writes the timer and the changing status after mounting,
 * after an update and on the tick. Taps close the popup before they show something on the map;
 * joining a battle asks for confirmation first.
 */
#include "client/combat/reports/details/BattleDetailsEntryView.h"

#include <algorithm>
#include <stdexcept>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderSmallViews.h"
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/reports/details/BattleDetailsConfig.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/ObjectStore.h"
#include "client/world/data/ParticipantStateManager.h"
#include "client/world/details/CommanderDisplayInfo.h"
#include "client/world/map/objects/ColorLookup.h"
#include "client/world/map/objects/WorldTargetView.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::GroupState;
using WorldShared::MovementUtils;
using WorldShared::ParticipantData;
using WorldShared::ParticipantState;
using WorldShared::RallyUtils;

// ---- State

bool BattleDetailsEntryView::IsRallyEntry(const BattleDetails::BattleDetailsEntry& entry) {
  // These types get the rally header on the card and the rally height in the list.
  return entry.type == EntryType::RallyAttacking || entry.type == EntryType::RallyCombat ||
         entry.type == EntryType::IncomingRallyAttack || entry.type == EntryType::PendingRallyAttack;
}

EntityData* BattleDetailsEntryView::FindRally(EntityData& entity) const {
  if (RallyUtils::HasGroup(entity)) return &entity;  // a base with defenders also counts as a rally
  // Only local entities are looked up on the continent. For another army without a group the
  // result is null, so callers have to check it.
  return Continent().IsLocalEntity(entity) ? RallyUtils::GetRallyEntity(Continent(), entity) : nullptr;
}

// True for RallyCombat even between two fights, when there is no combatId; OncePerSecond() handles
// that case before it asks here.
bool BattleDetailsEntryView::IsCombat() const {
  return Type() == EntryType::PotentionalCombat || Type() == EntryType::Combat || Type() == EntryType::RallyCombat;
}

bool BattleDetailsEntryView::IsTargetNPC() const {
  // Rally types are left out, so a rally never counts as having an NPC target here, whatever its
  // move target is.
  const bool canTargetNPC =
      Type() == EntryType::Attacking || Type() == EntryType::PotentionalCombat || Type() == EntryType::Combat;
  return canTargetNPC && Own().moveTargetType == WorldShared::MoveTargetType::NPC;
}

bool BattleDetailsEntryView::IsDefending() const {
  const auto& continent = Continent().continent();
  // The question is decided by the hex in pos.next: who owns it and what stands on it.
  const auto object = continent.GetObjectAt(Own().pos.next);
  // An attackable object on the hex settles it: the army is the attacker, even on friendly land.
  if (object && object->type == WorldShared::ObjectType::Attackable) return false;
  const Entity owner = continent.GetOwnerAt(Own().pos.next);
  // A hex without an owner counts as defended, and so does one whose owner is no enemy.
  return !owner || !CombatUtils::AreEnemies(*owner, Own());
}

bool BattleDetailsEntryView::CanJoin() const {
  // PotentionalCombat is missing on purpose of this test: IsCombat() accepts it, but there is no
  // battle under way that could be joined.
  const bool isUnderWay = Type() == EntryType::Combat || Type() == EntryType::RallyCombat;
  // The client has the data of all battles that the player can fight. The backend decides the others by itself.
  return isUnderWay && BattleDetails::BattleOf(Own()) && !BattleDetails::IsPlayerAtBattle(Own());
}

bool BattleDetailsEntryView::IsCommanderOut() const {
  // For other types rally stays null and the answer is false. In a rally the commander can be out
  // while the battle of the others goes on.
  EntityData* rally = Type() == EntryType::RallyCombat ? FindRally(Own()) : nullptr;
  const ParticipantData* participant = rally ? RallyUtils::FindParticipant(*rally, Own().eid) : nullptr;
  return participant &&
         (participant->state == ParticipantState::Defeated || participant->state == ParticipantState::Exhausted);
}

// Only Ready and Fighting participants count. Without group data, or with an empty group, the
// answer is false.
static bool HasLivingDefenders(const EntityData& entity) {
  return entity.groupData &&
         std::ranges::any_of(entity.groupData->participants, [](const ParticipantData& participant) {
           return participant.state == ParticipantState::Ready || participant.state == ParticipantState::Fighting;
         });
}

engine::Color BattleDetailsEntryView::GetActionBackgroundColor() const {
  const ColorLookup& colors = ColorLookup::Instance();
  switch (Type()) {
    case EntryType::Attacking:
    case EntryType::Reinforcing:
    case EntryType::RallyAttacking: return colors.HPlayerColour;
    case EntryType::IncomingReinforce: return colors.HAllyColour;
    case EntryType::PotentionalCombat:
    case EntryType::Combat:
    case EntryType::RallyCombat:
      // Red marks a threat to the player's own hex. A fight elsewhere, or one against an NPC,
      // keeps the player's colour.
      return Continent().continent().IsHexOwner(Own()) && !IsTargetNPC() ? StyleGuide::red() : colors.HPlayerColour;
    default: return StyleGuide::red();
  }
}

std::string BattleDetailsEntryView::GetActionText() const {
  // The text key is built from the enumerator's name: Attacking gives
  // ID_UI_BATTLE_DETAILS_ACTION_ATTACKING. Renaming an enumerator therefore changes the key that
  // must exist in the texts.
  return "ID_UI_BATTLE_DETAILS_ACTION_" + engine::ToUpper(engine::EnumName(Type()));
}

std::string_view BattleDetailsEntryView::GetStatusText() const {
  // Battles start with an empty label, because OncePerSecond() writes their status.
  if (IsCombat()) return "";
  return Type() == EntryType::PendingRallyAttack ? "ID_UI_BATTLE_DETAILS_STATUS_LAUNCHES_IN"
                                                 : "ID_UI_BATTLE_DETAILS_STATUS_ARRIVES_IN";
}

std::string BattleDetailsEntryView::GetRallyStatusText(EntityData& entity) const {
  const EntityData* rally = FindRally(entity);
  // Covers both a missing rally and an empty group, so the code below can rely on at least one
  // participant.
  if (!rally || rally->groupData->participants.empty()) return "0";
  const auto participantCount = std::ssize(rally->groupData->participants);
  if (rally->groupData->state != GroupState::Fighting) return std::to_string(participantCount);
  // During the fight the label shows those still in it and the total: 5 participants of whom 2 are
  // done give 3 and 5. Before the fight it is just 5.
  return Localizer::Substitute("ID_BASIC_RATIO")
      .Param("number1", std::to_string(participantCount - RallyUtils::CountDone(*rally)))
      .Param("number2", std::to_string(participantCount))
      .Build();
}

// ---- Rendering

ElementPtr BattleDetailsEntryView::Render() {
  auto root = GetComponentRoot();
  auto card = root->Add(Prefab("BattleDetailsEntry", kEntryPrefab, GOP(), Flags::PooledUI));
  AddHeader(*card);
  card->Add(Bind("StatusLabel", GOP().SetLabelText(GetStatusText())));
  card->Add(Bind("TimerLabel"));
  card->Add(Bind("ActiveBattleIndicator", GOP().SetActive(BattleDetails::IsPlayerAtBattle(Own()))));
  AddJoinButton(*card);
  AddLocalSide(*card);
  AddOtherSide(*card);
  return root;
}

void BattleDetailsEntryView::AddHeader(ViewElement& card) const {
  const bool isRally = IsRallyEntry(props->entry);
  // Only one of the two headers is active. A rally has its own labels inside RallyHeader, so
  // colour and text are set here only for the other types.
  auto background = GOP().SetActive(!isRally);
  auto text = GOP().SetActive(!isRally);
  if (!isRally) {
    background.SetWidgetColor(GetActionBackgroundColor());
    text.SetLabelText(GetActionText());
  }
  card.Add(Bind("ActionBackground", background));
  card.Add(Bind("ActionLabel", text));
  if (isRally) return AddRallyHeader(card);
  card.Add(Bind("RallyHeader", GOP().SetActive(false)));
}

void BattleDetailsEntryView::AddRallyHeader(ViewElement& card) const {
  auto header = card.Add(Bind("RallyHeader", GOP().SetActive(true)));
  header->Add(Bind("ActionLabel", GOP().SetLabelText(GetActionText())));
  header->Add(Bind("ActionBackground", GOP().SetWidgetColor(GetActionBackgroundColor())));
  const auto nameOf = [](std::int64_t aid) { return AllianceStore::Instance().GetAllianceName(aid); };
  header->Add(Bind("LocalAllianceNameLabel", GOP().SetLabelText(nameOf(Own().aid))));
  header->Add(Bind("LocalAllianceStatusLabel", GOP().SetLabelText(GetRallyStatusText(Own()))));
  std::string name, count;
  // Without another entity both strings stay empty and are still bound, which clears the labels.
  if (Other()) {
    name = nameOf(Other()->aid);
    // An opponent whose alliance has no name to show appears under the player's own name.
    if (name.empty()) name = Other()->playerName;
    count = GetRallyStatusText(*Other());
  }
  header->Add(Bind("OtherAllianceNameLabel", GOP().SetLabelText(name)));
  header->Add(Bind("OtherAllianceStatusLabel", GOP().SetLabelText(count)));
}

void BattleDetailsEntryView::AddJoinButton(ViewElement& card) {
  auto container = card.Add(Bind("ButtonContainer"));
  // The container is bound in either case; only the button inside depends on CanJoin().
  if (!CanJoin()) return;
  CTAButtonProperties button;
  button.label1 = "ID_UI_BATTLE_DETAILS_PLAY";
  button.useContainerBounds = true;
  button.onClick = {this, &BattleDetailsEntryView::OnJoinCombatClicked};
  container->Add(CTAButtonView::Element("JoinButton", button));
}

static ElementPtr Model(const char* id, BattleDetails::BattleDetailsEntry::Entity entity) {
  return WorldTargetView::Element(id, std::move(entity), BattleDetailsConfig::Instance().TargetScale,
                                  /*isRendering=*/true);
}

void BattleDetailsEntryView::AddLocalSide(ViewElement& card) {
  EntityData& army = Own();
  card.Add(Bind("LocalPlayerNameLabel", GOP().SetLabelText(WorldViewUtils::GetColoredDisplayName(army))));
  auto hero =
      card.Add(Bind("LocalHeroIconContainer", GOP().SetOnClick(this, &BattleDetailsEntryView::OnLocalIconClicked)));
  hero->Add(HeroIconView::Element("HeroIcon", army.configId, army.level,
                                  ParticipantStateManager::GetEntityHealth(Continent(), army)));
  if (IsCommanderOut()) {
    hero->Add(Prefab("DefeatedIcon", DetailsCommanderWidgetView::kDefeatedPrefabPath, GOP().SizeToParent()));
  }

  // For the player's own marches this side stays without a model and without a click handler,
  // because AddOtherTarget() shows the destination on the other side.
  switch (Type()) {
    case EntryType::Attacking:
    case EntryType::Reinforcing:
    case EntryType::RallyAttacking: card.Add(Bind("LocalTargetContainer")); return;
    default: break;
  }
  // An attacker in a battle gets no target here. AddOtherTarget() tests IsDefending() the other
  // way round, so a battle shows its model on one side only.
  if (IsCombat() && !IsDefending()) return;
  card.Add(Bind("LocalTargetContainer", GOP().SetOnClick(this, &BattleDetailsEntryView::OnLocalTargetClicked)))
      ->Add(Model("TargetView", props->entry.localEntity));
}

void BattleDetailsEntryView::AddOtherSide(ViewElement& card) {
  // The null case comes first because AddRallyOpponent() and AddOtherEntity() both dereference
  // Other().
  if (!Other()) {
    AddNPC(card);
  } else if (Type() == EntryType::RallyCombat) {
    AddRallyOpponent(card);
  } else {
    AddOtherEntity(card);
  }
  AddOtherTarget(card);
  const bool isReinforcement = Type() == EntryType::Reinforcing || Type() == EntryType::IncomingReinforce;
  card.Add(Bind("OtherPicture", GOP().SetSpriteName(isReinforcement ? "pic_ownWide" : "pic_enemyWide")));
}

void BattleDetailsEntryView::AddNPC(ViewElement& card) {
  if (!IsTargetNPC() || Own().moveTargetId.empty()) return AddNoOpponent(card);
  // The store may not have the object yet. The card then shows no opponent, and
  // OnObjectDataReceived() causes another rendering that can find the commander.
  const auto object =
      ObjectStore::Instance().GetObject(Own().moveTargetId, {this, &BattleDetailsEntryView::OnObjectDataReceived});
  const CommanderConfig* commander =
      object ? WorldRulesFacade::Instance().GetCommanderConfig(object->commanderId) : nullptr;
  if (!commander) return AddNoOpponent(card);
  card.Add(Bind("OtherPlayerNameLabel", GOP().SetLabelText(commander->FlavorName())));
  card.Add(Bind("OtherHeroIconContainer", GOP().SetOnClick(this, &BattleDetailsEntryView::OnOtherlIconClicked)))
      ->Add(HeroIconView::Element("HeroIcon", object->commanderId, object->commanderLv, 1));
}

void BattleDetailsEntryView::AddRallyOpponent(ViewElement& card) {
  const EntityData* rally = FindRally(Own());
  // The rally has no opponent until opponentId is filled, so there is nobody to show.
  if (!rally || rally->groupData->opponentId.empty()) return AddNoOpponent(card);
  // The opponent is known but the player has no battle yet, so only the alliance's badge can be
  // shown, not a single commander.
  if (Own().combatId.empty()) return AddOtherBadge(card);
  const CombatManager::Combat battle = BattleDetails::BattleOf(Own());
  const auto* opponent = battle ? battle->GetOpponent(LocalPlayerUtils::uid()) : nullptr;
  // Reached with a null opponent if the battle's data is absent or names no opponent for the local
  // player.
  if (!opponent) return AddNoOpponent(card);
  // A computer player's name is the id of its commander.
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(opponent->Name);
  // If the name is no commander id, the lookup gives null and the name is shown as it is.
  const std::string name = commander ? commander->FlavorName() : opponent->Name;
  AddOtherHero(card, WorldViewUtils::GetDisplayName(name, Other()->allianceTag), opponent->CommanderId,
               opponent->CommanderLevel,
               ClientCommanderUtils::CalculateCommanderHealth(opponent->CommanderId, opponent->CommanderLevel,
                                                              opponent->BuildingHealth));
}

void BattleDetailsEntryView::AddOtherEntity(ViewElement& card) {
  EntityData& other = *Other();
  const bool isSite = WorldShared::EntityUtils::IsSite(other);
  switch (Type()) {
    case EntryType::PendingRallyAttack:
    case EntryType::IncomingRallyAttack:
    case EntryType::RallyAttacking:
      // A rally's opponent is shown by its alliance badge. Only an NPC base appears with its own
      // name and commander.
      if (!CombatUtils::IsNPCBase(other)) return AddOtherBadge(card);
      return AddOtherHero(card, other.playerName, other.configId, other.level, 1);
    case EntryType::Attacking:
      if (isSite) return AddOtherBadge(card);
      break;
    case EntryType::Reinforcing:
      // A site without an alliance has aid 0 and thus no badge, so the side stays empty.
      if (isSite) return other.aid ? AddOtherBadge(card) : AddNoOpponent(card);
      break;
    default: break;
  }
  // Reached by the types without a case above, and by marches to something that is not a site.
  AddOtherHero(card, WorldViewUtils::GetColoredDisplayName(other), other.configId, other.level,
               ParticipantStateManager::GetEntityHealth(Continent(), other));
}

void BattleDetailsEntryView::AddOtherHero(ViewElement& card, const std::string& name, const std::string& commanderId,
                                          std::int32_t level, float health) {
  card.Add(Bind("OtherPlayerNameLabel", GOP().SetLabelText(name)));
  card.Add(Bind("OtherHeroIconContainer", GOP().SetOnClick(this, &BattleDetailsEntryView::OnOtherlIconClicked)))
      ->Add(HeroIconView::Element("HeroIcon", commanderId, level, health));
}

// Reads Other()->aid, so it may be called only when there is another entity. The name label is
// emptied because the badge takes its place.
void BattleDetailsEntryView::AddOtherBadge(ViewElement& card) {
  card.Add(Bind("OtherPlayerNameLabel", GOP().SetLabelText("")));
  card.Add(Bind("OtherHeroIconContainer", GOP().SetOnClick(this, &BattleDetailsEntryView::OnOtherlIconClicked)))
      ->Add(AllianceBadgeView::Element({.aid = Other()->aid}));
}

void BattleDetailsEntryView::AddNoOpponent(ViewElement& card) {
  card.Add(Bind("OtherPlayerNameLabel", GOP().SetLabelText("")));
  // Bound without a click handler, unlike the variants that show a hero or a badge.
  card.Add(Bind("OtherHeroIconContainer"));
}

void BattleDetailsEntryView::AddOtherTarget(ViewElement& card) {
  Entity target;  // for a marching army, the model shows its destination
  switch (Type()) {
    case EntryType::Attacking:
    case EntryType::Reinforcing: target = props->entry.localEntity; break;
    case EntryType::RallyAttacking:
      // FindRally() gives a plain pointer, but the model needs a shared one, so the entity is
      // fetched again by its eid.
      if (const EntityData* rally = FindRally(Own())) target = Continent().continent().TryGetEntity(rally->eid);
      if (!target) return;
      break;
    case EntryType::PotentionalCombat:
    case EntryType::Combat:
    case EntryType::RallyCombat:
      // The defender's own place is already shown by AddLocalSide().
      if (IsDefending()) return;
      target = Continent().continent().GetOwnerAt(Own().pos.next);
      break;
    // Incoming armies and pending rallies have their model on the local side, so this container
    // stays empty.
    default: card.Add(Bind("OtherTargetContainer")); return;
  }
  card.Add(Bind("OtherTargetContainer", GOP().SetOnClick(this, &BattleDetailsEntryView::OnOtherTargetClicked)))
      ->Add(Model("OtherTargetView", target));
}

void BattleDetailsEntryView::OnObjectDataReceived(const std::shared_ptr<WorldShared::ObjectData>& object) {
  // A null result causes no rendering, which would only ask the store for the same object again.
  if (object) MarkDirty();
}

// ---- Status and countdown

void BattleDetailsEntryView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &BattleDetailsEntryView::OncePerSecond);
  // Fills the labels at once instead of leaving them blank until the first tick.
  OncePerSecond();
}

// Shows the text with this key. The text is looked up only when the key changes, not each second.
void BattleDetailsEntryView::ShowStatus(std::string_view text) {
  // An unset shownStatus differs from any text, even an empty one, so the first call after a reset
  // writes the label.
  if (shownStatus == text) return;
  shownStatus = text;
  statusLabel->SetText(text);
}

void BattleDetailsEntryView::ComponentDidUpdate() {
  // Render() has bound the label with GetStatusText(), which may differ from the text shown
  // before. Forgetting the old key makes the next call write the label again.
  shownStatus.reset();
  OncePerSecond();
}

static void Require(bool isPresent, const char* error) {
  if (!isPresent) throw std::logic_error(error);
}

void BattleDetailsEntryView::OncePerSecond() {
  // These checks precede the first use of Own() and of the labels, so a broken entry or prefab
  // ends in a named error.
  Require(props->entry.localEntity != nullptr, "no localEntity");
  Require(statusLabel.Get(), "no statusLabel");
  Require(timerLabel.Get(), "no timerLabel");
  const std::string& battle = Own().combatId;
  // Between two fights a rally has no combatId. This must come before the IsCombat() test, which
  // is also true for RallyCombat and would ask for the status of a battle with no id.
  if (Type() == EntryType::RallyCombat && battle.empty()) return ShowRallyRound();
  if (IsCombat()) {
    ShowStatus(WorldViewUtils::GetCombatStatus(battle));
    return timerLabel->SetText(WorldViewUtils::GetCombatTimerText(battle));
  }
  const auto seconds = GetSecondsLeft();
  // No value means that the rally is unknown, and a dash is shown for it.
  timerLabel->SetText(seconds ? TimeUtils::GameFormatSeconds(*seconds) : "-");
}

std::optional<std::int64_t> BattleDetailsEntryView::GetSecondsLeft() const {
  const auto untilArrival = [&](const EntityData& army) {
    return static_cast<std::int64_t>(MovementUtils::GetSecondsRemaining(Continent(), army));
  };
  switch (Type()) {
    case EntryType::Attacking:
    case EntryType::Reinforcing: return untilArrival(Own());
    case EntryType::RallyAttacking: {
      // The countdown follows the rally's march, not that of the player's own army within it.
      const EntityData* rally = FindRally(Own());
      return rally ? std::optional(untilArrival(*rally)) : std::nullopt;
    }
    case EntryType::PendingRallyAttack:
      Require(Other(), "No otherEntity 2");
      Require(RallyUtils::HasGroup(*Other()), "No otherEntity.groupData");
      // The start time and the clock are in milliseconds. With stateTS at 95,500 and the clock at
      // 30,000, the remaining 65,500 ms are shown as 65 seconds.
      return (Other()->groupData->stateTS - Continent().clock().GetTime()) / 1000;
    // For incoming armies the other side is the one that marches. OncePerSecond() deals with
    // battles before it calls this method.
    default: Require(Other(), "No otherEntity 1"); return untilArrival(*Other());
  }
}

// Shows what happens between two fights of a rally.
void BattleDetailsEntryView::ShowRallyRound() {
  const auto show = [this](std::string_view status, std::string_view time) {
    ShowStatus(status);
    timerLabel->SetText(time);
  };
  // Tested before the countdown: while a base has defenders who can fight, their battle is
  // announced instead of the next round.
  if (Own().type == EntityType::Base && HasLivingDefenders(Own())) {
    return show("", "ID_UI_BATTLE_DETAILS_STATUS_DEFENDERS_BATTLING");
  }
  const EntityData* rally = FindRally(Own());
  std::int64_t next = rally ? rally->groupData->stateTS : 0;
  // If the own rally has no time set, the opponent's group can supply it. When neither has one,
  // next stays at 0 and no countdown is shown.
  if (next <= 0 && Other() && Other()->groupData) next = Other()->groupData->stateTS;
  if (next > 0) {
    // A round that is overdue shows zero: with next at 12,000 and the clock at 12,400, the -400
    // becomes 0.
    const std::int64_t millisLeft = std::max<std::int64_t>(0, next - Continent().clock().GetTime());
    return show("ID_UI_BATTLE_DETAILS_STATUS_NEXT_ROUND", TimeUtils::GameFormatMS(millisLeft));
  }
  // Both labels are emptied if the rally is unknown or already has an opponent.
  const bool isWaiting = rally && rally->groupData->opponentId.empty();
  show("", isWaiting ? "ID_UI_BATTLE_DETAILS_STATUS_WAITING_FOR_MATCHUP" : "");
}

// ---- Taps

static void CloseDetails() { Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup()); }

// Selects by eid, so that the map can follow an army on the move. The overload for a hex centres
// on a fixed place.
static void ShowOnMap(const EntityData& entity) {
  CloseDetails();
  AudioSelect::Play();
  ReactiveViewLayer::Dispatcher::Dispatch(SelectAndFollowEntity{entity.eid});
}

static void ShowOnMap(HexPos hex) {
  CloseDetails();
  AudioSelect::Play();
  ReactiveViewLayer::Dispatcher::Dispatch(SelectAndCenterOnHex{hex});
}

void BattleDetailsEntryView::OnLocalIconClicked() { ShowOnMap(Own()); }

void BattleDetailsEntryView::OnOtherlIconClicked() {
  if (Other()) return ShowOnMap(*Other());
  // An NPC target has no entity of its own, so the map goes to the hex that the army attacks.
  if (IsTargetNPC()) ShowOnMap(Own().pos.next);
}

void BattleDetailsEntryView::OnLocalTargetClicked() {
  const bool isIncoming = Type() == EntryType::IncomingAttack || Type() == EntryType::IncomingReinforce ||
                          Type() == EntryType::IncomingRallyAttack;
  // Goes to the hex only when it is the player's side of the entry: the goal of an incoming army,
  // or a battle on the player's own hex. Other taps do nothing.
  if (isIncoming || (IsCombat() && Continent().continent().IsHexOwner(Own()))) ShowOnMap(Own().pos.next);
}

void BattleDetailsEntryView::OnOtherTargetClicked() {
  if (Type() == EntryType::RallyAttacking) {
    // Uses the rally's next position, because the player's army is only one part of the rally.
    if (const EntityData* rally = FindRally(Own())) ShowOnMap(rally->pos.next);
    return;
  }
  // A battle against an NPC does not count as one on the own hex, even on the player's land, so a
  // tap on this side still leads there.
  const bool isOwnHex = Continent().continent().IsHexOwner(Own()) && !IsTargetNPC();
  const bool isMarch = Type() == EntryType::Attacking || Type() == EntryType::Reinforcing;
  if (isMarch || (IsCombat() && !isOwnHex)) ShowOnMap(Own().pos.next);
}

static void JoinBattle(const std::string& id) {
  CloseDetails();
  // Looked up only after the confirmation, which can take a while; if there is no manager by then,
  // the popup closes and nothing is joined.
  auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  if (battles) battles->JoinCombat(id, /*observer=*/false, WorldViewUtils::GetLookAtPositionHash());
}

void BattleDetailsEntryView::OnJoinCombatClicked() {
  // Checked again because the battle can have changed since the button was rendered. The id is
  // copied into the callback, which thus does not need this view to exist when the player
  // confirms.
  if (CanJoin()) CombatUIWindow::ConfirmLeaving([id = Own().combatId] { JoinBattle(id); });
}
