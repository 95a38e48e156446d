#pragma once

#include <string>
#include <string_view>

#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

// Small helpers for building screens: object trees, positions, and numbers as text. Main thread.
struct UIHelper {
  using SceneObject = engine::SceneObject;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  using Object = engine::Ref<SceneObject>;

  static constexpr int SECONDS_PER_HOUR = 3600, SECONDS_PER_MINUTE = 60;
  static constexpr const char* UNKNOWN_TEXTURE_NAME_ICON = "Unknown_Texture_Name_01";

  // ---- Trees
  static SceneObject* CreateChild(const Object& parent, std::string name);  // adds an empty object
  // Adds a copy of a template, on the layer of its parent. Without a parent, it is added at the top level.
  static SceneObject* AddChild(const Object& parent, const Object& prefab);
  // Adds a copy of the template at the address `path`. Returns null if there is no such template.
  static SceneObject* InstantiateUIChild(std::string_view path, const Object& parent);
  static void DestroyChildren(const Object& parent);  // destroys all children immediately
  static void clearContainer(const Object& parent);   // destroys all children at the end of the frame
  static void DestroyIfNotNull(const engine::Ref<engine::Object>& object);

  // ---- Positions and sizes
  static void SetSize(const Object& object, float width, float height);        // resizes its widget; keeps the anchors
  static void AddDepthOffsetToWidgets(const Object& object, int depthOffset);  // also changes widgets below the object
  static Vector3 LocalToLocal(const Vector3& position, const SceneObject& from, const SceneObject& to);
  static Vector2 FitTo(Vector2 size, Vector2 room);        // scales `size` to fit `room`, and keeps its proportions
  static Vector2 ConstrainTo(Vector2 size, Vector2 room);  // like FitTo, but never enlarges `size`
  static bool IsWideScreen();                              // whether the screen is clearly wider than 4:3

  // ---- Texts
  static std::string FormatTimeFromSeconds(float seconds);         // "04:07", "1:05:09"; whole days are left out
  static std::string FormatTimeFromSecondsLetters(float seconds);  // "4m 7s", in the player's language
  static std::string FormatWithColor(const engine::Color& color, std::string_view text);  // adds color tags for labels
  static std::string AddSign(float value);                                                // "+2.5"
  static float GetProgressPercent(float current, float minimum, float maximum);           // from 0 to 1

  // Returns a small, blurred copy of a picture, for the background of a screen. The caller owns it.
  static engine::Texture* Blur(engine::Texture& source);
};
