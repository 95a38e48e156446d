/*
 * Draws the developers' selector for game modes and debug scenes, with a row for the current user.
 * Draw runs per frame and shows one of two sections, chosen by modeSection, whose buttons hand
 * over to GameModeCog. The user's faction is fetched by RefreshFaction and arrives later through a
 * callback. While a name is being edited, flagEditPlayerDialogActive hides the selector, and the
 * callbacks of the popup and the login manager show it again.
 */
#include "client/devtools/debug/TransientModeSelectorGooey.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include <algorithm>
#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/runtime/SafeAction.h"
#include "client/modes/DebugModes.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/ui/kit/InputPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Screen.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"

using engine::DevGui;
using Hux::Zentro::Hub;
using WylGameplay::GameModeCog;

static const engine::DevMenu goTo("Go to", [] { GameModeCog::TransitionIfPossible(GameModeCog::MODE_MODE_SELECT); });

// Each name is both the text of the button and the mode passed to TransitionTo, so changing one
// for looks would change its target.
static constexpr const char* kModeNames[] = {"World", "Region", "CombatLoader"};
static constexpr const char* kDebugSceneList[] = {"env_rgn_jungle_01_scn", "ZooRegion", "ZooCombat", "ZooWorldMap",
                                                  "ZooRegionScale"};
// Three columns take 0.675 of the width, which leaves 0.075 of the wide row for the gaps between
// them.
static constexpr float kWide = 0.75f, kNarrow = 0.3f, kColumn = 0.225f;  // fractions of the screen's width

// Null while there is no hub; LocalUser passes this on as a null user.
static Hux::Zentro::LoginManager* FindLoginManager() {
  return Hub::Instance() ? Hub::Instance()->LoginManager : nullptr;
}
static const Hux::Zentro::User* LocalUser() { return FindLoginManager() ? FindLoginManager()->LocalUser() : nullptr; }

static bool IsBehindWindows() {
  const auto* windows = Hux::WindowManager::Instance();
  const auto hasOne = [&](const auto* layer) { return layer && !windows->GetStack(layer).empty(); };
  // The check of windows must come first, because hasOne dereferences it.
  return windows && (hasOne(QueltWindowLayer::Popup()) || hasOne(QueltWindowLayer::Modal()));
}

// ---- Setup

void TransientModeSelectorGooey::OnStart() {
  guiSizeControl.emplace();
  transitioning = false;
  RefreshFaction();
}

void TransientModeSelectorGooey::RefreshFaction() {
  const auto* user = LocalUser();
  auto* profiles = user ? Hub::Find<Hux::Zentro::UserProfileManager>() : nullptr;
  if (!profiles) return;
  profiles->GetProfile(user->Id, /*forceRefresh=*/false,
                       Hux::SafeAction::Wrap(this, [this](const std::string&, const auto& profile) {
                         if (profile) currentUserFaction = Hux::Dot::String("faction.id", profile->gameData, "!!!");
                       }));
}

// ---- Rendering

void TransientModeSelectorGooey::Draw() {
  // Has to return before Begin, since ImGui wants an End for each Begin. The size control exists
  // only from OnStart on.
  if (!guiSizeControl || IsBehindWindows() || flagEditPlayerDialogActive) return;
  const auto width = static_cast<float>(engine::screen::Width());
  const auto height = static_cast<float>(engine::screen::Height());
  // The pivot of one half puts the window's center, not its corner, on the middle of the screen.
  // Setting it in each frame keeps it there when the size of the screen or window changes.
  ImGui::SetNextWindowPos({width / 2, height / 2}, ImGuiCond_Always, {0.5f, 0.5f});
  ImGui::Begin("Go to", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_AlwaysAutoResize);
  guiSizeControl->ResetGUI();
  guiSizeControl->SetupGUI_TextOnly();
  if (modeSection == ModeSelectionSection::DebugScenes) {
    DrawScenes(width, height);
  } else {
    DrawModes(width, height);
  }
  ImGui::End();
}

