/*
 * Keeps the look of the vignette behind a building's window. The color and texture indices are
 * static and outlive a controller, while the resolved color and texture path belong to the current
 * one. UpdateNext() advances both indices through the same setters that direct callers use, so
 * index and resolved value change together.
 */
#include "client/economy/crafting/CraftUIController.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/Format.h"

REGISTER_CLASS(CraftUIController, engine::Component);

// VignetteIndex points into this table, so its order matters: the initial index 8 is black at half
// opacity.
const std::array<engine::Color, 10> CraftUIController::VignetteColors{{
    {176 / 255.0f, 204 / 255.0f, 190 / 255.0f, 131 / 255.0f},
    {214 / 255.0f, 229 / 255.0f, 221 / 255.0f, 188 / 255.0f},
    {112 / 255.0f, 150 / 255.0f, 108 / 255.0f, 188 / 255.0f},
    {41 / 255.0f, 82 / 255.0f, 114 / 255.0f, 133 / 255.0f},
    {0, 0, 0, 133 / 255.0f},
    {0, 0, 0, 197 / 255.0f},
    {1, 1, 1, 0.75f},
    {1, 1, 1, 0.5f},
    {0, 0, 0, 0.5f},
    {0, 0, 0, 0.75f},
}};

void CraftUIController::OnCreate() {
  SetInstance(this);
  // The new controller starts with plain black, so the color of the kept index has to be applied
  // again.
  SetVignetteColor(VignetteIndex);
}

void CraftUIController::SetCurrentWindow(Hux::Window& window) {
  CraftUIController* controller = instance();
  // Outside of the home base there is no controller, and the call does nothing.
  if (!controller) return;
  controller->CurrentWindow = &window;
  controller->CurrentStyle = CraftUIStyle::RadialStyle;
}

void CraftUIController::SetVignetteColor(int index) {
  VignetteIndex = std::clamp(index, 0, static_cast<int>(VignetteColors.size()) - 1);
  VignetteColor = VignetteColors[VignetteIndex];
}

void CraftUIController::SetVignetteTexture(std::string_view textureName) {
  m_textureName = textureName;
  VignetteTexture = "Bundles/UITextures/" + m_textureName;
  VignetteTextureIndex = GetTextureIndexByName(textureName);
}

int CraftUIController::GetTextureIndexByName(std::string_view textureName) {
  return engine::IndexOf(VignetteTextures, textureName);
}

void CraftUIController::UpdateNext() {
  if (VignetteMode != "cycle") return;
  int color = VignetteIndex + 1, texture = std::max(VignetteTextureIndex, 0);  // unlisted textures count as the first
  // The texture changes only when the colors wrap: after color 9 of texture 2 comes color 0 of
  // texture 0. An unlisted texture has index -1, so the sum is 0 and it continues with the first
  // texture.
  if (color >= static_cast<int>(VignetteColors.size())) {
    color = 0;
    texture = (VignetteTextureIndex + 1) % static_cast<int>(VignetteTextures.size());
  }
  SetVignetteColor(color);
  SetVignetteTexture(VignetteTextures[texture]);
}

std::string CraftUIController::GetDebugString() const {
  return engine::Format("[{0},{1}]   t:{2}   r:{3:F2}  g:{4:F2}  b:{5:F2}  a:{6:F2}", VignetteTextureIndex,
                        VignetteIndex, m_textureName, VignetteColor.r, VignetteColor.g, VignetteColor.b,
                        VignetteColor.a);
}
