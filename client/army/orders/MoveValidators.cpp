/*
 * Checks an army's order against the map and the army's own state. Validators with ValidateDest
 * judge only the destination hex and store nothing; those with Validate look at the army and may
 * answer Wait, so the caller has to ask again. LeaveConfirmation keeps state between those calls:
 * the first one opens a question, the button callback stores the answer, and a later call for the
 * same army uses it up. Its two subclasses only decide whether there is something to ask about.
 */
#include "client/army/orders/MoveValidators.h"

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/world/AllianceHomeUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/ui/kit/GenericModal.h"

using WorldShared::EntityEnteredHexOutcome;
using Result = EntityMoveValidatorResult;

static constexpr const char* kProtectedLand = "ID_UI_HARVEST_FAIL_ELDERSPIRE_PROTECTED";
// Counts the site itself too: a site with one army gives 2 and needs a confirmation, a site with
// two armies gives 3 and does not.
static constexpr std::int32_t kSafeGarrison = 3;

Result DestBiomeValidator::ValidateDest(const Context& context, EntityData&, HexPos dest) {
  const bool canStandThere = WorldShared::ContinentUtils::IsValidPos(context, dest) &&
                             WorldShared::WorldUtils::IsPlayableBiomeAt(context, dest) &&
                             WorldShared::WorldUtils::IsValidTierAt(context, dest);
  return canStandThere ? Result::Allow : Result::Disallow;
}

Result HarvestDestValidator::ValidateDest(const Context& context, EntityData& entity, HexPos dest) {
  using WorldShared::HarvestUtils;
  const auto object = context.continent().GetObjectAt(dest);
  if (!object || object->type != WorldShared::ObjectType::Harvestable ||
      HarvestUtils::QualifiedForHarvest(context, entity, *object)) {
    return Result::Allow;
  }
  // Both kinds of refusal return Disallow, but only the one for alliance protection shows a text
  // here.
  if (!HarvestUtils::PassAllianceProtection(context, entity, *object)) FloatingTextManager::SpawnTextUI(kProtectedLand);
  return Result::Disallow;
}

Result EnterHexValidator::ValidateDest(const Context& context, EntityData& entity, HexPos dest) {
  using WorldShared::HexRules;
  const auto outcome = HexRules::GetEnteredHexOutcome(context, entity, dest, HexRules::HexOutcomeLocation::MoveStart);
  if (outcome != EntityEnteredHexOutcome::MoveToHome && outcome != EntityEnteredHexOutcome::MoveToOpenHex) {
    return Result::Allow;
  }
  const std::int64_t controllingAlliance = WorldShared::AllianceHomeUtils::GetControllingAlliance(context, dest);
  // If the controlling alliance is 0 or the army's own, the order is refused without a text.
  if (controllingAlliance != 0 && controllingAlliance != entity.aid) FloatingTextManager::SpawnTextUI(kProtectedLand);
  return Result::Disallow;
}

Result AnimationStateValidator::Validate(const Context& context, EntityData& entity) {
  using WorldShared::MovementUtils;
  return MovementUtils::IsMoving(entity) && !MovementUtils::IsVisuallyMoving(context, entity) ? Result::Wait
                                                                                              : Result::Allow;
}

Result LeaveConfirmation::Validate(const Context& context, EntityData& entity) {
  const bool isRelevantEntity = relevantEntityId == entity.eid;
  if (!NeedsConfirmation(context, entity)) {
    // The reason for asking can vanish while the question is open. Without this reset, other
    // armies would go on waiting for an answer about this one.
    if (isRelevantEntity) ResetState();
    return Result::Allow;
  }
  if (state == ValidationState::None) {
    PromptBeforeLeavingWhilePreparing(entity.eid);
    return Result::Wait;
  }
  if (!isRelevantEntity || state == ValidationState::PromptingUser) return Result::Wait;
  const bool mayLeave = state == ValidationState::Allow;
  // Each answer serves for one order. The reset has to come after `state` is read, because it sets
  // it back to None.
  ResetState();
  return mayLeave ? Result::Allow : Result::Disallow;
}

void LeaveConfirmation::PromptBeforeLeavingWhilePreparing(const std::string& eid) {
  state = ValidationState::PromptingUser;
  relevantEntityId = eid;
  GenericModal::Open({.msg = Hux::Localizer::GetString(question_),
                      .leftButtonText = "ID_YES",
                      .rightButtonText = "ID_NO",
                      .closingIsNo = true},
                     [this, asked = ++questionNumber_](bool isYes) {
                       // Each prompt and each reset raises the number, so a late answer no longer
                       // matches: question 1, dropped before its answer, compares 1 with 2 and
                       // changes nothing.
                       if (asked == questionNumber_)
                         state = isYes ? ValidationState::Allow : ValidationState::CancelMove;
                     });
}

void LeaveConfirmation::ResetState() {
  state = ValidationState::None;
  relevantEntityId.clear();
  ++questionNumber_;
}

bool HarvestStateValidator::NeedsConfirmation(const Context& context, EntityData& entity) const {
  return WorldShared::HarvestUtils::IsHarvesting(context, entity);
}

bool ControlPointValidator::NeedsConfirmation(const Context& context, EntityData& entity) const {
  const EntityData* site = WorldShared::RallyUtils::GetOwnerGroup(context, entity.pos.next);
  return site && WorldShared::EntityUtils::IsSite(*site) &&
         context.continent().CountEntitiesAt(entity.pos.next, kSafeGarrison) < kSafeGarrison;
}