void TransientModeSelectorGooey::DrawModes(float width, float height) {
  const float line = std::floor(height / 11);
  for (const char* mode : kModeNames) {
    // The button comes first in the condition, so it is still drawn during a transition while
    // further clicks are ignored. OnStart clears the flag.
    if (!DevGui::Button(mode, {width * kWide, line}) || transitioning) continue;
    transitioning = true;
    GameModeCog::GetInstance()->TransitionTo(mode);
  }
  ImGui::Dummy({0, std::floor(height / 30)});
  if (DevGui::Button("Debug Scenes", {width * kWide, std::floor(height / 10)})) {
    modeSection = ModeSelectionSection::DebugScenes;
  } else {
    DrawUser(width, line);
  }
}

void TransientModeSelectorGooey::DrawUser(float width, float height) {
  const auto* user = LocalUser();
  const std::string id = user ? user->Id.ToString() : "";
  const std::string text =
      user ? fmt::format("User: {} \nFaction: {}\nUID: {}", user->HasName() ? user->Name : id, currentUserFaction, id)
           : "not logged in";
  const float left = ImGui::GetCursorPosX();
  const float top = ImGui::GetCursorPosY();
  // Three columns have four gaps, counting both edges. For a width of 1000 that is (750 - 675) / 4
  // = 18.75, so column 1 starts 262.5 to the right of column 0's gap-free edge at left.
  const float gap = width * (kWide - 3 * kColumn) / 4;
  const auto beginColumn = [&](int column) {
    // Goes back to the saved top each time, because ImGui moves the cursor down after each item.
    ImGui::SetCursorPos({left + gap + static_cast<float>(column) * (width * kColumn + gap), top});
  };
  beginColumn(0);
  // Centers the text in the row: 60 high in a row of 98, it starts 19 lower. The maximum keeps
  // taller text from starting above the row.
  ImGui::SetCursorPosY(top + std::max(0.0f, (height - ImGui::CalcTextSize(text.c_str()).y) / 2));
  DevGui::Text(text);
  beginColumn(1);
  if (DevGui::Button("User\nSelect", {width * kColumn, height}))
    GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_USER_SELECT);
  beginColumn(2);
  // The button is drawn without a user too, but Rename needs one, as it reads the user's name.
  if (DevGui::Button("Rename", {width * kColumn, height}) && user) Rename();
}

void TransientModeSelectorGooey::DrawScenes(float width, float height) {
  for (const char* scene : kDebugSceneList) {
    if (!DevGui::Button(scene, {width * kNarrow, std::floor(height / 11)})) continue;
    // The scene's name travels as data of the one mode for debug scenes.
    GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_DEBUG_SCENE,
                                             WylGameplay::DebugSceneMode::DebugSceneModeData{scene});
  }
  ImGui::Dummy({0, std::floor(height / 30)});
  if (DevGui::Button("Back", {width * kNarrow, std::floor(height / 10)})) modeSection = ModeSelectionSection::GameMode;
}

// ---- The player's name

void TransientModeSelectorGooey::Rename() {
  // Hides the selector before the popup opens; the popup's second callback shows it again.
  MinimizeModeSelectForEditPlayerDialog();
  InputPopup::Show("Rename User", LocalUser()->Name, {this, &TransientModeSelectorGooey::OnRenamed},
                   {this, &TransientModeSelectorGooey::RestoreModeSelectOnEditPlayerDialogClose});
}

void TransientModeSelectorGooey::OnRenamed(const std::string& newName) {
  // The selector returns and the faction is read again only when the login manager reports back.
  FindLoginManager()->SetName(newName, /*assignUnique=*/false, Hux::SafeAction::Wrap(this, [this](const std::string&) {
                                RestoreModeSelectOnEditPlayerDialogClose();
                                RefreshFaction();
                              }));
}
