#pragma once

namespace engine {
class SceneObject;
}
namespace toolkit {
class Widget;
}

namespace Hux::UIUtils {

// Draws a model after `background`, and before the widgets above it. Call SetChildrenShadersToUIMode for the model
// first, and this every frame, because the drawing order of widgets can change. `queue` remembers the last position;
// start with -1.
void DrawInFrontOf(const engine::SceneObject& model, const toolkit::Widget& background, int& queue);

}  // namespace Hux::UIUtils
