/*
 * Builds one of two bars, chosen by the view state: one for picking a squad, with its number,
 * participants, join button and arrows, or a single button that leads back to the player's own
 * map. Texts and conditions are worked out anew in each render from the properties and the config.
 * The buttons change nothing here themselves; they dispatch actions to the store.
 */
#include "client/modes-extra/ave/hud/AvEMapPreviewNavBarView.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

// This also runs after each update and sets the whole position, so an offset given to this object
// elsewhere would be overwritten.
void AvEMapPreviewNavBarView::ComponentDidMount() {
  refGameObject->SetLocalPosition({0, ScreenRatioManager::Instance().Bottom(), 0});
}

ElementPtr AvEMapPreviewNavBarView::Render() {
  auto root = GetComponentRoot();
  // Picking a squad also needs instanceData, because AddSquadSelect dereferences it unchecked. The
  // way back needs no run, so it is tested by state alone.
  const AvEViewState state = props->aveState->ViewState();
  if (state == AvEViewState::OtherSquad) {
    AddReturnToMap(*root);
  } else if (state == AvEViewState::TeamSelect && props->instanceData) {
    AddSquadSelect(*root);
  } else {
    engine::log::Error("Invalid ViewState for Preview: {}", engine::EnumName(state));
  }
  return root;
}

// ---- Before the player has joined

static std::string SquadNumberText(const AvE::InstanceData& instance) {
  // The text is empty as long as the manager or its data for this run is missing.
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  const auto run = runs ? runs->GetAvEData(instance.aveId) : nullptr;
  if (!run) return "";
  // The position in the list becomes a number that counts from 1: the third of five ids gives 3
  // and 5.
  const auto index = std::ranges::find(run->instanceIds, instance._id) - run->instanceIds.begin();
  return Localizer::Substitute("ID_AVE_INSTANCE_NAME_X_OF_Y", {{"number", std::to_string(index + 1)},
                                                               {"max", std::to_string(run->instanceIds.size())}});
}

static std::string ParticipantsText(const AvE::InstanceData& instance) {
  // Without a difficulty config the maximum is given as 0.
  const auto* difficulty = AvEUtils::GetDifficultyConfig(instance.aveConfigId);
  return Localizer::Substitute("ID_BASIC_RATIO",
                               {{"number1", std::to_string(instance.participants.size())},
                                {"number2", std::to_string(difficulty ? difficulty->participantCount : 0)}});
}

static CTAButtonProperties Button(const char* text, Hux::Action<> onClick) {
  return {.label1 = text, .color = CTAButton::StyleColor::Primary, .onClick = std::move(onClick)};
}

// The direction is a template argument so that each arrow can use a plain function pointer as its
// handler: -1 for left, 1 for right.
template <int direction>
static void SwitchMap() {
  AudioClick::Play();
  Dispatcher::Dispatch(AvE::SwitchMapPreview{direction});
}

void AvEMapPreviewNavBarView::AddSquadSelect(ViewElement& root) const {
  const AvEState& state = *props->aveState;
  // isRendering only switches the object on or off; the children are built in both cases.
  auto bar = root.Add(Prefab("AvEMapPreviewNavBar", "UI/SharedComponents/AvE/AvEMapPreviewNavBar",
                             GOP().SetActive(props->isRendering)));
  auto team = bar->Add(Bind("TeamInfo"));
  team->Add(Bind("PreviewTextLabel", GOP().SetLabelText(SquadNumberText(*props->instanceData))));
  team->Add(Bind("ParticipantCountLabel", GOP().SetLabelText(ParticipantsText(*props->instanceData))));
  auto status = bar->Add(Bind("Status"));
  status->Add(Bind("Title", GOP().SetLabelText(AvEUtils::GetViewStateTitle(state))));
  status->Add(Bind("Subtitle", GOP().SetLabelText(AvEUtils::GetViewStateSubtitle(state))));

  // Joining takes an unlocked feature, a completed probation period and at least one selected
  // commander. Otherwise the button stays visible in its disabled style.
  const bool canJoin = AvEUtils::IsFeatureUnlocked() && LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod() &&
                       !state.SelectedCommanderIds.empty();
  CTAButtonProperties join =
      Button("ID_AVE_MAP_PREVIEW_JOIN", [] { Dispatcher::Dispatch(AvE::JoinCurrentInstance()); });
  join.style = canJoin ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  auto buttons = bar->Add(Bind("NavButtons"));
  buttons->Add(Bind("JoinButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized("ConfirmButton", std::move(join)));
  // With a single squad, or before the data has arrived, there is nothing to switch to and both
  // arrows are hidden.
  const bool hasOthers = state.AvEData && state.AvEData->instanceIds.size() > 1;
  buttons->Add(Bind("NavLeft", GOP().SetActive(hasOthers).SetOnClick(&SwitchMap<-1>)));
  buttons->Add(Bind("NavRight", GOP().SetActive(hasOthers).SetOnClick(&SwitchMap<1>)));
}

// ---- Visiting other squads

void AvEMapPreviewNavBarView::AddReturnToMap(ViewElement& root) const {
  // Add returns the element it added, so the chain nests the button inside the container of the
  // template.
  root.Add(
          Prefab("AvEReturnToMap", "UI/SharedComponents/AvE/AvEReturnToMapWidget", GOP().SetActive(props->isRendering)))
      ->Add(Bind("ButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "LeaveButton", Button("ID_AVE_RETURN_TO_MAP", [] { Dispatcher::Dispatch(AvE::ReturnToMyInstance()); })));
}
