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

void SwitchUserWidget::Populate(SceneObject& widget, const std::string& faction, const AccountSelectData* account) {
  const auto write = [&widget](const char* label, const std::string& text) {
    widget.Find(label)->Get<toolkit::Label>()->SetText(text);
  };
  const std::string header =
      Hux::Localizer::Substitute("ID_CHOOSE_FACTION_SWITCH", "faction", engine::ToUpper(PlayerFaction::Name(faction)));
  widget.Find("Commander_Texture")
      ->Get<Hux::UITextureRef>()
      ->SetBaseTexturePath(PlayerFaction::IsTehlani(faction) ? defaultTehlaniCommander : defaultKovantCommander);
  widget.Find("FirstStyle")->SetActive(!account);
  widget.Find("SecondStyle")->SetActive(account != nullptr);
  write("FirstStyle/Label_Header", header);

  const engine::Ref<SceneObject> button = widget.Find("SecondStyle/ButtonContainer");
  const engine::Ref<SceneObject> highlight = widget.Find("Highlight");
  const engine::Ref<SceneObject> spinner = widget.Find("Spinner");
  const auto wait = [button, highlight, spinner](bool isWaiting) {
    if (!button) return;
    button->SetActive(!isWaiting);
    highlight->SetActive(isWaiting);
    spinner->SetActive(isWaiting);
  };
  const auto onPress = [wait, spinner, faction] {
    if (spinner->IsActive()) return;
    wait(true);
    CreateNewUser(faction, [wait](const std::string& error) {
      wait(false);
      GenericModal::Open({.title = "ID_ERROR", .msg = error, .leftButtonText = "ID_UI_OK"});
    });
  };
  if (!account) {
    toolkit::Listener::Get(widget).onClick = AudioClick::Add([onPress](SceneObject*) { onPress(); });
    return;
  }
  write("SecondStyle/Label_Title", header);
  write("SecondStyle/Label_Name", account->name);
  write("SecondStyle/Label_Level", Hux::Localizer::Substitute("ID_STRONGHOLD_LEVEL_LOADING_" + engine::ToUpper(faction),
                                                              "level", account->gameStats.cul));
  write("SecondStyle/Label_Continent", Hux::Localizer::Substitute("ID_CONTINENT_LOADING", "id", account->cid));
  write("SecondStyle/Level/Level_Number", std::to_string(account->levelrewards.xp.last_awarded_level));
  CTAButton* change = StyleGuide::AddCtaButton(*button->Get<toolkit::Widget>());
  change->Owner().SetName("SwitchFaction");
  change->SetMode(CTAButton::Mode::OneLine);
  change->SetState("ID_SWITCH_FACTION");
  change->SetOnClickCallback(onPress);
}

void SwitchUserWidget::CreateNewUser(const std::string& faction, const Hux::Action<const std::string&>& onFailed) {
  UIUtils::AddBlocker();
  const auto onSwitched = [onFailed](const std::string& error, const auto*) {
    UIUtils::RemoveBlocker();
    if (error.empty()) return Hub::Instance()->Disconnect(false);
    onFailed(error);
  };
  Hub::Find<PlayerDataManager>()->SwitchFaction(faction, "NUE", "nue", onSwitched);
}
