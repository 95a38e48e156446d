#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "client/ui/window/Window.h"

enum class CraftUIStyle : std::int32_t { ZoomStyle, RadialStyle };

// Controls how the home base looks behind the window of a building: whether the scene's light dims, and the color and
// texture of a vignette. In the mode "cycle", UpdateNext() steps through all colors and textures.
class CraftUIController : public engine::Component {
 public:
  static CraftUIController* instance() { return m_instance.Get(); }  // null outside of the home base
  static void SetInstance(CraftUIController* controller) { m_instance = controller; }
  // Called by windows when they open.
  static void SetCurrentWindow(Hux::Window& window);

  CraftUIStyle CurrentStyle = CraftUIStyle::RadialStyle;
  engine::Ref<Hux::Window> CurrentWindow;

  std::string LightingMode = "ui-vignette";  // "decal": the scene dims
  bool UseLighting() const { return LightingMode == "decal"; }
  bool MultiQueueEnabled = false;

  // ---- Vignette
  static constexpr std::array<std::string_view, 3> VignetteTextures{"light_textured_vignette", "blur_textured_vignette",
                                                                    "solid_vignette"};
  static const std::array<engine::Color, 10> VignetteColors;
  static inline int VignetteIndex = 8, VignetteTextureIndex = 2;  // kept between visits to the base

  std::string VignetteMode = "fixed";
  engine::Color VignetteColor{0, 0, 0, 1};
  std::string VignetteTexture = "Bundles/UITextures/light_textured_vignette";
  void SetVignetteColor(int index);  // clamped to the valid range
  void SetVignetteColor(float red, float green, float blue, float alpha) { VignetteColor = {red, green, blue, alpha}; }
  void SetVignetteTexture(std::string_view textureName);
  static int GetTextureIndexByName(std::string_view textureName);  // -1: none
  void UpdateNext();
  std::string GetDebugString() const;

  static void describe(auto& type) {
    Fields<&CraftUIController::LightingMode, &CraftUIController::VignetteMode, &CraftUIController::MultiQueueEnabled>(
        type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override { SetInstance(nullptr); }

 private:
  static inline engine::Ref<CraftUIController> m_instance;
  static inline std::string m_textureName{VignetteTextures[0]};
};
