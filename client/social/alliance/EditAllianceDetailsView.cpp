/*
 * Implements the form for an alliance's details and the two screens around it, for founding and
 * for editing. The form keeps the original details and a working copy, which text fields, toggles
 * and the badge editor change. Confirming hands the copy to the screen, which checks it, sends it
 * to the AlliancesManager and closes itself on success. Each screen allows one pending request at
 * a time.
 */
#include "client/social/alliance/EditAllianceDetailsView.h"

#include <cctype>

#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/RefusalText.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/alliance/EditAllianceBadgeControllerView.h"
#include "client/social/AllianceBadge.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/ReactPopup.h"

using Hux::Zentro::Alliance;
using Hux::Zentro::AlliancesDB;
using Hux::Zentro::AlliancesManager;
using ReactiveViewLayer::ElementPtr;

// ---- The form

ElementPtr EditAllianceDetailsView::Render() {
  auto root = GetComponentRoot();
  auto form = root->Add(Prefab("EditAllianceDetailsWidget", "UI/SharedComponents/EditAllianceDetailsWidget"));
  // Only binds the text fields. ComponentDidMount fills them once, so that rendering again does
  // not overwrite what the player has typed.
  for (const char* field : {"AllianceTagField", "AllianceNameField", "AllianceMessageField"}) form->Add(Bind(field));
  form->Add(Bind("IconContainer"))->Add(AllianceBadgeView::Element({.badgeId = currentDetails.badgeId}));

  const auto addButton = [&](const char* container, const char* id, std::string label, Hux::Action<> onClick) {
    form->Add(Bind(container))
        ->Add(CTAButtonView::OneLineContainerSized(
            id,
            {.label1 = std::move(label), .color = CTAButton::StyleColor::Secondary, .onClick = std::move(onClick)}));
  };
  const auto makeOnClick = [this](void (AllianceDetails::*change)()) {
    // Holds a Ref and checks it, because the click handler may outlive the view.
    return [self = engine::Ref(this), change] {
      if (self) self->Change(change);
    };
  };
  addButton("SwapButtonContainer", "SwapButton", "ID_SWAP", {this, &EditAllianceDetailsView::OnSwapTapped});
  addButton("RecruitmentButtonContainer", "RecruitmentButton",
            currentDetails.isPublic() ? "ID_ALLIANCE_PUBLIC" : "ID_ALLIANCE_PRIVATE",
            makeOnClick(&AllianceDetails::TogglePublic));
  addButton("MinChaseScoreButtonContainer", "MinChaseScoreButton", std::to_string(currentDetails.minChaseScore),
            makeOnClick(&AllianceDetails::CycleMinChaseScore));
  addButton("AvEToggleContainer", "AvEToggle",
            currentDetails.aveAnyoneKickoff ? "ID_AVE_KICKOFF_TOGGLE_MIN" : "ID_AVE_KICKOFF_TOGGLE_MAX",
            makeOnClick(&AllianceDetails::ToggleKickoff));
  form->Add(Bind("ConfirmButtonContainer"))->Add(CTAButtonView::Element("ConfirmButton", ConfirmButton()));
  return root;
}

// Returns the button that confirms the form. It shows the price if the alliance is renamed.
CTAButtonProperties EditAllianceDetailsView::ConfirmButton() {
  CTAButtonProperties button;
  button.label1 = props->confirmLabel;
  button.mode = CTAButton::Mode::OneLineWithIcon;
  button.useContainerBounds = true;
  button.onClick = {this, &EditAllianceDetailsView::OnConfirm};
  // Another officer may have used up the free changes since the form opened.
  const auto alliance = props->editMode == EditMode::Edit ? AllianceUtils::GetLocalAlliance() : nullptr;
  // Founding has no alliance to compare with and so never shows a price here. The number of free
  // edits comes from the current alliance, not from the details at opening.
  if (!alliance || AllianceUtils::GetNumFreeEdits(*alliance) > 0) return button;
  const auto price = AllianceDetails::RenameCost();
  // Compares with the details at opening and with the current alliance. If the form opened with
  // "Friends" and the player typed "Old friends", the price shows while the alliance is called
  // "Good friends", but vanishes once it is itself called "Old friends". An empty price must
  // return here, since front() is used below.
  if (price.empty() || !currentDetails.IsRenamed(originalDetails, *alliance)) return button;
  button.mode = CTAButton::Mode::TwoLinesWithIcon;
  button.label2 = std::to_string(price.front().quantity);
  button.icon = RulesFacade::Instance()
                    .GetDisplayableGood(price.front().type, price.front().data, {})
                    ->IconPath(LocalPlayerUtils::Faction());
  // EditAllianceControllerView plays its own sounds for a paid change: AudioSpend on success,
  // AudioError on a refusal or a lack of funds.
  button.disableAudio = true;
  return button;
}

