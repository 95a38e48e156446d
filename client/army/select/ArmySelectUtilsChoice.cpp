/*
 * Turns the current selection into what screens need: the deck to fight with, its icons with
 * buffed levels, the target's health and the type of a reinforcement. The target decides where the
 * deck comes from, and the same target then sets the base levels and buffs of the icons.
 */
#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/UnitIconView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"

using ArmySelect::TargetType;
using WorldShared::EntityType;

std::optional<ArmySelectUtils::Deck> ArmySelectUtils::GetSelectedDeck(const ArmySelect::ArmySelectState& state) {
  const auto* participant =
      state.targetInfo && state.targetInfo->type == TargetType::AvE ? AvEUtils::GetActiveParticipant() : nullptr;
  // An active participant settles the matter: neither the campaign nor the player's own decks are
  // looked at after this.
  if (participant) return AvEUtils::GetDeck(*participant, state.selectedCommanderId);
  if (state.targetInfo && state.targetInfo->type == TargetType::Campaign && state.targetInfo->obj) {
    Deck campaignDeck = CampaignManager::GetPlayerDeck(state.targetInfo->obj->configId);
    // An empty campaign deck falls through to the player's own selection.
    if (!campaignDeck.empty()) return campaignDeck;
  }
  if (state.selectedCommanderId.empty() || state.selectedDeckId.empty()) return {};
  if (state.selectedDeckId == AvEUtils::kAvEDeckId) return {};  // left over from the islands
  const Deck* deck = LocalPlayerUtils::GetDeck(state.selectedCommanderId, state.selectedDeckId);
  return deck ? std::optional(*deck) : std::nullopt;
}

std::vector<UnitIconProperties> ArmySelectUtils::GetUnitGridProps(const ArmySelect::ArmySelectState& state,
                                                                  const Deck& deck) {
  const auto commander = CommanderUtils::GetCommanderData(state.selectedCommanderId);
  // Without a commander, only the player's global buffs apply. The target must not be null here,
  // although GetSelectedDeck accepts that.
  const LevelBuffs buffs = GetAllRelevantBuffs(commander.get(), *state.targetInfo);
  std::vector<UnitIconProperties> units(ArmyUtils::kMaxArmySize);
  // A deck longer than a full army is cut off, and a shorter one leaves default icons at the end.
  for (std::size_t i = 0; i < std::min(deck.size(), units.size()); ++i) {
    // Skipping keeps the index, so an empty slot stays visible as a gap in its place.
    if (deck[i].empty()) continue;
    const std::int32_t bonus = GetUnitLevelBuffAmount(buffs, deck[i]).amount;
    units[i].unitId = deck[i];
    units[i].level = GetUnitBaseLevel(*state.targetInfo, deck[i]) + bonus;
    // A base level of 10 with a bonus of 2 shows 12 and is marked; a bonus of 0 shows 10 unmarked.
    units[i].isBuffed = bonus > 0;
    units[i].showLevel = true;
  }
  return units;
}

std::optional<float> ArmySelectUtils::GetTargetHealth(const WorldShared::ContinentContext& context,
                                                      WorldShared::EntityData* target) {
  // No value means that health does not apply to this target, which callers must keep apart from a
  // health of 0.
  if (!target || (target->type != EntityType::Base && target->type != EntityType::Army)) return {};
  return WorldShared::EntityUtils::GetHealth(context, *target);
}

TargetType ArmySelectUtils::GetTargetTypeForReinforce(const WorldShared::EntityData& target) {
  switch (target.type) {
    case EntityType::Base: return TargetType::ReinforceBase;
    case EntityType::ControlPoint: return TargetType::ReinforceControlPoint;
    case EntityType::SacredSite: return TargetType::ReinforceSacredSite;
    default: return TargetType::Invalid;
  }
}
