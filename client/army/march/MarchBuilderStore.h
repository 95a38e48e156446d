#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/army/march/MarchActions.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/hud/HUDFlags.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

struct CommanderData;

namespace MarchBuilder {

struct MarchBuilderState {
  HexPos pos, commandPos;  // as in TryToBuildMarch
  ArmySelect::TargetType moveType = ArmySelect::TargetType::Invalid;
  std::string rallyLeaderEid;
  std::string targetId;
  std::int32_t rallyDurationIndex = 0;  // index of the chosen waiting time for participants
  TargetMode targetMode = TargetMode::Portrait;
  RewardsMode rewardsMode = RewardsMode::Loot;

  HexPos TargetHex() const { return commandPos != HexPos::Invalid ? commandPos : pos; }
};

// Turns the player's wish to send an army into an order. It shows what prevents the march, lets the player choose a
// commander, and dispatches the order. Other code sends the order to the server. A function named `TryTo...` returns
// true if nothing is left to do, because it has shown a message or sent the army.
class MarchBuilderStore : public ReactiveViewLayer::Store<MarchBuilderStore, MarchBuilderState> {
 public:
  using TargetInfo = ArmySelect::TargetInfo;
  using TargetType = ArmySelect::TargetType;

  MarchBuilderStore();

  std::shared_ptr<TargetInfo> GetTargetInfo() const;  // target of the march that is being planned; requires a continent
  static HUDCurrencyFlags GetHUDCurrencyFlags(const TargetInfo& target);

 private:
  using CommanderIds = std::vector<std::string>;

  void OnContinentContextChanged(const ContinentContextChanged& action) { context = action.context; }
  void OnTryToBuildMarch(const TryToBuildMarch& action);
  void OnShowMarchBuilder(const ShowMarchBuilder& action);
  void OnSetTargetMode(const SetTargetMode& action) { Set(&State::targetMode, action.targetMode); }
  void OnOpenMarchBuilderWindow(const OpenMarchBuilderWindow&);
  void OnSendSelectedArmy(const SendSelectedArmy&);
  void OnSetRallyDuration(const SetRallyDuration& action) { Set(&State::rallyDurationIndex, action.durationIndex); }
  void OnSetRewardsMode(const SetRewardsMode& action) { Set(&State::rewardsMode, action.rewardsMode); }
  void OnShowBusyCommanders(const ShowBusyCommanders& action);
  template <class T>
  void Set(T State::*field, T value) {
    State next = *GetState();
    next.*field = value;
    SetState(std::move(next));
  }

  // ---- Obstacles
  bool TryToShowInvalidUserStatePrompts(HexPos hex, TargetType moveType) const;
  bool TryToAutoSelectCommander(HexPos hex, TargetType moveType) const;
  bool TryToShowInvalidTargetPrompts(HexPos hex, TargetType moveType) const;
  bool TryToShowInvalidHarvestablePrompts(const WorldShared::ObjectData& object, HexPos hex, TargetType moveType) const;
  bool TryToShowNoCommanderPrompts(HexPos hex, TargetType moveType) const;
  bool TryToShowInvalidSitePrompts(const WorldShared::EntityData& site) const;
  bool TryToPromptUserToRentArmySlot() const;
  std::string GetUnavailableCommander(const CommanderIds& ids) const;  // empty if any commander is available
  void ShowBuilder(const std::shared_ptr<const TargetInfo>& targetInfo, const CommanderIds& commanderIds,
                   const std::vector<std::string>& deckIds);

  // ---- Sending
  bool TryToRefuseChangedTarget() const;
  std::int32_t GetShieldCooldown(const CommanderData& commander, const std::vector<std::string>& deck) const;
  bool WillBreakShield() const;
  void Confirm(std::string_view question, std::int64_t seconds);
  void DispatchCommandsAndClose();
  void DispatchNonWorldCommands() const;
  static void HandleNotAffordMove(const std::optional<RedeemerObject>& cost);

  std::shared_ptr<ClientContinentContext> context;
};

}  // namespace MarchBuilder
