#pragma once

namespace engine {
class SceneObject;
}
namespace toolkit {
class Widget;
}

namespace Hux::UIUtils {

// For a model whose shaders are in UI mode: it is drawn after that widget, and before what lies higher. Widgets may come
// to be drawn at another time, so ask for it in each frame; `queue` keeps that of the last one, and -1 begins anew.
void DrawInFrontOf(const engine::SceneObject& model, const toolkit::Widget& background, int& queue);

}  // namespace Hux::UIUtils
