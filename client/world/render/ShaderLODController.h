#pragma once

namespace engine {
class Renderer;
}

// Adapts models of buildings that are shown on cards: they get a shader for use among widgets, and are gray if the
// player can't have them yet.
struct ShaderLODController {
  static void Initialize();  // must be called before models are shown; further calls do nothing
  // Replaces the renderer's materials with copies, which are gray if `desaturate` is set. The originals, which others
  // may share, stay unchanged. Does nothing before Initialize.
  static void SwitchToDesaturated(engine::Renderer& renderer, bool desaturate);
  static void ProcessDisable();  // frees the copies when the screen with the cards closes
};
