#include "toolkit/core/Root.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Screen.h"

namespace toolkit {

REGISTER_CLASS(Root, Component);

static std::vector<Root*>& Roots() {
  static std::vector<Root*> roots;
  return roots;
}

// Returns the width of the space for widgets on a screen with this ratio of width to height. It is in whole units, like
// all sizes of widgets.
static int FitWidth(float ratio) {
  return static_cast<int>(std::max(Root::kReferenceWidth, ratio * Root::kReferenceHeight));
}

static int FitHeight(float ratio) {
  return static_cast<int>(std::max(Root::kReferenceHeight, Root::kReferenceWidth / ratio));
}

static float ScreenRatio() {
  return static_cast<float>(engine::screen::Width()) / static_cast<float>(std::max(engine::screen::Height(), 1));
}

int Root::ActiveWidth() const { return manualWidth > 0 ? manualWidth : FitWidth(ScreenRatio()); }

int Root::ActiveHeight() const { return manualHeight > 0 ? manualHeight : FitHeight(ScreenRatio()); }

float Root::PixelSizeAdjustment() const {
  return static_cast<float>(ActiveHeight()) / static_cast<float>(std::max(engine::screen::Height(), 1));
}

// Rounds the width up, because some widgets have to cover the whole screen. ActiveWidth is rounded down, which can
// leave a gap at the edge.
Vector4 Root::Sides() const {
  const auto height = static_cast<float>(ActiveHeight());
  const float width = manualWidth > 0 ? 0 : std::ceil(height * ScreenRatio());
  const Vector2 half(std::max(static_cast<float>(ActiveWidth()), width) / 2, height / 2);
  return {-half, half};
}

Root* Root::Of(const SceneObject& object) { return object.GetInParents<Root>(); }

void Root::FitAll() {
  for (const Root* root : Roots()) {
    for (const auto& camera : {root->camera, root->camera3D, root->cameraBG}) {
      if (camera) camera->orthographicSize = static_cast<float>(root->ActiveHeight()) / 2;
    }
  }
}

void Root::OnEnable() {
  Roots().push_back(this);
  FitAll();
}

void Root::OnDisable() { std::erase(Roots(), this); }

}  // namespace toolkit
