#pragma once

#include "client/ui/kit/NoxPopup.h"
#include "toolkit/text/Label.h"

// Links to the terms of use, and to other pages that are required by law.
class LegalPopup : public NoxPopup {
 public:
  struct InitInfo {};

  static void Open() { Show<LegalPopup>(InitInfo{}, ""); }

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&LegalPopup::OptionalButton, &LegalPopup::PrimaryLabel, &LegalPopup::ClientInfo>(type);
    type.method("OnTerms", &LegalPopup::OnTerms);
    type.method("OnPrivacy", &LegalPopup::OnPrivacy);
    type.method("OnAdChoices", &LegalPopup::OnAdChoices);
    type.method("OnAttributions", &LegalPopup::OnAttributions);
    type.method("OnOptional", &LegalPopup::OnOptional);
  }

 private:
  void OnTerms();
  void OnPrivacy();
  void OnAdChoices();
  void OnAttributions();
  void OnOptional();  // opens the extra pages that some countries require

  engine::Ref<engine::SceneObject> OptionalButton;
  engine::Ref<toolkit::Label> PrimaryLabel;  // the text on OptionalButton
  engine::Ref<toolkit::Label> ClientInfo;
};
