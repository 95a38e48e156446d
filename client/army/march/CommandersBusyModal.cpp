/*
 * Shows one commander who cannot march, what keeps them and how long that lasts. Mounting fills
 * m_shown through UpdateStatus. From then on each tick takes a second off m_shown, copies it into
 * the view state that Render draws, and checks the status again. The times are worked out when the
 * status changes and only count down in between. As soon as UpdateShownStatus finds nothing to
 * wait for, it returns false and the window closes.
 */
#include "client/army/march/CommandersBusyModal.h"

#include <algorithm>

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/commanders/KeyArtTexture.h"
#include "client/army/map/ArmyStatusText.h"
#include "client/army/march/CommanderIconSquareView.h"
#include "client/army/rallies/PendingRallyListControllerView.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;

void CommandersBusyModal::Open(const std::string& eid, const CommanderConfig& commander) {
  const std::string className = Localizer::GetString("ID_" + engine::ToUpper(commander.classId));
  Properties props;
  props.eid = eid;
  props.commanderId = commander.id;
  props.classId = commander.classId;
  const auto window =
      ReactModal::Open<CommandersBusyModal>(Localizer::Substitute("ID_COMMANDERS_BUSY_TITLE", "classname", className),
                                            "", "UI/Modals/CommandersBusyModal", std::move(props));
  if (!window) return;
  // MarchBuilderStore puts the busy commander into the commander list before it opens this window.
  // Emptying the list on the Closed event keeps that commander from staying there, whichever
  // button ended the window.
  window->AddListenerOnce(Hux::WindowInfo::Event::Closed,
                          [](const Hux::WindowInfoPtr&) { Dispatcher::Dispatch(ArmySelect::SetCommanderList{}); });
}

// ---- Status

void CommandersBusyModal::ComponentDidMount() {
  LoadKeyArt();
  // UpdateStatus must come first, because it fills m_shown, which OncePerSecond then publishes at
  // once instead of at the first tick. That call already takes one second off, so 0 seconds become
  // -1, which Render shows as no time at all.
  UpdateStatus();
  OncePerSecond();
  Listen(NoxTimeManager::Instance().OnHuxTick, &CommandersBusyModal::OncePerSecond);
  OffersManager::MaybeShowOfferForTrigger(engine::ToLower(props->classId));
}

// Shows a picture that advertises the commanders in the store.
void CommandersBusyModal::LoadKeyArt() {
  const auto& balance = BalanceDataFacade::Instance().balancedata;
  const auto* config = balance ? balance->client_config.get() : nullptr;
  const std::string* path = config ? config->GetMoreCommandersKeyArtTag.Find(LocalPlayerUtils::Faction()) : nullptr;
  if (!path) return;
  // The callback holds its own copy of the path, so its log text does not depend on the balance
  // data still being there when loading ends.
  KeyArtTexture::ShowTagOrUrl(*keyArt->Get<toolkit::TextureWidget>(), *path, [path = *path](bool isLoaded) {
    if (!isLoaded) engine::log::Error("Failed to load store card image backgroundTag={}", path);
  });
}

// SetState comes before UpdateStatus, so a status found in this call is published by the next one,
// again one second lower. The countdown relies on one call per second, since the clock is not read
// again while the status stays the same.
void CommandersBusyModal::OncePerSecond() {
  --m_shown.secondsLeft;
  SetState(m_shown);
  UpdateStatus();
}

CommandersBusyModal::Entity CommandersBusyModal::FindArmy() const {
  // Null without a context or with an empty `eid`. An army that is not null therefore proves that
  // the context exists, which the callers rely on when they dereference it.
  const auto& context = *continentContext;
  return context && !props->eid.empty() ? context->continent().TryGetEntity(props->eid) : nullptr;
}

CmdrDisplayStatus CommandersBusyModal::GetDisplayStatus(const Entity& army) const {
  using enum CmdrDisplayStatus;
  // The first match wins: lost health outranks the gate, and the gate outranks what the army is
  // doing. A recovering commander whose army is on the map counts as Recovering.
  const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
  if (commander && ClientCommanderUtils::IsIncapacitated(*commander)) {
    return ClientCommanderUtils::IsRecovering(*commander) ? Recovering : Exhausted;
  }
  if (ClientCommanderUtils::IsDefendingGate(props->commanderId)) return DefendingBase;
  return army ? ClientCommanderUtils::GetDisplayStatus(**continentContext, army->configId, army.get()) : None;
}

