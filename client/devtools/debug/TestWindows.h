#pragma once

#include <string>
#include <vector>

#include "client/ui/kit/NoxPopup.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

class VFXUI_CombatResult;

// Shows all sprites that screens share, each next to the texture of the same name.
class DebugIconsAtlasWindow : public NoxPopup {
 public:
  static Hux::WindowInfoPtr Open();
  static std::string TextureFor(const std::string& spriteId);  // returns the path of the texture
  void SetupWindow() override;

  static void describe(auto& type) { Fields<&DebugIconsAtlasWindow::Grid, &DebugIconsAtlasWindow::CardPrefab>(type); }

 private:
  engine::Ref<toolkit::Grid> Grid;
  engine::Held<engine::SceneObject> CardPrefab;
};

// A popup with nothing in it.
class TestPopup : public NoxPopup {
 public:
  static Hux::WindowInfoPtr Open();
  void SetupWindow() override;
};

// Plays the banner for the end of a battle wherever the player taps, each time in the next style.
class TestVFXUIWindow : public Hux::Window {
 public:
  using SceneObject = engine::SceneObject;

  static Hux::WindowInfoPtr Open();
  void CloseButtonClick() { CloseWindow(); }

  static void describe(auto& type) {
    using Own = TestVFXUIWindow;
    Fields<&Own::VFXUIPrefab, &Own::TapArea, &Own::DebugText>(type);
    type.method("CloseButtonClick", &Own::CloseButtonClick);
  }

 protected:
  void OnStart() override;

 private:
  VFXUI_CombatResult& GetInstance(bool makeNew);
  void OnClickTapArea(SceneObject* object, bool isDown);
  void Vfx_OnComplete(VFXUI_CombatResult* banner);
  void ReturnToPool(VFXUI_CombatResult& banner);
  void UpdateLabel();

  engine::Held<SceneObject> VFXUIPrefab;
  engine::Ref<SceneObject> TapArea;
  std::vector<engine::Ref<VFXUI_CombatResult>> m_vfxPool;
  engine::Ref<toolkit::Label> DebugText;
  int styleIndex = 0;
  static inline int m_instanceCount = 0;
};

class TestUIManager : public engine::Component {};
