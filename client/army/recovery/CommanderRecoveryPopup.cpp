/*
 * Lets the player heal injured commanders in a limited number of recovery slots. The window fills
 * the slots with recovering commanders and the list with injured ones, and does so again whenever
 * the commanders change. The list reports each selection, which moves the indicator and decides
 * what the button does: start recovery, speed up a return, or find a commander who is busy. That
 * choice also sets the away status, by which a tick once per second writes the remaining time. The
 * slots, the list and the button must exist before the first refresh.
 */
#include "client/army/recovery/CommanderRecoveryPopup.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/map/ArmyItems.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Find.h"
#include "toolkit/motion/Tween.h"

REGISTER_CLASS(RecoverySlotWidget, engine::Component);
REGISTER_CLASS(CommanderRecoveryPopup, NoxPopup);

using Hux::Localizer;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;

// ---- A slot

void RecoverySlotWidget::OnCreate() {
  constexpr int kDepthOffset = 10;
  // The base call below makes sure there is a widget. The depth offset may be added only when it
  // was not there before, or it would add up.
  const bool isNew = !widget;
  LockedContainerWidget::OnCreate();
  if (isNew) UIHelper::AddDepthOffsetToWidgets(&widget->Owner(), kDepthOffset);
}

// Null empties the slot. The base class gets the data first, then the labels and the state follow.
void RecoverySlotWidget::SetData(std::shared_ptr<CommanderData> newData) {
  LockedContainerWidget::SetData(newData);
  InfoLabel->Owner().SetActive(!newData);
  if (newData) AvailableGroup->Owner().SetActive(false);
  if (!newData) {
    // Only an occupied slot goes back to Unlocked. A locked one stays locked, and its available
    // group stays hidden.
    if (GetState() == State::Active) SetState(State::Unlocked);
    return AvailableGroup->Owner().SetActive(GetState() == State::Unlocked);
  }
  SetState(State::Active);
  widget->SetCommander(newData, CommanderWidget::DetailMode::RecoveryProgress, /*isEnabled=*/true,
                       /*canShowUpgradeIndicator=*/false);
}

// The index counts from zero but the text from one: index 2 uses ID_RECOVERY_UI_SLOT_3. This shows
// the available group even if the slot is occupied, so SetData must follow to hide it again.
void RecoverySlotWidget::ShowAvailability(int index, bool isUnlocked) {
  SetLocked(!isUnlocked);
  InfoLabel->SetText(isUnlocked ? "ID_RECOVERY_UI_AVAILABLE"
                                : Localizer::GetString(fmt::format("ID_RECOVERY_UI_SLOT_{}", index + 1)));
  InfoLabel->SetColor(isUnlocked ? engine::Color(1) : engine::Color(0.5f, 0.5f, 0.5f, 1));
  AvailableGroup->Owner().SetActive(isUnlocked);
}

// ---- Opening and updates

static const BuildingWindow hospital(BuildingConfig::HOSPITAL, GameElement::HOSPITAL,
                                     [](const auto&) { CommanderRecoveryPopup::Open({}); });

// An empty id selects the first card in the list; the hospital building opens the popup that way.
Hux::WindowInfoPtr CommanderRecoveryPopup::Open(std::string_view commanderId) {
  return Show<CommanderRecoveryPopup>(InitInfo{std::string(commanderId)});
}