void CommandersBusyModal::UpdateStatus() {
  const Entity army = FindArmy();
  const CmdrDisplayStatus status = GetDisplayStatus(army);
  // None must not return early. It is the initial value of m_currentDisplayStatus, so the first
  // call would stop here, and a commander on the islands may have no army whose status could
  // change, so their return is noticed only by asking again each time.
  if (status == m_currentDisplayStatus && status != CmdrDisplayStatus::None) return;
  m_currentDisplayStatus = status;
  if (!UpdateShownStatus(status, army)) Close();
}

static bool IsOnIslands(std::string_view commanderId) {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  return runs && runs->IsCommanderInAnyAvE(commanderId);
}

const char* CommandersBusyModal::WhyBusy(std::string_view commanderId) {
  if (ClientCommanderUtils::IsDefendingGate(commanderId)) return "ID_COMMANDER_DEFENDING_GATE";
  return IsOnIslands(commanderId) ? "ID_COMMANDER_AWAY_AVE" : "ID_COMMANDER_AWAY";
}

bool CommandersBusyModal::UpdateShownStatus(CmdrDisplayStatus status, const Entity& army) {
  using enum CmdrDisplayStatus;
  // The 0 turns into -1 in the next OncePerSecond, before it is published. Render then leaves the
  // time empty and the progress at 0.
  const auto showWithoutTimer = [this](const char* text) {
    m_shown = {.secondsLeft = 0, .assignmentText = text};
    return true;
  };
  // secondsLeft keeps its default of -1, so no time appears, and the total of 1 does not matter
  // while the time is unknown.
  const auto showUnknownDuration = [this](const char* text) {
    m_shown = {.secondsTotal = 1, .assignmentText = text};
    return true;
  };
  // The branches for these four states dereference `army`, so they must not be reached without
  // one.
  const bool needsArmy = status == Moving || status == Returning || status == PotentionalCombat || status == Harvesting;
  if (needsArmy && !army) {
    engine::log::Error("Entity == null for state {}. This should not happen",
                       engine::EnumName(status == Returning ? Moving : status));
    return false;
  }
  switch (status) {
    case None:
    // The islands are the last reason to keep the window open. For a commander who is not there,
    // false lets UpdateStatus close it.
    case Idle: return IsOnIslands(props->commanderId) && showWithoutTimer("ID_COMMANDER_AWAY_AVE");
    case Moving:
    case Returning:
      // secondsTotal keeps its default of -1, so a march shows its time but no progress.
      m_shown = {.statusText = ArmyStatusText::Moving(**continentContext, *army),
                 .secondsLeft = static_cast<int>(MovementUtils::GetSecondsRemaining(**continentContext, *army))};
      return true;
    case Harvesting: {
      const auto& context = **continentContext;
      // In a rally the harvest data comes from the rally's entity, not from the single army.
      // Without such data m_shown keeps its earlier content and the window stays open.
      const WorldShared::EntityData* rally = RallyUtils::GetRallyEntity(context, *army);
      const WorldShared::EntityData& harvester = rally ? *rally : *army;
      if (!harvester.harvestData) return true;
      // The timestamps are in milliseconds: a start at 1,000,000 and an end at 1,600,000 give a
      // total of 600 seconds.
      m_shown = {
          .statusText = ArmyStatusText::Harvesting(context, harvester),
          .secondsLeft = HarvestUtils::GetSecondsRemaining(context, harvester),
          .secondsTotal = static_cast<int>((harvester.harvestData->endTS - harvester.harvestData->startTS) / 1000)};
      return true;
    }
    case Recovering: {
      const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
      const std::int64_t now = Hux::Time::NowMS();
      // The division drops the fraction: 90,500 ms to go give 90 seconds, which first appear as
      // 89.
      m_shown = {.statusText = "ID_RECOVERING",
                 .secondsLeft = commander ? static_cast<int>((commander->recoveryEndTS - now) / 1000) : 0,
                 .secondsTotal = commander ? commander->recoverySeconds : -1};
      return true;
    }
    case DoneRecovering: m_shown = {.statusText = "ID_RECOVER_COMMANDER", .secondsLeft = 0}; return true;
    case RallyWaiting: return showUnknownDuration("ID_ARMYSIDEBAR_RALLY_WAITING");
    case PotentionalCombat:
      return showUnknownDuration(RallyUtils::HasGroup(*army) ? "ID_ARMYSIDEBAR_COMBAT_PENDING"
                                                             : "ID_ALLIANCE_RALLY_MESSAGE_STATUS_FIGHTING");
    case Combat: return showUnknownDuration("ID_RALLY_SUMMARY_COMBAT_IN_PROGRESS");
    case DefendingControlPoint:
    case DefendingSacredSite: return showUnknownDuration("ID_ARMYSIDEBAR_DEFENDING");
    case Encamping: return showUnknownDuration("ID_ARMYSIDEBAR_ENCAMPED");
    case DefendingBase: return showWithoutTimer("ID_COMMANDER_DEFENDING_GATE");
    case Exhausted: return showWithoutTimer("ID_CMDRSTATUS_EXHAUSTED");
    default: engine::log::Error("Unhandled DisplayStatus: {}", engine::EnumName(status)); return true;
  }
}

