#pragma once

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace toolkit {
class Label;
class Sprite;
}  // namespace toolkit

// Components for values that change every frame: they update their object without a new render. Providers are called
// immediately, and then in every late update.
namespace ReactiveViewLayer {

class GenericUpdater : public engine::Component {
 public:
  Hux::Action<> onUpdate, onLateUpdate;

 private:
  void OnUpdate() override;
  void OnLateUpdate() override;
};

enum class PositionUpdaterOptions { None = 0, ForceZeroZ = 1, ForceZeroLocalZ = 2 };

class PositionUpdater : public engine::Component {
 public:
  using Provider = Hux::Function<engine::Vector3>;  // returns a position in the world
  void SetPositionProvider(Provider provider, PositionUpdaterOptions options = PositionUpdaterOptions::None);

 private:
  void OnLateUpdate() override;

  Provider positionProvider_;
  PositionUpdaterOptions options_ = PositionUpdaterOptions::None;
};

class ScaleUpdater : public engine::Component {
 public:
  using Provider = Hux::Function<engine::Vector3>;
  void SetScaleProvider(Provider provider);

 private:
  void OnLateUpdate() override;

  Provider scaleProvider_;
};

// Shows the remaining health as the fill amount of a sprite and as a number in a label, which is empty at 0.
class HealthUpdater : public engine::Component {
 public:
  using Provider = Hux::Function<float>;
  void SetHealthProvider(Provider provider, int maxHealth, toolkit::Sprite* progressBar,
                         toolkit::Label* label = nullptr);

 private:
  void OnLateUpdate() override;

  Provider healthProvider_;
  int maxHealth_ = 0;
  engine::Ref<toolkit::Sprite> progressBar_;
  engine::Ref<toolkit::Label> label_;
};

}  // namespace ReactiveViewLayer
