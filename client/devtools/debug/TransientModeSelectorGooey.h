#pragma once

#include <optional>
#include <string>

#include "client/devtools/debug/LegacyGUISizeControl.h"
#include "engine/gui/DevTool.h"

// Lets developers choose a game mode or a debug scene, and change the player. It exists only in the mode selection, and
// is hidden while a popup is open.
class TransientModeSelectorGooey : public engine::DevTool {
 public:
  enum class ModeSelectionSection { GameMode, DebugScenes };

  void MinimizeModeSelectForEditPlayerDialog() { flagEditPlayerDialogActive = true; }
  void RestoreModeSelectOnEditPlayerDialogClose() { flagEditPlayerDialogActive = false; }

 protected:
  void OnStart() override;

 private:
  void Draw() override;
  void DrawModes(float width, float height);
  void DrawUser(float width, float height);
  void DrawScenes(float width, float height);
  void RefreshFaction();
  void Rename();
  void OnRenamed(const std::string& newName);

  std::optional<LegacyGUISizeControl> guiSizeControl;
  ModeSelectionSection modeSection = ModeSelectionSection::GameMode;
  bool transitioning = false;
  bool flagEditPlayerDialogActive = false;
  std::string currentUserFaction = "???";
};
