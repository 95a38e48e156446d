/*
 * Offers rewards side by side, lets the player pick one and reports that choice at most once. A
 * click on an option's button is checked by the option itself, which then calls back to the
 * window; the window stores the index, hides the buttons and plays an animation before it reports
 * and closes. If the window goes away earlier, unmounting reports instead. Both paths end in
 * NotifyChoice, whose flag drops a second report.
 */
#include "client/modes-extra/ave/screens/AvESelectBuffView.h"

#include <algorithm>

#include "client/army/units/UnitActions.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Random.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/motion/Tweens.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// Container names count from one, so index 0 is "BuffContainer1". Render binds these names and the
// animation finds the containers by them, so both must use this function.
static std::string BuffContainerAt(int index) { return "BuffContainer" + std::to_string(index + 1); }

// Falls back to the id if the unit has no config, so a label is never built from a null config.
static std::string NameOfUnit(const std::string& unitId) {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(unitId);
  return unit ? unit->FlavorName() : unitId;
}

// ---- Selection

void AvESelectBuffView::Open(Properties props) { ReactModalLite::Open<AvESelectBuffView>(std::move(props)); }

ElementPtr AvESelectBuffView::Render() {
  constexpr float kTopMargin = 44, kOptionSpacing = 340, kOptionsBelowCenter = 30;
  // Once an option is chosen, the header with its close button and the buttons of the options
  // disappear, and only the cards remain for the animation.
  const bool isChosen = selectedRewardIndex >= 0;
  auto root = GetComponentRoot();
  auto prompt = root->Add(Prefab("AvESelectBuffPrompt", "UI/Modals/AvESelectBuffPrompt"));
  auto top = prompt->Add(
      Bind("TopContainer", GOP().SetActive(!isChosen).SetLocalPosition({0, screen->Top() - kTopMargin, 0})));
  top->Add(Bind("ButtonClose", GOP().SetOnClick(this, &AvESelectBuffView::OnCloseClicked)));
  auto center = top->Add(Bind("ContainerCenter"));
  center->Add(Bind("Label1", GOP().SetLabelText(props->showUnlockHeader ? "ID_AVE_SELECT_UNLOCK_PROMPT_TITLE"
                                                                        : "ID_AVE_SELECT_BUFF_PROMPT_TITLE")));
  center->Add(Bind("Label2", GOP().SetLabelText(props->showUnlockHeader ? "ID_AVE_SELECT_UNLOCK_PROMPT_DESC"
                                                                        : "ID_AVE_SELECT_BUFF_PROMPT_DESC")));
  prompt->Add(Bind("Background", GOP().SetIsRendering(props->showCombatStyleBG)));
  for (int i = 0; const AvE::RewardOptionData& option : props->options) {
    AvESelectRewardOptionProperties optionProperties;
    optionProperties.iconStyle = UnitIconView::Style::ExtraLarge;
    optionProperties.instanceData = props->instanceData;
    optionProperties.data = option;
    optionProperties.showButton = !isChosen;
    // The index is captured by value because i changes with each pass. The view is checked before
    // use since the callback may outlive it.
    optionProperties.onSelected = [self = engine::Ref<AvESelectBuffView>(this), i] {
      if (self) self->OnRewardSelected(i);
    };
    // Centres the row around x = 0. Three options lie at -1, 0 and 1 times the spacing, so at
    // -340, 0 and 340; two lie at -170 and 170.
    const float fromCenter = static_cast<float>(i) - static_cast<float>(props->options.size() - 1) / 2;
    prompt
        ->Add(Bind(BuffContainerAt(i), GOP().SetLocalPosition({fromCenter * kOptionSpacing, -kOptionsBelowCenter, 0})))
        ->Add(Element<AvESelectRewardOptionView>("Option", std::move(optionProperties)));
    ++i;
  }
  return root;
}

void AvESelectBuffView::ComponentDidMount() {
  areAllOptionsInvalid_ = AreAllOptionsInvalid();
  Dispatcher::Dispatch(AvE::SelectBuffOpened());
}

// Reports the player's choice, however the window closes. If no option is useful to the player, reports a random one.
void AvESelectBuffView::ComponentWillUnmount() {
  // Covers a window that is closed while the animation still runs. If the animation has already
  // reported, this call has no effect. A close after a choice does not call onClosed.
  if (selectedRewardIndex >= 0) return NotifyChoice(selectedRewardIndex);
  if (props->onClosed) props->onClosed();
  // Runs after onClosed, so a listener can get both calls, in this order. The flag is false for an
  // empty list, so there is at least one option to draw from.
  if (areAllOptionsInvalid_) NotifyChoice(engine::random::Range(0, static_cast<int>(props->options.size())));
}

