/*
 * Shows a celebration with a title, a subtitle and, if requested, the player's alliance. Open
 * packs these into an InitInfo, which SetupWindow reads once the base class has set up the screen.
 */
#include "client/progression/levelups/CelebrationModal.h"

#include "client/social/AllianceBadge.h"
#include "client/social/AllianceUtils.h"

REGISTER_CLASS(CelebrationModal, CelebrationScreen);

Hux::WindowInfoPtr CelebrationModal::Open(const std::string& title, const std::string& subText,
                                          bool wantsAllianceDisplay, const Hux::Action<>& closeCallback) {
  return Show("CelebrationModal", InitInfo{title, subText, wantsAllianceDisplay}, closeCallback);
}

void CelebrationModal::SetupWindow() {
  CelebrationScreen::SetupWindow();
  const auto* info = FindInitData<InitInfo>();
  // Without init data both texts keep their content.
  if (!info) return Alliance->SetActive(false);
  TitleText->SetText(info->title);
  SubtitleText->SetText(info->subText);
  // A player without an alliance sees no alliance part, even if it was requested.
  const auto alliance = info->wantsAllianceDisplay ? AllianceUtils::GetLocalAlliance() : nullptr;
  Alliance->SetActive(alliance != nullptr);
  if (!alliance) return;
  AllianceBadge::Create(*BadgeIcon, AllianceUtils::GetAllianceBadgeId(*alliance));
  AllianceName->SetText(AllianceUtils::GetAllianceTagName(*alliance));
}
