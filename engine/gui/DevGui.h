#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"

namespace engine {

class Texture;

// Draws the developers' tools over the game. The app creates it only if the game was started for developers, so it
// costs players nothing.
//
// A tool is a component that draws itself in every frame while it is enabled:
//
//   struct Detail : DevTool {
//     void Draw() override {
//       const DevGui::Panel panel("Detail", {16, 600});
//       if (DevGui::Button("High")) SetDetail(3000);
//     }
//   };
//
// Tools in client/devtools/ may also use the underlying library directly.
class DevGui {
 public:
  DevGui();
  ~DevGui();
  DevGui(const DevGui&) = delete;
  DevGui& operator=(const DevGui&) = delete;

  static bool IsOn();
  static inline Action<> OnDraw;

  // A window that contains what is drawn while this exists. `corner` is the initial position of its upper left corner,
  // in pixels from the lower left corner of the screen.
  class Panel {
   public:
    Panel(const std::string& title, Vector2 corner);
    ~Panel();
    Panel(const Panel&) = delete;
    Panel& operator=(const Panel&) = delete;
  };
  static void Text(const std::string& text);
  static bool Button(const std::string& text, Vector2 size = {0, 0});  // whether it was clicked; size 0: fits the text
  static bool Toggle(const std::string& text, bool& isOn);             // whether it changed
  static void Picture(Texture& texture, Vector2 size);
  // Draws lines between points of the screen, over the game and behind all panels. The points are in pixels from the
  // lower left corner.
  static void DrawPolyline(std::span<const Vector2> points, const Color& color);
  // Fills an area of the screen, over the game and behind all panels, in pixels from the lower left corner.
  static void FillRect(const Rect& area, const Color& color);
  // Draws a line in the scene, as the main camera sees it, behind all panels.
  static void DrawLine(const Vector3& from, const Vector3& to, const Color& color);

  // Returns where an element showed exactly this text in the last frame. With `isTouchable`, only buttons and toggles
  // count.
  static std::optional<Vector2> FindText(std::string_view text, bool isTouchable);

  // ---- For the app
  void CaptureInput();  // call it before anything else reads the input
  void Draw();

 private:
  static void RecordText(const std::string& text, bool isTouchable);
  void DrawMenu();

  bool isMenuOpen_ = false;
};

}  // namespace engine