void CommanderRecoveryPopup::SetupWindow() {
  const auto initInfo = Window::InitData<InitInfo>();
  Listen(NoxTimeManager::Instance().OnHuxTick, &CommanderRecoveryPopup::OnOncePerSecond);
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &CommanderRecoveryPopup::OnCommandersChange);
  Listen<BaseManager>(&BaseManager::onBuildingFinalized, &CommanderRecoveryPopup::OnBuildingFinalized);
  // InitSlots creates this many slots, so the value must be set first.
  maxSlots = BalanceDataFacade::Instance().global_values().RecoverySlotMax;
  buildingData = LocalBuildingUtils::GetHighestLevelBuildingOfClass(BuildingConfig::HOSPITAL);
  if (buildingData) SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, buildingData);
  InitSlots();

  commanderList = UIHelper::AddChild(&ListAnchor->Owner(), ListPrefab.Get())->Get<CommanderListWidget>();
  // Connected before any commanders are set, because the list also reports its automatic selection
  // through this.
  commanderList->onClicked = {this, &CommanderRecoveryPopup::OnCommanderSelected};
  commanderList->Init(initInfo.commanderId, /*showHealth=*/true);
  // Created before RefreshInjuredCommanders, which shows or hides the button and can lead to a
  // selection that relabels it.
  confirmButton = StyleGuide::AddCtaButton(*ButtonAnchor);
  confirmButton->TurnOnVfx();
  confirmButton->SetState(Localizer::GetString("ID_START_RECOVERY"));
  TimeLabel->SetText("");
  RefreshInjuredCommanders();
  RefreshSlotContent();
  NoxPopup::SetupWindow();
}

void CommanderRecoveryPopup::OnCommandersChange(const Commanders&) {
  // No selection counts as an empty id, so gaining or losing a selection is a change too.
  const auto selectedId = [this] { return selectedCommander ? selectedCommander->commanderId : std::string(); };
  const std::string oldId = selectedId();
  RefreshSlotContent();
  // May select another commander through the list's listener, which is why the id is compared
  // before and after.
  RefreshInjuredCommanders();
  if (selectedId() != oldId) m_pause.Begin();  // the button is now for another commander
  m_pendingRefresh = false;
}

void CommanderRecoveryPopup::OnBuildingFinalized(const std::shared_ptr<BuildingData>& building) {
  // Only the hospital that was found on opening matters here. With no hospital, every building is
  // ignored.
  if (!buildingData || building->entityId != buildingData->entityId) return;
  // Status before content: the first shows the available group of each unlocked slot, the second
  // hides it again where somebody is recovering.
  RefreshSlotStatus();
  RefreshSlotContent();
}

// ---- Slots

void CommanderRecoveryPopup::InitSlots() {
  // Locked slots get a widget as well, so the player sees how many there can be.
  for (int i = 0; i < maxSlots; ++i) {
    slots.emplace_back(UIHelper::AddChild(&SlotGrid->Owner(), SlotPrefab.Get())->Get<RecoverySlotWidget>());
  }
  RefreshSlotStatus();
}

void CommanderRecoveryPopup::RefreshSlotStatus() {
  unlockedSlots = BuffUtils::GetBuffAmount("bld_recovery_unlock", 1);
  for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
    // With 2 unlocked slots, indexes 0 and 1 are open and the rest are locked.
    slots[i]->ShowAvailability(i, i < unlockedSlots);
  }
}

void CommanderRecoveryPopup::RefreshSlotContent() {
  // Read once, so that all slots are judged at the same moment.
  const std::int64_t now = Hux::Time::NowMS();
  const auto& commanders = LocalPlayerUtils::GetCommanders();
  for (std::size_t i = 0; i < slots.size(); ++i) {
    const auto recovering = engine::FindIf(commanders, [&](const Commander& commander) {
      return ClientCommanderUtils::IsRecovering(*commander, now) &&
             commander->recoverySlot == static_cast<std::int32_t>(i) + 1;
    });
    slots[i]->SetData(recovering);
  }
}

// ---- Injured commanders

