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
  const auto setLabel = [&widget](const char* label, const std::string& text) {
    widget.Find(label)->Get<toolkit::Label>()->SetText(text);
  };
  const std::string header =
      Hux::Localizer::Substitute("ID_CHOOSE_FACTION_SWITCH", "faction", engine::ToUpper(PlayerFaction::Name(faction)));
  widget.Find("Commander_Texture")
      ->Get<Hux::UITextureRef>()
      ->SetBaseTexturePath(PlayerFaction::IsTehlani(faction) ? defaultTehlaniCommander : defaultKovantCommander);
  widget.Find("FirstStyle")->SetActive(!account);
  widget.Find("SecondStyle")->SetActive(account != nullptr);
  setLabel("FirstStyle/Label_Header", header);

  const engine::Ref<SceneObject> button = widget.Find("SecondStyle/ButtonContainer");
  const engine::Ref<SceneObject> highlight = widget.Find("Highlight");
  const engine::Ref<SceneObject> spinner = widget.Find("Spinner");
  const auto setWaiting = [button, highlight, spinner](bool isWaiting) {
    if (!button) return;
    button->SetActive(!isWaiting);
    highlight->SetActive(isWaiting);
    spinner->SetActive(isWaiting);
  };
  const auto onPress = [setWaiting, spinner, faction] {
    if (spinner->IsActive()) return;
    setWaiting(true);
    CreateNewUser(faction, [setWaiting](const std::string& error) {
      setWaiting(false);
      GenericModal::Open({.title = "ID_ERROR", .msg = error, .leftButtonText = "ID_UI_OK"});
    });
  };
  if (!account) {
    toolkit::Listener::Get(widget).onClick = AudioClick::Add([onPress](SceneObject*) { onPress(); });
    return;
  }
  setLabel("SecondStyle/Label_Title", header);
  setLabel("SecondStyle/Label_Name", account->name);
  setLabel("SecondStyle/Label_Level",
           Hux::Localizer::Substitute("ID_STRONGHOLD_LEVEL_LOADING_" + engine::ToUpper(faction), "level",
                                      account->gameStats.cul));
  setLabel("SecondStyle/Label_Continent", Hux::Localizer::Substitute("ID_CONTINENT_LOADING", "id", account->cid));
  setLabel("SecondStyle/Level/Level_Number", std::to_string(account->levelrewards.xp.last_awarded_level));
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
