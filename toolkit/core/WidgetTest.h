#pragma once

#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "engine/app/Driver.h"
#include "engine/render/Camera.h"
#include "engine/render/Frame.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Layers.h"
#include "toolkit/core/Panel.h"
#include "toolkit/core/Root.h"
#include "toolkit/input/TouchCamera.h"

namespace toolkit {

// For tests of widgets: a game whose screen has one pixel for each unit, with a root, its camera and a panel.
struct WidgetTest : testing::Test {
  static constexpr int kWidth = 1334, kHeight = 750;

  WidgetTest() {
    SceneObject* object = SceneObject::Create("Root");
    root = object->Add<Root>();
    auto* camera = SceneObject::Create("Camera", object)->Add<engine::Camera>();
    camera->isOrthographic = true;
    camera->clear = engine::Camera::Clear::Color;
    camera->background = {0, 0, 0, 1};
    camera->nearClip = -1000;
    camera->Owner().Add<TouchCamera>();
    root->camera = camera;
    Root::FitAll();
    panel = SceneObject::Create("Panel", object)->Add<Panel>();
  }

  // Adds a widget below the panel, unless another parent is given.
  template <class T = Widget>
  T* Make(std::string name, Vector2 at, Vector2 size, SceneObject* parent = nullptr) {
    SceneObject* object = SceneObject::Create(std::move(name), parent ? parent : &panel->Owner());
    object->SetLocalPosition({at, 0});
    T* widget = object->Add<T>();
    widget->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    return widget;
  }

  // Returns the pixel to touch for a position in units.
  static Vector2 PixelAt(Vector2 position) { return position + Vector2(kWidth, kHeight) * 0.5f; }
  // Returns the color that the last frame shows at a position in units.
  static engine::Pixel ColorAt(Vector2 position) {
    engine::render::EnsureDrawnToScreen();
    engine::Texture pixel(1, 1);
    engine::RenderTexture::SetActive(&engine::RenderTexture::Screen());
    pixel.ReadPixels({position.x + kWidth / 2, position.y + kHeight / 2, 1, 1});
    engine::RenderTexture::SetActive(nullptr);
    return pixel.GetPicture().At(0, 0);
  }

  engine::Headless game{{.width = kWidth, .height = kHeight}};
  Root* root;
  Panel* panel;
};

}  // namespace toolkit
