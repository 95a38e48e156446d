#pragma once

namespace engine {
class Renderer;
}

// Models of buildings on cards: they are drawn with the shader for models among widgets, and in grey where the player
// cannot have them yet.
struct ShaderLODController {
  // The renderer's materials, and whatever shares them, stay as they are. Others take their place, one for each look.
  static void SwitchToDesaturated(engine::Renderer& renderer, bool desaturate);
  static void ProcessDisable();  // the screen with the cards closes: it needs those materials no more
};