void CommanderRecoveryPopup::RefreshInjuredCommanders() {
  // Rebuilds the list from the player's commanders. The info text appears only when nobody is
  // injured and nobody is recovering.
  Commanders injured;
  bool isAnyRecovering = false;
  for (const Commander& commander : LocalPlayerUtils::GetCommanders()) {
    if (ClientCommanderUtils::IsRecovering(*commander)) isAnyRecovering = true;
    if (ClientCommanderUtils::NeedsHealing(*commander)) injured.push_back(commander);
  }
  std::ranges::sort(injured, [](const Commander& a, const Commander& b) {
    // Higher levels first, then by id to keep the order stable between refreshes. The list sorts
    // by status and recovery time before this, so it only decides between cards that are equal in
    // both.
    return a->level != b->level ? a->level > b->level : a->_id < b->_id;
  });
  commanderList->Owner().SetActive(!injured.empty());
  confirmButton->Owner().SetActive(!injured.empty());
  InfoLabel->Owner().SetActive(injured.empty() && !isAnyRecovering);
  // The list calls no listener when it is empty, so the old selection has to be cleared here.
  // Status None also keeps the tick from writing a time.
  if (injured.empty()) {
    selectedCommander = nullptr;
    m_awayStatus = AwayStatus::None;
    TimeLabel->SetText("");
  }
  commanderList->Set(std::move(injured));
}

// Runs for taps and also after each refresh of the list, so the button follows a status that
// changes while the commander stays selected.
void CommanderRecoveryPopup::OnCommanderSelected(const Commander& commander) {
  confirmButton->Owner().SetActive(true);
  selectedCommander = commander;
  CommanderListCard* card = commanderList->FindCard(commander->commanderId);
  // The button shows the status that the card shows; without a card there is none to go by, and
  // the button keeps its previous action.
  if (!card) {
    return WylCommon::WylLogger::GetLogger<CommanderRecoveryPopup>().Error("Couldn't find card for commander={0}",
                                                                           commander->commanderId);
  }
  ShowSelection(card->Owner());
  UpdateConfirmButton(card->DisplayStatus());
}

// One indicator is shared by all cards and moves by changing its parent. It is created at the
// first selection.
void CommanderRecoveryPopup::ShowSelection(engine::SceneObject& card) {
  const bool isFirst = !selectionIndicator;
  if (isFirst) selectionIndicator = UIHelper::AddChild(&Owner(), SelectionPrefab.Get());
  selectionIndicator->SetParent(&card);
  selectionIndicator->SetLocalPosition(engine::Vector3(0));
  if (isFirst) return;
  // An indicator that has moved plays its animation again from the start, with no delay, so the
  // new selection is seen at once.
  for (auto* tween : Hux::Util::FindAllComponents<toolkit::Tween>(selectionIndicator)) {
    tween->delay = 0;
    tween->ResetToBeginning();
    tween->PlayForward();
  }
}

void CommanderRecoveryPopup::SetButton(const char* label, CTAButton::StyleColor color,
                                       void (CommanderRecoveryPopup::*action)()) {
  // Only the start button has a second line, with the recovery time. For that, selectedCommander
  // must be set, which OnCommanderSelected does before it gets here.
  const bool isStart = action == &CommanderRecoveryPopup::OnCommanderConfirmed;
  confirmButton->SetMode(isStart ? CTAButton::Mode::TwoLines : CTAButton::Mode::OneLine);
  confirmButton->SetState(
      Localizer::GetString(label),
      isStart ? TimeUtils::GameFormatSeconds(ClientCommanderUtils::CalcCommanderRecoveryTime(*selectedCommander)) : "",
      {}, CTAButton::Style::Active, color);
  confirmButton->SetOnClickCallback({this, action});
}

