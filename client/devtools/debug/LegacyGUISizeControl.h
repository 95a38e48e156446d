#pragma once

#include <string_view>

// How large developers' screens are, whatever the display: letters and buttons grow with it, and by a zoom that the device
// remembers. Its functions are for between the beginning and the end of a panel.
class LegacyGUISizeControl {
 public:
  static constexpr std::string_view ZoomKey = "DEBUGMENU_ZOOM", WidthKey = "DEBUGMENU_WIDTH";

  LegacyGUISizeControl();

  float ZoomLevel() const { return _guiZoomLevel; }
  float ScreenWidth() const { return _guiScreenWidth; }  // of a menu, as a share of the screen's
  int GUIFontSize() const;                               // in pixels, as all of these
  float GUIButtonHeight() const;
  float GUIToggleHeight() const { return GUIButtonHeight(); }

  void ResetGUI();           // all as the library has it
  void SetupGUI_TextOnly();  // large letters
  void SetupGUI();           // and what is touched
  void DrawSettingEditorGUI();

 private:
  float _guiZoomLevel = 1, _guiScreenWidth = 0.5f;
};
