#pragma once

#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"

struct QuestGiversConfig;

// Helpers for the quest screens.
namespace QuestScreens {

// Hides the window until the camera has arrived, then shows the giver and fades the window in.
engine::Routine DelayShow(engine::Ref<engine::SceneObject> window, engine::Ref<toolkit::Sprite> giver);

void ShowPortrait(toolkit::Sprite& portrait, const QuestGiversConfig& giver);

}  // namespace QuestScreens
