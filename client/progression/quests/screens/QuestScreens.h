#pragma once

#include <string_view>

#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"

struct QuestGiversConfig;

// What the screens of quests have in common.
namespace QuestScreens {

// Shows nothing until the camera is there, then fades the window in, and who speaks.
engine::Routine DelayShow(engine::Ref<engine::SceneObject> window, engine::Ref<toolkit::Sprite> giver);

void ShowPortrait(toolkit::Sprite& portrait, const QuestGiversConfig& giver);

}  // namespace QuestScreens
