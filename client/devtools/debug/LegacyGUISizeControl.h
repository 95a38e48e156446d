#pragma once

#include <string_view>

// Scales developers' screens: text and buttons grow with the display, and with a zoom that is stored on the device.
// Call its functions between the beginning and the end of a panel.
class LegacyGUISizeControl {
 public:
  static constexpr std::string_view ZoomKey = "DEBUGMENU_ZOOM", WidthKey = "DEBUGMENU_WIDTH";

  LegacyGUISizeControl();

  float ZoomLevel() const { return _guiZoomLevel; }
  float ScreenWidth() const { return _guiScreenWidth; }  // width of a menu, as a fraction of the screen's width
  int GUIFontSize() const;                               // in pixels, like the heights below
  float GUIButtonHeight() const;
  float GUIToggleHeight() const { return GUIButtonHeight(); }

  void ResetGUI();           // restores the library's defaults
  void SetupGUI_TextOnly();  // enlarges only the text
  void SetupGUI();           // also enlarges the controls
  void DrawSettingEditorGUI();

 private:
  float _guiZoomLevel = 1, _guiScreenWidth = 0.5f;
};