void AvESelectBuffView::NotifyChoice(int index) {
  // The flag is set before the callback runs, so even a callback that closes the window cannot
  // cause a second report. It is set even if there is no callback.
  if (engine::SetIfChanged(isChoiceReported_, /*value=*/true) && props->onRewardSelected)
    props->onRewardSelected(index);
}

bool AvESelectBuffView::AreAllOptionsInvalid() const {
  // The check for an empty list is needed because all_of is true for one. A single option in any
  // state other than BuffIneffective makes the result false.
  return !props->options.empty() && std::ranges::all_of(props->options, [&](const AvE::RewardOptionData& option) {
    return AvESelectRewardOptionView::GetDisplayState(props->instanceData.get(), option).id ==
           AvESelectRewardOptionView::DisplayStateID::BuffIneffective;
  });
}

void AvESelectBuffView::OnCloseClicked() {
  if (*window) (*window)->CloseWindow();
}

void AvESelectBuffView::OnRewardSelected(int index) {
  // A second tap can arrive before the redraw has removed the buttons. The first choice stands,
  // and only one animation is started.
  if (selectedRewardIndex >= 0) return;
  selectedRewardIndex = index;
  MarkDirty();
  Hux::Coroutines::Run(window->Get(), AnimateSelectedReward(index));
}

// Announces the gain, fades out the other options, then reports and closes. The config's delays
// separate these steps, so the listener hears of the choice only at the end unless the window
// closes sooner.
engine::Routine AvESelectBuffView::AnimateSelectedReward(int index) {
  const AvEBuffSelectConfig& config = AvEUIConfig::Instance().BuffSelectConfig;
  const AvE::RewardOptionData& option = props->options.at(index);
  WylGameplay::AudioManager::Play("ui_reward_claim");
  FloatingTextManager::SpawnTextUI(Localizer::Substitute("ID_AVE_BUFF_GAINED_SPECIFIC_TROOP")
                                       .Param("num", std::to_string(option.value))
                                       .Param("name", NameOfUnit(option.id))
                                       .Build(),
                                   {}, 0.5f, config.FloatingTextOffset, config.FloatingTextSize);
  co_await engine::Seconds(config.FadeOutDelay);
  for (int i = 0; i < static_cast<int>(props->options.size()); ++i) {
    // The path starts at the prompt's name in Render, so a change there must be made here too. The
    // chosen card is left visible.
    engine::SceneObject* container = refGameObject->Find("AvESelectBuffPrompt/" + BuffContainerAt(i));
    if (i != index && container) toolkit::AlphaTween::Begin(*container, config.FadeOutDuration, 0);
  }
  co_await engine::Seconds(config.CloseDelay);
  // Reports before closing, so the report does not wait for the window to be unmounted. The
  // unmounting then calls NotifyChoice again, which the flag ignores.
  NotifyChoice(index);
  if (*window) (*window)->CloseWindow();
}

// ---- Options

static AvESelectRewardOptionView::DisplayStateID ChooseDisplayState(const AvE::InstanceData* instance,
                                                                    const AvE::RewardOptionData& option) {
  using enum AvESelectRewardOptionView::DisplayStateID;
  // The order matters: an unlock is meant for a unit that the player may lack, so it must be
  // recognized before the check for an unlocked unit. A boost of a unit that the player lacks is
  // ineffective whatever its value, and a value below 1 is ineffective even for an unlocked unit.
  if (option.isUnlock) return UnlockNew;
  if (!AvEUtils::DoesLocalPlayerHaveUnitUnlocked(instance, option.id)) return BuffIneffective;
  return option.value < 1 ? UnlockIneffective : BuffUpgrade;
}

