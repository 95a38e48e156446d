#pragma once

#include <cstdint>
#include <vector>

#include "client/sdk/login/TosManager.h"
#include "client/startup/AgeSlider.h"
#include "client/ui/kit/CheckboxWithText.h"
#include "client/ui/kit/NoxModal.h"

namespace WylApp {

// A page of terms that the player has to accept; it closes once they have. The first page may also ask for the player's
// age. Players who are too young can't accept or continue.
class ConsentModal : public NoxModal {
 public:
  using Messages = std::vector<Hux::Zentro::TosManager::TOSMessage>;
  struct InitInfo {
    Messages messages;
    Hux::Action<> callback;
    std::int32_t ageGate = 0;  // minimum age; 0: doesn't ask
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

  engine::Ref<AgeSlider> Age;  // hidden if the age isn't asked for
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
