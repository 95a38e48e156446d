#include "client/army/rallies/CombatRallySummaryControllerView.h"

#include <algorithm>
#include <string>

#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/text/Localizer.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/levelups/ProgressBasedRewardsView.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::RallyUtils;

static std::int32_t CountDone(const EntityData& group) {
  return static_cast<std::int32_t>(std::ranges::count_if(group.groupData->participants, &RallyUtils::IsParicipantDone));
}

static std::int32_t CountAll(const EntityData& group) {
  return static_cast<std::int32_t>(group.groupData->participants.size());
}

ElementPtr CombatRallySummaryControllerView::Render() {
  auto root = GetComponentRoot();
  if (!rally->Entity) return root;
  root->Add(Header());
  root->Add(Layout());
  return root;
}

// ---- Who fights

ElementPtr CombatRallySummaryControllerView::Header() {
  auto header = Prefab("Header", "UI/SharedComponents/HUD/RallySummaryHeader");
  auto anchor = header->Add(Bind("Anchor"));
  AddSide(*anchor, "Left", rally->OpponentGroup);
  AddSide(*anchor, "Right", rally->Entity);
  return header;
}

void CombatRallySummaryControllerView::AddSide(ReactiveViewLayer::ViewElement& header, const char* side,
                                               const RallySummaryState::Side& entity) {
  auto place = header.Add(Bind("Header" + std::string(side) + "Container", GOP().SetIsRendering(entity != nullptr)));
  if (!entity) return;
  const bool isNpc = entity->uid == CombatInstanceData::UID_NPC;
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(entity->configId);
  const std::int32_t all = CountAll(*entity);
  place->Add(
      Bind("Label1", GOP().SetLabelText(isNpc ? Localizer::GetString(entity->playerName)
                                              : PlayerNameUtils::BuildName(entity->allianceTag, entity->playerName))));
  place->Add(Bind(
      "Label2", GOP().SetLabelText(rally->HasOutcome() ? ""
                                                       : Localizer::Substitute("ID_BASIC_RATIO")
                                                             .Param("number1", std::to_string(all - CountDone(*entity)))
                                                             .Param("number2", std::to_string(all))
                                                             .Build())));
  place->Add(Bind("Texture", GOP().SetTexturePath(commander ? UIUtils::GetUITexturePath(commander->spriteName) : "")));
  place->Add(Bind(std::string(side) + "WinnerGroup", GOP().SetIsRendering(rally->WinnerEid == entity->eid)));
}

// ---- What comes next

ElementPtr CombatRallySummaryControllerView::Layout() {
  const bool isOver = rally->HasOutcome();
  auto layout = Prefab("Layout", "UI/SharedComponents/WorldDetails/RallySummaryLayoutWidget");
  layout->Add(
      Bind("TimerDescLabel", GOP().SetLabelText(isOver                      ? "ID_RALLY_SUMMARY_RALLY_COMPLETE"
                                                : rally->IsCombatInProgress ? "ID_RALLY_SUMMARY_COMBAT_IN_PROGRESS"
                                                : rally->CanPlayNow         ? "ID_RALLY_SUMMARY_COMBAT_STARTS_IN"
                                                                            : "")));
  layout->Add(Bind("TapToContinueLabel", GOP().SetActive(isOver).SetOnClick(
                                             this, &CombatRallySummaryControllerView::OnTapToContinueClicked)));
  auto place = layout->Add(Bind("PlayButtonContainer"));
  if (!isOver && rally->CanPlayNow) {
    CTAButtonProperties button;
    button.label1 = rally->IsObserving ? "ID_RALLY_SUMMARY_WATCH_NOW" : "ID_RALLY_SUMMARY_PLAY_NOW";
    button.height = 88;
    button.color = rally->IsCombatInProgress ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary;
    button.onClick = {this, &CombatRallySummaryControllerView::OnPlayNow};
    place->Add(CTAButtonView::Element("PlayButton", std::move(button)));
  }

  const EntityData& target = *rally->Entity;
  const bool hasRewards = !target.rewardData.empty();
  auto rewards = layout->Add(Bind("RewardsContainer"));
  auto bar = layout->Add(Bind("ProgressBar", GOP().SetIsRendering(hasRewards)));
  if (!hasRewards) return layout;
  ProgressBasedRewardsProperties milestones = ProgressBasedRewardsView::PropertiesOf(target);
  milestones.hasOutcome = isOver;
  const bool isBeaten = isOver && rally->WinnerEid != target.eid;
  const std::int32_t defeated = milestones.progress + (isBeaten ? 1 : 0);  // with the base itself
  rewards->Add(Element<ProgressBasedRewardsView>("ProgressBasedRewardsView", std::move(milestones)));
  bar->Add(Bind("Label", GOP().SetLabelText(Localizer::Substitute("ID_UI_ENEMIES_DEFEATED", "number", defeated))));
  return layout;
}

// The player takes his place, which the computer has kept for him.
void CombatRallySummaryControllerView::OnPlayNow() {
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_ShowCombatUI);
  const auto& knob = WylCombatSim::SimulacrumDepot::GetInstance()->GetCurrentKnob();
  if (!knob || knob->simContextType == SimBridge::SIMCTXT_Combat_SimObserver) return;
  WylGameplay::PlayerManager::GetInstance()->ReplaceSimPlayer(
      *knob, LocalPlayerUtils::uid(), static_cast<std::int32_t>(CombatPlayerType::PLAYER_TYPE_HUMAN));
}

void CombatRallySummaryControllerView::OnTapToContinueClicked() {
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData{});
}