// ---- Rendering

ReactiveViewLayer::ElementPtr CommandersBusyModal::Render() {
  const auto button = [](std::string id, const char* label, const Hux::Action<>& onClick) {
    return CTAButtonView::Element(
        std::move(id),
        {.label1 = label, .color = CTAButton::StyleColor::Secondary, .width = 298, .height = 88, .onClick = onClick});
  };
  const bool hasTime = state->secondsLeft >= 0;
  // The share of the time that has passed: 89 seconds left of 300 give 1 - 89/300, about 0.70.
  // Testing the total avoids a division by zero and leaves the progress at 0 if the total is
  // unknown.
  const float progress = hasTime && state->secondsTotal > 0
                             ? 1 - static_cast<float>(state->secondsLeft) / static_cast<float>(state->secondsTotal)
                             : 0;
  CommanderIconSquareProperties icon;
  const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
  if (commander) icon.commanderInfo = {.commanderId = props->commanderId, .level = commander->level};

  auto root = GetComponentRoot();
  auto content = root->Add(Bind("Content"));
  const auto& context = *continentContext;
  const bool isArmyOut = context && !ClientCommanderUtils::GetAwayArmyEntities(*context).empty();
  content->Add(Bind("Hint", GOP().SetActive(isArmyOut)));
  content->Add(Bind("ButtonLeftContainer"))
      ->Add(button("GoButton", "ID_UI_GOTO_BUTTON", {this, &CommandersBusyModal::OnGotoClicked}));
  content->Add(Bind("ButtonRightContainer"))
      ->Add(button("GetMoreButton", "ID_UI_GACHA_ONLY_CMDR_DESC", {this, &CommandersBusyModal::OnGetMoreClicked}));
  auto leftContainer = content->Add(Bind("ContentLeftContainer"));
  leftContainer->Add(Bind("CommanderContainer"))
      ->Add(Element<CommanderIconSquareView>("BusyCommanderView", std::move(icon)));
  content->Add(Bind("ContentRightContainer"))->Add(Bind("PremiumGachaArt"));
  auto status = leftContainer->Add(Bind("StatusContainer"));
  status->Add(Bind("ProgressMeter", GOP().SetProgressBar(progress)));
  status->Add(Bind("StatusLabel", GOP().SetLabelText(state->statusText)));
  status->Add(Bind("TimeLabel", GOP().SetLabelText(hasTime ? TimeUtils::GameFormatSeconds(state->secondsLeft) : "")));
  status->Add(Bind("AssignmentLabel", GOP().SetLabelText(state->assignmentText)));
  return root;
}

// ---- Buttons

void CommandersBusyModal::OnGetMoreClicked() {
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Recruits);
  Close();
}

void CommandersBusyModal::OnGotoClicked() {
  const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
  const Entity army = FindArmy();
  // Health is tested first, as in GetDisplayStatus, so a hurt commander leads to the recovery
  // popup even if their army is on the map. With neither lost health nor an army, the button only
  // closes the window.
  if (commander && ClientCommanderUtils::IsIncapacitated(*commander)) {
    CommanderRecoveryPopup::Open(props->commanderId);
  } else if (army && RallyUtils::IsGathering(*army)) {
    PendingRallyListControllerView::Open();
  } else if (army) {
    Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
    Dispatcher::Dispatch(SelectAndFollowEntity{army->eid});
  }
  Close();
}

void CommandersBusyModal::Close() {
  // The window context can be empty. Closing also triggers the listener set in Open, which empties
  // the commander list.
  if (const auto& modal = *window) modal->CloseWindow();
}