AvESelectRewardOptionView::DisplayState AvESelectRewardOptionView::GetDisplayState(
    const AvE::InstanceData* instance, const AvE::RewardOptionData& option) {
  const std::int32_t buff = AvEUtils::GetLocalPlayerBuff(instance, option.id);
  const std::int32_t base = AvEUtils::GetLocalPlayerBaseUnitLevel(instance, option.id);
  DisplayState state{.id = ChooseDisplayState(instance, option)};
  switch (state.id) {
    case DisplayStateID::UnlockNew:
    case DisplayStateID::UnlockUpgrade:
      state.buttonText = "ID_AVE_UNLOCK";
      // An unlock shows the level it leads to without the base level: a buff of 2 and a value of 3
      // give 5.
      state.labelText = Localizer::Substitute("ID_AVE_UNLOCK_NEW_OPTION", "new", buff + option.value);
      break;
    case DisplayStateID::BuffIneffective:
      state.buttonText = "ID_AVE_BOOST";
      state.buttonStyle = CTAButton::Style::Disabled;
      state.buttonColor = CTAButton::StyleColor::Secondary;
      state.labelText = Localizer::Substitute("ID_AVE_UPGRADE_LOCKED_OPTION", "amount", option.value);
      break;
    case DisplayStateID::UnlockIneffective:
      state.buttonText = "ID_SELECT";
      state.buttonStyle = CTAButton::Style::Disabled;
      state.labelText = Localizer::Substitute("ID_AVE_UNLOCK_INEFFECTIVE_OPTION", "current", base);
      break;
    case DisplayStateID::BuffUpgrade:
      state.buttonText = "ID_AVE_BOOST";
      // A boost shows the level before and after, base included: base 5, buff 2 and value 3 read
      // as 7 and 10.
      state.labelText = Localizer::Substitute("ID_AVE_UPGRADE_OPTION")
                            .Param("current", std::to_string(base + buff))
                            .Param("new", std::to_string(base + buff + option.value))
                            .Build();
      break;
  }
  return state;
}

ElementPtr AvESelectRewardOptionView::Render() {
  const AvE::RewardOptionData& option = props->data;
  const DisplayState state = GetDisplayState(props->instanceData.get(), option);

  UnitIconProperties icon;
  icon.unitId = option.id;
  icon.style = props->iconStyle;
  icon.showBorder = icon.showLevel = true;
  icon.showTroopDetailsButtonOnInfoModal = false;
  icon.isBuffed = icon.isDelta = !option.isUnlock;
  // A boost shows just its gain, marked as a delta. An unlock adds the present buff, so that the
  // icon agrees with the level in the label.
  icon.level = option.value;
  if (option.isUnlock) icon.level += AvEUtils::GetLocalPlayerBuff(props->instanceData.get(), option.id);
  icon.isAvailable = state.id != DisplayStateID::BuffIneffective;

  auto root = GetComponentRoot();
  auto card = root->Add(Prefab("AvESelectRewardOption", "UI/SharedComponents/AvE/AvESelectBuffWidget"));
  card->Add(Bind("IconContainer"))->Add(UnitIconView::Element("Icon", icon));
  auto labels = card->Add(Bind("LabelContainer"));
  labels->Add(Bind("TroopLabel", GOP().SetLabelText(NameOfUnit(option.id))));
  labels->Add(Bind("StatLabel", GOP().SetLabelText(state.labelText)));
  auto container = card->Add(Bind("ButtonContainer"));
  // The container is bound before this return, so the card keeps its layout nodes and merely lacks
  // the button.
  if (!props->showButton) return root;
  CTAButtonProperties button;
  button.label1 = state.buttonText;
  button.style = state.buttonStyle;
  button.color = state.buttonColor;
  // Bound even if the button has the disabled style, because OnSelectClicked tells the player why
  // the option cannot be taken.
  button.onClick = {this, &AvESelectRewardOptionView::OnSelectClicked};
  container->Add(CTAButtonView::OneLineContainerSized("Button", std::move(button)));
  return root;
}

void AvESelectRewardOptionView::OnSelectClicked() {
  constexpr int kTroopUnlockedDelayMS = 1200;
  // Works the state out again at the moment of the click instead of keeping the one from the last
  // render. The two ineffective states only show a text and return, so the window stays open and
  // nothing is chosen.
  const DisplayStateID displayState = ChooseDisplayState(props->instanceData.get(), props->data);
  if (displayState == DisplayStateID::BuffIneffective)
    return FloatingTextManager::SpawnTextUI("ID_AVE_TROOP_NOT_UNLOCKED");
  if (displayState == DisplayStateID::UnlockIneffective) {
    return FloatingTextManager::SpawnTextUI("ID_AVE_TROOP_ALREADY_HIGHER_LEVEL");
  }
  if (displayState == DisplayStateID::UnlockNew) {
    // The callback captures nothing, so it can fire after this view is gone. It is scheduled
    // before onSelected, which starts the animation that closes the window.
    Hux::Coroutines::SetTimeout([] { Dispatcher::Dispatch(TroopUnlocked()); }, kTroopUnlockedDelayMS);
  }
  if (props->onSelected) props->onSelected();
}
