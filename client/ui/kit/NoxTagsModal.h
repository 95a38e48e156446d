#pragma once

#include <string>
#include <vector>

#include "client/ui/kit/NoxModal.h"
#include "client/ui/window/WindowInfo.h"
#include "toolkit/text/Label.h"

// Explains the tags of a unit or commander, with an optional button below them.
class NoxTagsModal : public NoxModal {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    std::string title;
    std::vector<std::string> tags;
    std::string ctaLabel;
    Hux::Action<> ctaCb;
  };

  // Has a button only if both a label and a callback are given.
  static Hux::WindowInfoPtr Open(const std::string& title, const std::vector<std::string>& tags,
                                 const std::string& ctaLabel = {}, const Hux::Action<>& ctaCb = {});

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&NoxTagsModal::Title, &NoxTagsModal::TagTable, &NoxTagsModal::TagList, &NoxTagsModal::CtaContainer>(type);
  }

 private:
  void OnCTAButtonClicked();

  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Widget> TagTable, TagList, CtaContainer;
};