void EditAllianceDetailsView::ComponentDidMount() {
  const auto* alliances = AlliancesManager::Instance();
  // Without a manager or its config, the character limits below are 0.
  const auto config = alliances ? alliances->DB.config : nullptr;
  const auto fill = [&](toolkit::TextInput& field, const std::string& text, std::int32_t limit) {
    field.characterLimit = limit;
    field.SetValue(text);
    // Attached after the value is set, so that filling a field cannot call OnTextChanged. That
    // reads all three fields, and would replace details with the contents of fields not filled
    // yet.
    field.onChange += {this, &EditAllianceDetailsView::OnTextChanged};
  };
  // Only ASCII letters, digits and spaces, so that everybody can type the name.
  allianceNameField->validator = [](const std::string&, char32_t character) -> char32_t {
    // The range check must come first, because std::isalnum is undefined for values that do not
    // fit an unsigned char. Other characters, such as é (233), give 0.
    return character < 128 && (std::isalnum(static_cast<int>(character)) || character == ' ') ? character : 0;
  };
  fill(*allianceNameField, currentDetails.allianceName, config ? config->name_max_len : 0);
  fill(*allianceTagField, currentDetails.allianceTag, config ? config->tag_max_len : 0);
  fill(*allianceMessageField, currentDetails.allianceMessage, config ? config->msg_max_len : 0);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserAllianceUpdated, &EditAllianceDetailsView::OnAllianceUpdated);
}

// Applies one of the parameterless changes of AllianceDetails, such as TogglePublic, to the
// working copy. Rendering again updates the button's label.
void EditAllianceDetailsView::Change(void (AllianceDetails::*change)()) {
  (currentDetails.*change)();
  MarkDirty();
}

void EditAllianceDetailsView::OnTextChanged() {
  currentDetails.allianceName = allianceNameField->Value();
  currentDetails.allianceTag = allianceTagField->Value();
  currentDetails.allianceMessage = allianceMessageField->Value();
  MarkDirty();  // the price may have changed
}

void EditAllianceDetailsView::OnSwapTapped() {
  EditAllianceBadgeProps editor;
  // Starts from the working copy, so that a second swap continues from the badge chosen before.
  editor.initialBadgeId = currentDetails.badgeId;
  editor.onBadgeConfirmed = {this, &EditAllianceDetailsView::OnBadgeConfirmed};
  ReactPopup::Open<EditAllianceBadgeControllerView>("ID_EDIT_ALLIANCE_BADGE", "", HUDVisibilityFlags::Minimal,
                                                    HUDCurrencyFlags::Minimal, std::move(editor));
}

void EditAllianceDetailsView::OnBadgeConfirmed(std::int32_t badgeId) {
  currentDetails.badgeId = badgeId;
  // Begins before the editor closes and uncovers the form, so that the second tap of a double tap
  // finds the pause active in OnConfirm.
  pause.Begin();
  ReactPopup::Close<EditAllianceBadgeControllerView>();
  MarkDirty();
}

void EditAllianceDetailsView::OnConfirm() {
  // A tap during the pause is dropped, not delayed; the player has to tap again.
  if (!pause.IsActive()) props->onConfirm(currentDetails);
}

// ---- Founding an alliance

ElementPtr CreateAllianceControllerView::Render() {
  EditAllianceDetailsProps form;
  // Each render draws another badge, but the form copies its initial details only when
  // constructed, so the badge on screen does not change.
  form.initialDetails.badgeId = AllianceBadge::Random();
  form.confirmLabel = "ID_CREATE_ALLIANCE_BUTTON";
  form.onConfirm = {this, &CreateAllianceControllerView::OnConfirm};
  auto root = GetComponentRoot();
  root->Add(Element<EditAllianceDetailsView>("EditAllianceDetailsView", std::move(form)));
  return root;
}

