#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/controls/Toggle.h"
#include "toolkit/text/Label.h"

// Lets developers choose how a new player begins: in the tutorial, or with a faction, a template and a continent.
class NewUserPopup : public Hux::Window {
 public:
  // Name, faction, template and continent, each empty if the backend decides; and whether to start with the tutorial.
  using CreateDelegate =
      Hux::Action<const std::string&, const std::string&, const std::string&, const std::string&, bool>;
  struct InitData {
    std::string title, startingText;
    CreateDelegate onConfirm;
  };
  static void Show(const std::string& title, const std::string& startingText, const CreateDelegate& onConfirm);

  void SetupWindow() override;

  static void describe(auto& type) {
    using Self = NewUserPopup;
    Fields<&Self::titleLabel, &Self::inputField, &Self::factionToggles, &Self::selectContinentButton,
           &Self::continentLabel, &Self::selectTemplateButton, &Self::templateLabel>(type);
    type.method("OnConfirm", &Self::OnConfirm);
    type.method("OnSelectContinent", &Self::OnSelectContinent);
    type.method("OnSelectTemplate", &Self::OnSelectTemplate);
  }

 protected:
  void OnUpdate() override;

 private:
  enum Choice { None = -1, Tutorial, Tehlani, Kovant };

  Choice ActiveToggle() const;
  void OnConfirm();
  void Create(Choice choice);
  void OnSelectContinent();
  void OnSelectTemplate();

  engine::Ref<toolkit::Label> titleLabel, continentLabel, templateLabel;
  engine::Ref<toolkit::TextInput> inputField;
  std::vector<engine::Ref<toolkit::Toggle>> factionToggles;  // in the order of Choice
  engine::Ref<engine::SceneObject> selectContinentButton, selectTemplateButton;
  InitData initData;
  std::string desiredCID, desiredTemplate;
};
