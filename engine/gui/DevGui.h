#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"

namespace engine {

class Texture;

// Draws the developers' tools over the game. There is one only where the game was started for developers, and the app
// has it: players have no menu, no key and no cost.
//
// A tool is a component that draws itself anew in each frame, as long as it is on:
//
//   struct Detail : DevTool {
//     void Draw() override {
//       const DevGui::Panel panel("Detail", {16, 600});
//       if (DevGui::Button("High")) SetDetail(3000);
//     }
//   };
//
// Those in client/devtools/ may also use all that the library behind it has.
class DevGui {
 public:
  DevGui();
  ~DevGui();
  DevGui(const DevGui&) = delete;
  DevGui& operator=(const DevGui&) = delete;

  static bool IsOn();
  static inline Action<> OnDraw;

  // A window that holds what is drawn while this lives. `corner` is its upper left one, in pixels from the lower left
  // corner of the screen, until somebody moves it.
  class Panel {
   public:
    Panel(const std::string& title, Vector2 corner);
    ~Panel();
    Panel(const Panel&) = delete;
    Panel& operator=(const Panel&) = delete;
  };
  static void Text(const std::string& text);
  static bool Button(const std::string& text, Vector2 size = {0, 0});  // whether it was clicked; 0: as its text needs
  static bool Toggle(const std::string& text, bool& isOn);  // whether it changed
  static void Picture(Texture& texture, Vector2 size);
  // Over the game, behind all panels. Places are pixels from the lower left corner of the screen.
  static void Stroke(std::span<const Vector2> points, const Color& color);
  static void Fill(const Rect& area, const Color& color);
  // In the scene, as the main camera sees it, behind all panels.
  static void Line(const Vector3& from, const Vector3& to, const Color& color);

  // Where one of these says just that, in the last frame.
  static std::optional<Vector2> FindText(std::string_view text, bool isTouchable);

  // ---- For the app
  void TakeInput();  // before anybody else hears of it
  void Draw();

 private:
  static void Remember(const std::string& text, bool isTouchable);
  void DrawMenu();

  bool isMenuOpen_ = false;
};

}  // namespace engine