void CreateAllianceControllerView::OnConfirm(const AllianceDetails& details) {
  if (!AllianceUtils::CanJoinAlliance()) return AllianceUtils::ShowCantJoinAllianceModal();
  // Also keeps the question below from opening while a request is pending.
  if (isBusy) return;
  if (!AllianceUtils::IsInAlliance()) return Create(details);
  // The answer comes later, so the callback holds its own copy of the details and a Ref to the
  // view, which may be gone by then.
  GenericModal::Open({.title = "ID_CREATE_ALLIANCE_CURRENTLY_IN_ONE_TITLE",
                      .msg = "ID_CREATE_ALLIANCE_CURRENTLY_IN_ONE_DESC",
                      .leftButtonText = "ID_OK",
                      .rightButtonText = "ID_CANCEL"},
                     [self = engine::Ref(this), details](bool isSure) {
                       if (isSure && self) self->Create(details);
                     });
}

void CreateAllianceControllerView::Create(const AllianceDetails& details) {
  // Tests and sets the flag in one step. OnConfirm has checked it already, but that may have been
  // before the player answered the question.
  if (std::exchange(isBusy, true)) return;
  const auto onReply = [self = engine::Ref(this)](const std::string& error, const AlliancesDB& db) {
    // Only the flag needs the view. The rest runs even if the screen is gone, because the reply
    // still has to be reported.
    if (self) self->isBusy = false;
    if (!error.empty()) return FloatingTextManager::SpawnTextUI(RefusalText(error, "ID_ALLIANCE_CREATE_ERR_"));
    if (!db.currentAlliance) return;
    AllianceUtils::NotifyJoined(db.currentAlliance->aid.Value());
    ReactPopup::Close<CreateAllianceControllerView>();
    ChatPopup::OpenAtAllianceDefault();
  };
  AlliancesManager::Instance()->CreateAlliance(details.ToAllianceCreateData(), onReply);
}

// ---- Editing the player's alliance

ElementPtr EditAllianceControllerView::Render() {
  auto root = GetComponentRoot();
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return root;  // the player has just been kicked out
  // Filled once, at the first render with an alliance. Later renders keep these values, so that
  // OnConfirm can tell what the player has changed from what other officers have.
  if (!initialDetails) initialDetails.emplace(*alliance);
  EditAllianceDetailsProps form;
  form.initialDetails = *initialDetails;
  form.confirmLabel = "ID_CONFIRM";
  form.onConfirm = {this, &EditAllianceControllerView::OnConfirm};
  form.editMode = EditAllianceDetailsView::EditMode::Edit;
  root->Add(Element<EditAllianceDetailsView>("EditAllianceDetailsView", std::move(form)));
  return root;
}

void EditAllianceControllerView::OnConfirm(const AllianceDetails& details) {
  // Read again, because the player may have been kicked out, or the alliance changed, since the
  // last render.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (isBusy || !alliance) return;
  auto data = details.ToAllianceCreateData();
  // Empty texts are not sent. Other officers may have changed the alliance in the meantime, and each new name costs
  // pearls, so only sends what the player has changed.
  if (data.name == initialDetails->allianceName || data.name == alliance->name) data.name.clear();
  // Suppose the form opened with tag MARSH and another officer has since made it REED. An
  // untouched MARSH is not sent, so REED survives, and a typed REED is not sent either, as it
  // would buy what is already there.
  if (data.tag == initialDetails->allianceTag || data.tag == alliance->tag) data.tag.clear();
  // Compared only with the text at opening, because a message does not count towards the price.
  if (data.msg == initialDetails->allianceMessage) data.msg.clear();
  // Must follow the clearing above: only a name or tag that is really sent costs something. A new
  // badge or join policy alone is free.
  const bool isPaid = (!data.name.empty() || !data.tag.empty()) && AllianceUtils::GetNumFreeEdits(*alliance) == 0;
  // Sends nothing if the player cannot pay. The form stays open with its contents while the store
  // opens.
  if (isPaid && !LocalPlayerUtils::CanAffordCost(AllianceDetails::RenameCost())) {
    AudioError::Play();
    return StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
  }
  // Set only after the last early return, because nothing but the reply resets it.
  isBusy = true;
  // Keeps isPaid as it was when the request was sent, since the free edits may have changed by the
  // time of the reply.
  const auto onReply = [self = engine::Ref(this), isPaid](const std::string& error, const AlliancesDB&) {
    // Reset after an error too. The form then stays open, and the player can correct the details
    // and confirm again.
    if (self) self->isBusy = false;
    if (!error.empty()) {
      AudioError::Play();
      return AllianceStore::ShowError(error, "ID_ALLIANCE_CREATE_ERR_");
    }
    if (isPaid) AudioSpend::Play();
    ReactPopup::Close<EditAllianceControllerView>();
  };
  AlliancesManager::Instance()->UpdateAlliance(data, onReply);
}
