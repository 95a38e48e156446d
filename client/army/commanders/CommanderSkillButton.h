#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/SharedComponentInstance.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

struct CommanderConfig;

// A button with the icon of a commander's talent, and its rank or a lock.
class CommanderSkillButton : public engine::Component {
 public:
  std::int32_t talentIndex = -1;  // index in CommanderConfig::talents

  void Refresh(const CommanderConfig& commander, std::int32_t commanderLevel, std::int32_t talentIndex,
               const Hux::Action<CommanderSkillButton*>& tapped);
  void SetStateSelected(bool isSelected);

 protected:
  void OnCreate() override;

 private:
  void OnLevelIndicatorReady();
  void Show();  // does nothing until all parts are loaded
  void OnClick(engine::SceneObject*);

  Hux::Action<CommanderSkillButton*> onClickCb;
  std::int32_t rank = 1;
  std::string iconPath;
  engine::Ref<Hux::SharedComponentInstance> levelIndicatorContainer;
  engine::Ref<toolkit::Label> rankLabel;
  engine::Ref<Hux::UITextureRef> talentIcon;
  engine::Ref<toolkit::Sprite> frame, lockIcon;
  bool ready = false, locked = false;
};
