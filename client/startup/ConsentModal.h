/*
 * Declares a window that takes its messages and callback through Open and can't be left by going
 * back or tapping the background. SetupWindow reads them, and OnAccept ends the window's work.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/sdk/login/TosManager.h"
#include "client/ui/kit/CheckboxWithText.h"
#include "client/ui/kit/NoxModal.h"

namespace WylApp {

// A page of terms, which closes once the player has accepted them.
class ConsentModal : public NoxModal {
 public:
  using Messages = std::vector<Hux::Zentro::TosManager::TOSMessage>;
  struct InitInfo {
    Messages messages;
    // Runs once the player has accepted, after CloseWindow was called.
    Hux::Action<> callback;
  };

  static Hux::WindowInfoPtr Open(InitInfo info) { return Show<ConsentModal>(std::move(info)); }

  void SetupWindow() override;
  void OnClickBackground(SceneObject*) override {}
  bool CanGoBack() override { return false; }

  static void describe(auto& type) {
    Fields<&ConsentModal::Title, &ConsentModal::TabGrid, &ConsentModal::CtaGrid, &ConsentModal::ContentGrid,
           &ConsentModal::ScrollView, &ConsentModal::CheckBoxWithTextPrefab>(type);
  }

 private:
  void AddMessage(const std::string& token, bool hasCheckbox);
  void AddLink(const char* label, const std::string& url, const char* from);
  void RefreshButton();
  // The new state isn't needed, because RefreshButton reads all checkboxes itself.
  void OnToggle(bool) { RefreshButton(); }
  void OnAccept();

  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Grid> CtaGrid;
  // TabGrid holds the links, and ContentGrid holds one copy of the prefab per message with a
  // token.
  engine::Ref<SceneObject> TabGrid, ContentGrid, CheckBoxWithTextPrefab;
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<CTAButton> button;
  Hux::Action<> callback;
  // Contains only rows that show a checkbox, so plain text never blocks the button.
  std::vector<engine::Ref<CheckboxWithText>> consentCheckboxes;
};

}  // namespace WylApp