// Sorts the statuses into three groups: on the way home, ready to heal, and busy with anything
// else. The label, the action and the away status are set together so that they always match.
void CommanderRecoveryPopup::UpdateConfirmButton(CmdrDisplayStatus status) {
  using enum CTAButton::StyleColor;
  switch (status) {
    case CmdrDisplayStatus::Returning:
      SetButton("ID_UI_SPEEDUP_BUTTON", Secondary, &CommanderRecoveryPopup::OnSpeedup);
      m_awayStatus = AwayStatus::ReturningHome;
      break;
    case CmdrDisplayStatus::None:
    case CmdrDisplayStatus::Idle:
    case CmdrDisplayStatus::Locked:
      SetButton("ID_START_RECOVERY", Primary, &CommanderRecoveryPopup::OnCommanderConfirmed);
      m_awayStatus = AwayStatus::ReadyForHealing;
      break;
    default:
      SetButton("ID_FIND", Secondary,
                status == CmdrDisplayStatus::DefendingGate ? &CommanderRecoveryPopup::OnGateDefender
                                                           : &CommanderRecoveryPopup::OnFind);
      m_awayStatus = AwayStatus::Busy;
  }
  // Removes the time of the previous selection; the call below writes the new one without waiting
  // for the next tick. For a commander who is ready to heal it stays empty.
  TimeLabel->SetText("");
  OnOncePerSecond();
}

// ---- Time until the commander is back

CommanderRecoveryPopup::Entity CommanderRecoveryPopup::SelectedArmy() const {
  // Null without a continent or a selection. A result that is not null therefore also means that
  // there is a continent, and callers use the context without checking it again.
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context || !selectedCommander) return nullptr;
  return context->continent().GetEntityByCommanderId(LocalPlayerUtils::uid(), selectedCommander->commanderId);
}

void CommanderRecoveryPopup::OnOncePerSecond() {
  // With any other away status the label is left alone; it was already cleared when the status was
  // set.
  if (m_awayStatus == AwayStatus::Busy) TimeLabel->SetText(BusyText());
  if (m_awayStatus == AwayStatus::ReturningHome) TimeLabel->SetText(TravelTimeText());
}

std::string CommanderRecoveryPopup::TravelTimeText() const {
  const Entity army = SelectedArmy();
  const float secondsLeft =
      army ? MovementUtils::GetSecondsRemaining(*WorldManager::PrimaryContinentContext(), *army) : 0;
  // No army, or one that has arrived, gives an empty label instead of a time of zero.
  if (secondsLeft <= 0) return {};
  return Localizer::Substitute("ID_RECOVERY_UI_TRAVEL_TIME_REMAINING", "time",
                               TimeUtils::GameFormatSeconds(static_cast<std::int64_t>(secondsLeft)));
}

// Chooses the time that fits what the commander is doing, by the status on the card. Activities
// with no known end, such as Encamping, give an empty text.
std::string CommanderRecoveryPopup::BusyText() const {
  const Entity army = SelectedArmy();
  const CommanderListCard* card = army ? commanderList->FindCard(selectedCommander->commanderId) : nullptr;
  if (!card) return {};
  const auto& context = *WorldManager::PrimaryContinentContext();
  std::string time;
  switch (card->DisplayStatus()) {
    case CmdrDisplayStatus::Moving:
      time =
          TimeUtils::CombatFormatSeconds(static_cast<std::int64_t>(MovementUtils::GetSecondsRemaining(context, *army)));
      break;
    case CmdrDisplayStatus::RallyWaiting:
      // Without group data there is nothing to calculate, so the label keeps the text it already
      // has.
      if (!army->groupData) return TimeLabel->Text();
      // stateTS is a moment in milliseconds: at 100,000 with the clock at 70,000, there are 30
      // seconds left.
      time = TimeUtils::CombatFormatMS(army->groupData->stateTS - context.clock().GetTimeMS());
      break;
    case CmdrDisplayStatus::PotentionalCombat: time = BattleTimeLeftText(*army); break;
    case CmdrDisplayStatus::Harvesting: time = HarvestTimeLeftText(*army); break;
    default: break;
  }
  // An empty time stays empty, so the sentence never appears with a gap in it.
  return time.empty() ? time : Localizer::Substitute("ID_RECOVERY_UI_TIME_REMAINING_GENERIC", "time", time);
}

