/*
 * Opens a modal that lists tags with their descriptions, and a button if one is wanted. Open packs
 * its arguments into a shared InitInfo and passes it to the window manager; SetupWindow reads it
 * back, adds a row per tag, sizes the list to fit and sets up the button. A click on the button
 * closes the window and then runs the caller's callback.
 */
#include "client/ui/kit/NoxTagsModal.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxTag.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/Resources.h"

REGISTER_CLASS(NoxTagsModal, NoxModal);

Hux::WindowInfoPtr NoxTagsModal::Open(const std::string& title, const std::vector<std::string>& tags,
                                      const std::string& ctaLabel, const Hux::Action<>& ctaCb) {
  auto info = std::make_shared<InitInfo>();
  info->sourceName = "NoxTagsModal.Open";
  info->title = title;
  info->tags = tags;
  info->ctaLabel = ctaLabel;
  info->ctaCb = ctaCb;
  AudioClick::Play();
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "NoxTagsModal", info);
}

void NoxTagsModal::SetupWindow() {
  const auto info = Window::InitInfo<NoxTagsModal::InitInfo>();
  Title->SetText(info->title);
  engine::SceneObject* row = engine::resources::LoadTemplate(NoxTagRow::prefabPath);
  constexpr int kMaxHeight = 480, kGap = 8;
  constexpr int kBorder = 8;  // width of the border in which the list fades out
  // Each row below adds a gap, one more than there are between rows, so one is taken off in
  // advance. Rows of 90 and 110 give 8 + 98 + 118 = 224: both rows, one gap and two borders.
  int height = 2 * kBorder - kGap;
  for (const std::string& tag : info->tags) {
    auto* tagRow = Hux::Util::AddChild(&TagTable->Owner(), row)->Get<NoxTagRow>();
    tagRow->Initialize(tag);
    height += tagRow->height() + kGap;
  }
  // Beyond 480, further rows no longer make the list taller.
  TagList->SetHeight(std::clamp(height, 1, kMaxHeight));
  // OnCTAButtonClicked calls the callback without a check and relies on this condition.
  const bool hasButton = !info->ctaLabel.empty() && info->ctaCb;
  CtaContainer->Owner().SetActive(hasButton);
  if (hasButton) {
    CTAButton* button = StyleGuide::AddCtaButton(*CtaContainer);
    button->SetMode(CTAButton::Mode::OneLine);
    button->SetOnClickCallback({this, &NoxTagsModal::OnCTAButtonClicked});
    button->SetState(info->ctaLabel, {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  }
  NoxModal::SetupWindow();
}

void NoxTagsModal::OnCTAButtonClicked() {
  // Copied before the window closes, so that the call below doesn't depend on the window's init
  // info still being there.
  const Hux::Action<> callback = Window::InitInfo<NoxTagsModal::InitInfo>()->ctaCb;
  CloseWindow();
  callback();
}
