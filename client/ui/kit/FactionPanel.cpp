/*
 * Adapts the decoration of a panel to the local player's faction. OnCreate flips the background,
 * fades the effects in and, for a player who is not Kovant, exchanges the places of the hex and
 * noise bands. A separate check hides the effects inside lists with soft borders.
 */
#include "client/ui/kit/FactionPanel.h"

#include <utility>

#include "client/session/LocalPlayerUtils.h"
#include "toolkit/core/Panel.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/scroll/ScrollView.h"

REGISTER_CLASS(FactionPanel, engine::Component);

void FactionPanel::OnCreate() {
  if (!PanelSprite) PanelSprite = Owner().Get<toolkit::Sprite>();
  // Without a sprite the rest is skipped too, including the fade and the swap.
  if (!PanelSprite) return;
  const bool isKovant = LocalPlayerUtils::IsKovant();
  const toolkit::Flip flip = isKovant ? toolkit::Flip::Horizontally : toolkit::Flip::Vertically;
  PanelSprite->SetFlip(flip);
  if (GradientOverlay) GradientOverlay->SetFlip(flip);
  for (const auto& texture : {HexAnim, HexStatic, TehlaniNoise}) {
    if (texture) FadeInVfx(*texture);
  }
  if (!isKovant && HexAnim && HexStatic && TehlaniNoise) SwapBands();
}

// The effects are blended additively, so black is invisible.
void FactionPanel::FadeInVfx(toolkit::Widget& texture) {
  const engine::Color color = texture.GetColor();
  // Keeps the alpha, so the tween only has to raise the colour from black.
  texture.SetColor({0, 0, 0, color.a});
  toolkit::ColorTween::Begin(texture.Owner(), 0.5f, color);
}

void FactionPanel::SwapBands() {
  // Saved first, because the loop overwrites them. HexStatic stands for both hex bands: with tops
  // of 1 for it and 2 for the noise, both hexes end at 2 and the noise at 1.
  const float bottom = HexStatic->bottomAnchor.relative, top = HexStatic->topAnchor.relative;
  for (const auto& hex : {HexStatic, HexAnim}) {
    hex->bottomAnchor.relative = TehlaniNoise->bottomAnchor.relative;
    hex->topAnchor.relative = TehlaniNoise->topAnchor.relative;
  }
  TehlaniNoise->bottomAnchor.relative = bottom;
  TehlaniNoise->topAnchor.relative = top;
  // Comes last, so that no widget is reset while the anchors are only half exchanged.
  for (const auto& texture : {HexAnim, HexStatic, TehlaniNoise}) texture->ResetAnchors();
}

void FactionPanel::CheckForScrollViewCompatibility() {
  const auto* list = Owner().GetInParents<toolkit::ScrollView>();
  const toolkit::Panel* panel = list ? list->GetPanel() : nullptr;
  // Soft clipping with zero softness has no soft border, so the effects stay.
  if (panel && panel->clipping == toolkit::Panel::Clipping::SoftClip && panel->clipSoftness != engine::Vector2(0)) {
    TurnOffFancyStuff();
  }
}

void FactionPanel::TurnOffFancyStuff() {
  if (GradientOverlay) GradientOverlay->SetRendering(false);
  for (const auto& texture : {HexAnim, HexStatic, TehlaniNoise}) {
    if (texture) texture->SetRendering(false);
  }
}