std::string CommanderRecoveryPopup::BattleTimeLeftText(const WorldShared::EntityData& army) {
  if (!army.groupData) return {};
  std::int64_t time = army.groupData->stateTS;
  // The army's own group may have no time set; the time then comes from the group it faces. If
  // that is missing too, nothing is shown.
  if (time <= 0) {
    const auto* opponent = RallyUtils::FindOpponentGroup(*WorldManager::PrimaryContinentContext(), army);
    if (!opponent || !opponent->groupData) return {};
    time = opponent->groupData->stateTS;
  }
  const std::int64_t millisLeft = time - Hux::Time::NowMS();
  // A moment that has passed gives an empty text, not a negative time.
  return millisLeft > 0 ? TimeUtils::GameFormatMS(millisLeft) : "";
}

std::string CommanderRecoveryPopup::HarvestTimeLeftText(const WorldShared::EntityData& army) {
  const auto& context = *WorldManager::PrimaryContinentContext();
  const WorldShared::EntityData* harvester = &army;
  // The army may harvest on its own or as a participant in a group. In the second case the group
  // is the one harvesting, so it is looked up by the army's position and id.
  if (!HarvestUtils::IsHarvesting(context, army)) {
    harvester = RallyUtils::FindGroupWithParticipant(context, army.pos.next, army.eid);
    if (!harvester || !HarvestUtils::IsHarvesting(context, *harvester)) return {};
  }
  return TimeUtils::GameFormatSeconds(HarvestUtils::GetSecondsRemaining(context, *harvester));
}

// ---- Buttons

void CommanderRecoveryPopup::OnCommanderConfirmed() {
  if (!AcceptsTaps()) return;
  const auto showRefusal = [](const char* reason) {
    AudioError::Play();
    FloatingTextManager::SpawnTextUI(reason);
  };
  const Entity army = SelectedArmy();
  // A commander without an army on the map counts as being at home and passes this check.
  if (army && !WorldShared::EntityUtils::IsEntityAtHome(*WorldManager::PrimaryContinentContext(), *army)) {
    return showRefusal("ID_HEAL_ERR_IN_NOT_HOME");
  }
  const std::int32_t slot = ClientCommanderUtils::GetAvailableSlotNumber();
  // Slot numbers start at 1, so 0 means that every slot is taken.
  if (slot == 0) return showRefusal("ID_NO_SLOTS_AVAILABLE");
  AudioSelect::Play();
  const auto command = std::make_shared<Zindle::Commander::StartRecovery>(selectedCommander->commanderId, slot);
  // The popup may be closed before the reply arrives, so the reply holds a reference that can be
  // checked, not a plain pointer.
  command->onReply = [popup = engine::Ref<CommanderRecoveryPopup>(this)] {
    if (popup) popup->m_pendingRefresh = false;
  };
  // Holds the result of sending the command until the reply or the next change of the commanders
  // clears it.
  m_pendingRefresh = ZindleManager::TryCommand(command);
}

void CommanderRecoveryPopup::OnFind() {
  if (!AcceptsTaps()) return;
  // The army is looked up at the moment of the tap, as it may have left the map since the button
  // was set; the player then gets a message.
  if (const Entity army = SelectedArmy()) {
    ReactiveViewLayer::Dispatcher::Dispatch(SelectAndFollowEntity{army->eid});
    // Closes every popup, so that the map with the followed army is in view.
    CloseAllPopups();
  } else {
    FloatingTextManager::SpawnTextUI("ID_HEAL_ERR_IN_NOT_HOME");
  }
}

void CommanderRecoveryPopup::OnGateDefender() {
  if (!AcceptsTaps()) return;
  // The gate is one of two building names, chosen by the player's side.
  HomeMapController::RegionFindItem(BySide("GateTehlani", "GateKovant"), "building");
}

void CommanderRecoveryPopup::OnSpeedup() {
  if (!AcceptsTaps()) return;
  // If the army is already gone there is nothing to speed up, and the tap has no effect.
  if (const Entity army = SelectedArmy()) {
    ItemSelectorPopup::Open(std::make_shared<ArmyMoveSpeedISDP>(army->eid, WorldManager::PrimaryContinentContext()));
  }
}
