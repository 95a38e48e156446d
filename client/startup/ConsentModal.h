#pragma once

#include <cstdint>
#include <vector>

#include "client/sdk/login/TosManager.h"
#include "client/startup/AgeSlider.h"
#include "client/ui/kit/CheckboxWithText.h"
#include "client/ui/kit/NoxModal.h"

namespace WylApp {

// A page of what the player has to know, to read and to agree to. It closes once he has. The first one may also ask how
// old he is: who is too young can agree to nothing, and gets no further.
class ConsentModal : public NoxModal {
 public:
  using Messages = std::vector<Hux::Zentro::TosManager::TOSMessage>;
  struct InitInfo {
    Messages messages;
    Hux::Action<> callback;
    std::int32_t ageGate = 0;  // the least age; 0: it does not matter here
  };

  static Hux::WindowInfoPtr Open(InitInfo info) { return Show<ConsentModal>(std::move(info)); }

  void SetupWindow() override;
  void OnClickBackground(SceneObject*) override {}
  bool CanGoBack() override { return false; }

  static void describe(auto& type) {
    Fields<&ConsentModal::Title, &ConsentModal::TabGrid, &ConsentModal::CtaGrid, &ConsentModal::ContentGrid,
           &ConsentModal::ScrollView, &ConsentModal::CheckBoxWithTextPrefab, &ConsentModal::Age>(type);
  }

 private:
  void AddMessage(const std::string& token, bool hasCheckbox);
  void AddLink(const char* label, const std::string& url, const char* from);
  const char* Missing() const;
  void RefreshButton();
  void OnToggle(bool) { RefreshButton(); }
  void OnAccept();
  void LockOut();

  engine::Ref<AgeSlider> Age;  // absent where nobody is asked
  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<SceneObject> TabGrid, ContentGrid, CheckBoxWithTextPrefab;
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<CTAButton> button;
  Hux::Action<> callback;
  std::int32_t ageGate_ = 0;
  std::vector<engine::Ref<CheckboxWithText>> consentCheckboxes;
};

}  // namespace WylApp
