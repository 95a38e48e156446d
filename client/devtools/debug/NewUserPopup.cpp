/*
 * Collects how a new player should begin and hands it to the callback that was passed to Show. The
 * toggles are read afresh whenever the choice matters, while continent and template are kept in
 * members that the callbacks of the two selection popups update. SetupWindow resets those members
 * and fills the labels, so it has to run before the handlers.
 */
#include "client/devtools/debug/NewUserPopup.h"

#include <algorithm>

#include "client/core/runtime/SafeAction.h"
#include "client/devtools/debug/UserTemplateSelectPopup.h"
#include "client/rules/Factions.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/world/map/ContinentSelectPopup.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

REGISTER_CLASS(NewUserPopup, Hux::Window);

void NewUserPopup::Show(const std::string& title, const std::string& startingText, const CreateDelegate& onConfirm) {
  Window::Show(QueltWindowLayer::Popup(), "NewUserPopup", InitData{title, startingText, onConfirm});
}

void NewUserPopup::SetupWindow() {
  Window::SetupWindow();
  initData = Window::InitData<InitData>();
  desiredCID.clear();
  desiredTemplate = "Default";
  titleLabel->SetText(initData.title);
  inputField->SetValue(initData.startingText);
  inputField->onSubmit += {this, &NewUserPopup::OnConfirm};
  templateLabel->SetText("Template: " + desiredTemplate);
}

// The position of the first toggle that is on is the Choice: if that is the second one, the result
// is 1, Tehlani. Empty references are skipped but still take up a position.
NewUserPopup::Choice NewUserPopup::ActiveToggle() const {
  const auto active =
      std::ranges::find_if(factionToggles, [](const auto& toggle) { return toggle && toggle->Value(); });
  return active == factionToggles.end() ? None : static_cast<Choice>(active - factionToggles.begin());
}

void NewUserPopup::OnUpdate() {
  // Continent and template matter only with a faction, so None (-1) and Tutorial (0) both hide
  // their controls.
  const bool hasSide = ActiveToggle() > Tutorial;
  for (engine::SceneObject* part :
       {selectContinentButton.Get(), selectTemplateButton.Get(), &continentLabel->Owner(), &templateLabel->Owner()}) {
    part->SetActive(hasSide);
  }
}

void NewUserPopup::OnSelectContinent() {
  ContinentSelectPopup::Show(Hux::SafeAction::Wrap(this, [this](const std::string& continentId) {
    // An empty result keeps the earlier choice and its label.
    if (continentId.empty()) return;
    desiredCID = continentId;
    continentLabel->SetText("Continent: " + continentId);
  }));
}

void NewUserPopup::OnSelectTemplate() {
  UserTemplateSelectPopup::Show(Hux::SafeAction::Wrap(this, [this](const std::string& name) {
    if (name.empty()) return;
    desiredTemplate = name;
    templateLabel->SetText("Template: " + name);
  }));
}

void NewUserPopup::OnConfirm() {
  if (GetState() != State::Open) return;  // already confirmed
  // With no toggle on, the window closes without calling the delegate.
  if (const Choice choice = ActiveToggle(); choice != None) Create(choice);
  CloseWindow();
}

void NewUserPopup::Create(Choice choice) {
  // Indexed by Choice, so the order must match the enum, and None must not get here; OnConfirm
  // filters it out. The first name is only logged, since the tutorial passes empty strings.
  const char* const names[] = {"NUE", Factions::Tehlani, Factions::Kovant};
  const std::string side = names[choice];
  engine::log::Info("Picking {}.", side);
  const auto notify = [&](const std::string& faction, const std::string& startTemplate, const std::string& cid) {
    engine::NotifyAll("NewUserPopup.onConfirm", initData.onConfirm, inputField->Value(), faction, startTemplate, cid,
                      choice == Tutorial);
  };
  if (choice == Tutorial) {
    notify("", "", "");
  } else {
    notify(side, desiredTemplate, desiredCID);
  }
}
