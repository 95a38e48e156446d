#pragma once

#include <string>
#include <vector>

#include "client/ui/kit/NoxModal.h"
#include "client/ui/text/FontLocalizer.h"
#include "toolkit/scroll/ScrollView.h"

// For developers: shows how each language looks in each font.
class LocalizationModal : public NoxModal {
 public:
  using Fonts = std::vector<engine::Ref<Hux::FontLocalizer>>;
  struct InitInfo {
    std::vector<std::string> localizationTests;  // codes of languages
    Fonts fontTests;
  };

  static void Open(std::vector<std::string> languages, Fonts fonts);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&LocalizationModal::Title, &LocalizationModal::CtaGrid, &LocalizationModal::TextPrefab,
           &LocalizationModal::FontsGrid, &LocalizationModal::FontsScrollView>(type);
  }

 private:
  void OnLeftTapped();
  void OnRightTapped();
  void ShowPage();

  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<SceneObject> TextPrefab, FontsGrid;
  engine::Ref<toolkit::ScrollView> FontsScrollView;
  engine::Ref<CTAButton> leftButton, rightButton;
  InitInfo m_info;
  std::vector<engine::Ref<toolkit::Label>> m_fontLabels;  // one for each font
  int m_locIndex = -1;                                    // index of the current language; -1: the menu
};
