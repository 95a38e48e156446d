#pragma once

namespace engine {
class SceneObject;
}
namespace toolkit {
class Widget;
}

namespace Hux::UIUtils {

// Draws a model in front of `background`, but behind the widgets above it. First call SetChildrenShadersToUIMode for
// the model. Then call this in every frame, because the drawing order of widgets can change. `queue` caches the model's
// render queue; start with -1.
void DrawInFrontOf(const engine::SceneObject& model, const toolkit::Widget& background, int& queue);

}  // namespace Hux::UIUtils
