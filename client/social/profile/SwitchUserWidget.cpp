/*
 * Fills a card that offers the player the other faction. FirstStyle is for a player with no
 * account there, and SecondStyle shows the name, level and continent of the existing one. In both,
 * a press goes through OnPress, which shows the waiting state and calls the callback made in
 * Populate, and that leads to CreateNewUser. A successful switch disconnects the client, while a
 * failure ends the waiting state and opens an error dialog.
 */
#include "client/social/profile/SwitchUserWidget.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/PlayerDataManager.h"
#include "client/startup/AccountSelectDataManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

using engine::SceneObject;
using Hux::Zentro::Hub;

// `label` is a path below the widget, with slashes between the levels, and must lead to a Label.
static void SetLabel(const SceneObject& widget, const char* label, const std::string& text) {
  widget.Find(label)->Get<toolkit::Label>()->SetText(text);
}

static void SetCommander(const SceneObject& widget, const std::string& picture) {
  widget.Find("Commander_Texture")->Get<Hux::UITextureRef>()->SetBaseTexturePath(picture);
}

static std::string HeaderOf(const std::string& faction) {
  return Hux::Localizer::Substitute("ID_CHOOSE_FACTION_SWITCH", "faction",
                                    engine::ToUpper(PlayerFaction::Name(faction)));
}

// The spinner is also the record that a switch is under way: OnPress reads its state, so no
// separate flag is kept.
static void SetWaiting(const SceneObject& widget, bool isWaiting) {
  widget.Find("SecondStyle/ButtonContainer")->SetActive(!isWaiting);
  widget.Find("Highlight")->SetActive(isWaiting);
  widget.Find("Spinner")->SetActive(isWaiting);
}

void SwitchUserWidget::Populate(SceneObject& widget, const std::string& faction, const AccountSelectData* account) {
  const std::string commander = PlayerFaction::IsTehlani(faction) ? defaultTehlaniCommander : defaultKovantCommander;
  // Holds a Ref because the window may close before the answer arrives. The error is shown even
  // then; just the reset of the card is skipped.
  const auto switchFaction = [widget = engine::Ref(&widget)](const std::string& chosenFaction) {
    CreateNewUser(chosenFaction, [widget](const std::string& error) {
      if (widget) SetWaiting(*widget, /*isWaiting=*/false);
      GenericModal::Open({.title = "ID_ERROR", .msg = error, .leftButtonText = "ID_UI_OK"});
    });
  };
  // Counts the current account too: 2 if the other faction has one as well, otherwise 1.
  Init(widget, account ? 2 : 1);
  if (account) return PopulateAsSlotB(widget, *account, commander, faction, switchFaction);
  SetCommander(widget, commander);
  PopulateAsSlotB(widget, faction, switchFaction);
}

// The two conditions are opposites, so exactly one style is visible.
void SwitchUserWidget::Init(SceneObject& widget, std::size_t accountCount) {
  widget.Find("FirstStyle")->SetActive(accountCount <= 1);
  widget.Find("SecondStyle")->SetActive(accountCount > 1);
}

void SwitchUserWidget::PopulateAsSlotB(SceneObject& widget, const std::string& faction, const OnPressed& onPressed) {
  AddHeader(widget, faction);
  AddButton(widget, faction, onPressed);
}

void SwitchUserWidget::PopulateAsSlotB(SceneObject& widget, const AccountSelectData& account,
                                       const std::string& commander, const std::string& faction,
                                       const OnPressed& onPressed) {
  SetLabel(widget, "SecondStyle/Label_Name", account.name);
  // The text id ends with the faction in capitals, so each faction has its own wording for the
  // level.
  SetLabel(widget, "SecondStyle/Label_Level",
           Hux::Localizer::Substitute("ID_STRONGHOLD_LEVEL_LOADING_" + engine::ToUpper(faction), "level",
                                      account.gameStats.cul));
  SetLabel(widget, "SecondStyle/Label_Continent",
           Hux::Localizer::Substitute("ID_CONTINENT_LOADING", "id", account.cid));
  AddHeader(widget, faction);
  // Repeats the header's text, because AddHeader writes to FirstStyle, which is hidden in this
  // case.
  SetLabel(widget, "SecondStyle/Label_Title", HeaderOf(faction));
  SetLabel(widget, "SecondStyle/Level/Level_Number", std::to_string(account.levelrewards.xp.last_awarded_level));
  SetCommander(widget, commander);
  // This style has a button of its own, whereas the other one reacts to a press anywhere on the
  // card.
  CTAButton* change = StyleGuide::AddCtaButton(*widget.Find("SecondStyle/ButtonContainer")->Get<toolkit::Widget>());
  change->Owner().SetName("SwitchFaction");
  change->SetMode(CTAButton::Mode::OneLine);
  change->SetState("ID_SWITCH_FACTION");
  change->SetOnClickCallback([&widget, faction, onPressed] { OnPress(widget, faction, onPressed); });
}

void SwitchUserWidget::AddHeader(SceneObject& widget, const std::string& faction) {
  SetLabel(widget, "FirstStyle/Label_Header", HeaderOf(faction));
}

void SwitchUserWidget::AddButton(SceneObject& widget, const std::string& faction, const OnPressed& onPressed) {
  // The listener sits on the card itself, so the pressed object it passes on is the one below
  // which OnPress finds the spinner. The handler is assigned, so filling the card again replaces
  // it.
  toolkit::Listener::Get(widget).onClick =
      AudioClick::Add([faction, onPressed](SceneObject* pressed) { OnPress(*pressed, faction, onPressed); });
}

void SwitchUserWidget::OnPress(SceneObject& widget, const std::string& faction, const OnPressed& onPressed) {
  // Ignores further presses until the first one is answered, so one switch can't be requested
  // twice from this card.
  if (widget.Find("Spinner")->IsActive()) return;
  // Set before the callback runs; a failure reported at once would otherwise be followed by a
  // waiting state that nothing ends.
  SetWaiting(widget, /*isWaiting=*/true);
  onPressed(faction);
}

void SwitchUserWidget::CreateNewUser(const std::string& faction, const Hux::Action<const std::string&>& onFailed) {
  // Blocks input during the switch. The callback removes the blocker first, on success as well as
  // on failure.
  UIUtils::AddBlocker();
  const auto onSwitched = [onFailed](const std::string& error, const auto*) {
    UIUtils::RemoveBlocker();
    // An empty error means success. onFailed isn't called then, so the card keeps its waiting
    // state while the client disconnects.
    if (error.empty()) return Hub::Instance()->Disconnect(false);
    if (onFailed) onFailed(error);
  };
  Hub::Find<PlayerDataManager>()->SwitchFaction(faction, "NUE", "nue", onSwitched);
}
