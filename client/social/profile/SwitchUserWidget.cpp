#include "client/social/profile/SwitchUserWidget.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/PlayerDataManager.h"
#include "client/startup/AccountSelectDataManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

using engine::SceneObject;
using Hux::Zentro::Hub;

void SwitchUserWidget::Populate(SceneObject& widget, const std::string& faction, const AccountSelectData* account) {
  const std::string side = PlayerFaction::Name(faction);
  widget.Find("Commander_Texture")
      ->Get<Hux::UITextureRef>()
      ->SetBaseTexturePath(PlayerFaction::IsTehlani(faction) ? defaultTehlaniCommander : defaultKovantCommander);
  widget.Find("Label_Name")->Get<toolkit::Label>()->SetText(account && !account->name.empty() ? account->name : side);

  const std::string where = account
                                ? Hux::Localizer::Substitute("ID_STRONGHOLD_LEVEL_LOADING_" + engine::ToUpper(faction),
                                                             "level", account->gameStats.cul) +
                                      ", " + ContinentText(account->cid)
                                : "";
  widget.Find("Label_Level")->Get<toolkit::Label>()->SetText(where);

  SceneObject* level = widget.Find("Level");
  level->SetActive(account != nullptr);
  if (account) {
    const int number = account->levelrewards.xp.last_awarded_level;
    level->Find("Level_Number")->Get<toolkit::Label>()->SetText(std::to_string(number));
  }

  const engine::Ref<SceneObject> button = widget.Find("Button");
  const engine::Ref<SceneObject> spinner = widget.Find("Spinner");
  button->GetInChildren<toolkit::Label>(true)->SetText(
      Hux::Localizer::Substitute("ID_CHOOSE_FACTION_SWITCH", "faction", side));
  const auto wait = [button, spinner](bool isWaiting) {
    if (!button) return;
    button->SetActive(!isWaiting);
    spinner->SetActive(isWaiting);
  };
  const auto go = [wait, faction](bool isSure) {
    if (!isSure) return;
    wait(true);
    CreateNewUser(faction, [wait](const std::string& error) {
      wait(false);
      GenericModal::Open({.title = "ID_ERROR", .msg = error, .leftButtonText = "ID_UI_OK"});
    });
  };
  toolkit::Listener::Get(*button).onClick = AudioClick::Add([go, isNew = !account](SceneObject*) {
    GenericModal::Open({.title = "ID_SWITCH_FACTION",
                        .msg = isNew ? "ID_SWITCH_FACTION_NEW" : "ID_SWITCH_FACTION_BACK",
                        .leftButtonText = "ID_SWITCH",
                        .rightButtonText = "ID_CANCEL"},
                       go);
  });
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
