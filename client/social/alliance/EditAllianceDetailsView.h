#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/social/alliance/AllianceDetails.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/TapPause.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/controls/TextInput.h"

struct EditAllianceDetailsProps : ReactiveViewLayer::GameObjectProperties {
  enum class EditMode { Create, Edit };

  AllianceDetails initialDetails;  // only read at the first render
  std::string confirmLabel;
  Hux::Action<const AllianceDetails&> onConfirm;
  EditMode editMode = EditMode::Create;
};

// The form for founding or editing an alliance.
class EditAllianceDetailsView : public ReactiveViewLayer::View<EditAllianceDetailsProps> {
 public:
  using EditMode = Properties::EditMode;

  explicit EditAllianceDetailsView(const Properties& properties)
      : originalDetails(properties.initialDetails), currentDetails(properties.initialDetails) {}

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  AllianceDetails& GetCurrentDetails() { return currentDetails; }

 private:
  CTAButtonProperties ConfirmButton();
  void Change(void (AllianceDetails::*change)());
  void OnTextChanged();
  void OnAllianceUpdated(const std::shared_ptr<Hux::Zentro::Alliance>&) { MarkDirty(); }  // the price may have changed
  void OnSwapTapped();
  void OnBadgeConfirmed(std::int32_t badgeId);
  void OnConfirm();

  const AllianceDetails originalDetails;
  AllianceDetails currentDetails;
  TapPause pause;  // the button that confirms a badge is where the form has its own
  ReactiveViewLayer::Child<toolkit::TextInput> allianceTagField{this, "AllianceTagField"};
  ReactiveViewLayer::Child<toolkit::TextInput> allianceNameField{this, "AllianceNameField"};
  ReactiveViewLayer::Child<toolkit::TextInput> allianceMessageField{this, "AllianceMessageField"};
};

// The screen for founding an alliance.
class CreateAllianceControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnConfirm(const AllianceDetails& details);
  void Create(const AllianceDetails& details);

  bool isBusy = false;  // a request is pending
};

// The screen for editing the player's own alliance.
class EditAllianceControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnConfirm(const AllianceDetails& details);

  std::optional<AllianceDetails> initialDetails;  // with which the form opened; empty before
  bool isBusy = false;
};
