#pragma once

namespace engine {
class SceneObject;
}
namespace toolkit {
class Widget;
}

namespace Hux::UIUtils {

// Draws a model after `background`, and before any widgets above that. The model's shaders must be in UI mode. Call it
// every frame, as widgets may change their place in the drawing order. `queue` holds the last one; -1 starts over.
void DrawInFrontOf(const engine::SceneObject& model, const toolkit::Widget& background, int& queue);

}  // namespace Hux::UIUtils
