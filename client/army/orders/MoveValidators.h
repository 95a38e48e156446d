#pragma once

#include <string>
#include <string_view>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

enum class EntityMoveValidatorResult { Allow, Disallow, Wait };

// Decides whether an army may carry out an order now. Every order is checked again each frame until all validators
// allow it or one refuses.
class IEntityMoveValidator {
 public:
  using Result = EntityMoveValidatorResult;
  using Context = WorldShared::ContinentContext;
  using EntityData = WorldShared::EntityData;

  virtual ~IEntityMoveValidator() = default;
  virtual Result Validate(const Context&, EntityData&) { return Result::Allow; }  // checks the army's current state
  virtual Result ValidateDest(const Context&, EntityData&, HexPos) { return Result::Allow; }
  virtual void OnOrderDropped(std::string_view /*eid*/) {}
  virtual bool ShouldValidateOnDrag() const { return false; }  // whether to check destinations already during a drag
};

// Refuses water, rock, hexes of tier 0, and places off the map.
class DestBiomeValidator : public IEntityMoveValidator {
 public:
  Result ValidateDest(const Context& context, EntityData& entity, HexPos dest) override;
  bool ShouldValidateOnDrag() const override { return true; }
};

// Refuses harvestables that belong to another alliance, or require a higher Commons level.
class HarvestDestValidator : public IEntityMoveValidator {
 public:
  Result ValidateDest(const Context& context, EntityData& entity, HexPos dest) override;
  bool ShouldValidateOnDrag() const override { return true; }
};

// Refuses hexes from which the army would be sent away on arrival.
class EnterHexValidator : public IEntityMoveValidator {
 public:
  Result ValidateDest(const Context& context, EntityData& entity, HexPos dest) override;
  bool ShouldValidateOnDrag() const override { return true; }
};

// Lets an army complete its departure or arrival before the next order.
class AnimationStateValidator : public IEntityMoveValidator {
 public:
  Result Validate(const Context& context, EntityData& entity) override;
};

// Asks for confirmation if an army would give something up by leaving. Each validator asks about one army at a time;
// meanwhile, others that it would ask about wait.
class LeaveConfirmation : public IEntityMoveValidator {
 public:
  Result Validate(const Context& context, EntityData& entity) final;
  void OnOrderDropped(std::string_view eid) final {
    if (eid == relevantEntityId) ResetState();
  }

 protected:
  explicit LeaveConfirmation(std::string_view question) : question_(question) {}
  virtual bool NeedsConfirmation(const Context& context, EntityData& entity) const = 0;

 private:
  enum class ValidationState { None, PromptingUser, Allow, CancelMove };
  void PromptBeforeLeavingWhilePreparing(const std::string& eid);
  void ResetState();

  const std::string_view question_;
  ValidationState state = ValidationState::None;
  std::string relevantEntityId;  // the army that the question is about
  int questionNumber_ = 0;       // number of the current question; answers to earlier ones are ignored
};

class HarvestStateValidator : public LeaveConfirmation {
 public:
  HarvestStateValidator() : LeaveConfirmation("ID_UI_HARVEST_INTERRUPT_CONFIRM") {}

 protected:
  bool NeedsConfirmation(const Context& context, EntityData& entity) const override;
};

// Asks before an army leaves a sacred site or control point that has few defenders and is easily lost.
class ControlPointValidator : public LeaveConfirmation {
 public:
  ControlPointValidator() : LeaveConfirmation("ID_SS_CONTROL_POINT_LEAVE_WARNING_TEHLANI") {}

 protected:
  bool NeedsConfirmation(const Context& context, EntityData& entity) const override;
};
