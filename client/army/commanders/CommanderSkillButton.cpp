/*
 * Fills a talent button in two steps that may come in either order: Refresh stores what to show,
 * and the level indicator may finish loading before or after that. Both end in Show, which draws
 * from the stored fields once the indicator is there. A tap hands the button itself to the stored
 * callback.
 */
#include "client/army/commanders/CommanderSkillButton.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CommanderSkillButton, engine::Component);

void CommanderSkillButton::OnCreate() {
  using Hux::Util::FindComponent;
  talentIcon = FindComponent<Hux::UITextureRef>(&Owner(), "SkillIcon");
  frame = FindComponent<toolkit::Sprite>(&Owner(), "Frame");
  lockIcon = FindComponent<toolkit::Sprite>(&Owner(), "Lock");
  levelIndicatorContainer = FindComponent<Hux::SharedComponentInstance>(&Owner(), "LevelIndicatorContainer");
  toolkit::Listener::Get(Owner()).onClick += AudioClick::Add({this, &CommanderSkillButton::OnClick});
  // An indicator that is already loaded is handled at once, and only otherwise is its event
  // awaited.
  if (levelIndicatorContainer->IsReady()) return OnLevelIndicatorReady();
  levelIndicatorContainer->instanceReady += {this, &CommanderSkillButton::OnLevelIndicatorReady};
}

void CommanderSkillButton::OnLevelIndicatorReady() {
  rankLabel = Hux::Util::FindComponent<toolkit::Label>(levelIndicatorContainer->Instance(), "Label");
  ready = true;
  Show();
}

void CommanderSkillButton::Refresh(const CommanderConfig& commander, std::int32_t commanderLevel, std::int32_t index,
                                   const Hux::Action<CommanderSkillButton*>& tapped) {
  // An index outside the commander's talents throws.
  const CommanderConfig::TalentInfo& talent = commander.talents.at(index);
  const auto ownedCommander = CommanderUtils::GetCommanderData(commander.id);
  talentIndex = index;
  locked = commanderLevel < talent.unlockLevel;
  rank = ownedCommander ? ClientCommanderUtils::GetTalentRank(*ownedCommander, talent.talentId) : 1;
  // A talent at rank 0 borrows the icon of the rank 1 row, while the label still shows 0. If there
  // is no row, the icon path is empty.
  const CommanderTalentConfig* row = ClientCommanderUtils::GetTalentConfig(talent.talentId, std::max(1, rank));
  iconPath = row ? row->iconPath() : std::string();
  onClickCb = tapped;
  Show();
}

void CommanderSkillButton::Show() {
  // Until the indicator is loaded, rankLabel is null. The values wait in the fields.
  if (!ready) return;
  rankLabel->SetText(std::to_string(rank));
  talentIcon->SetBaseTexturePath(iconPath);
  lockIcon->Owner().SetActive(locked);
  levelIndicatorContainer->Instance()->SetActive(!locked);
}

void CommanderSkillButton::SetStateSelected(bool isSelected) { frame->Owner().SetActive(isSelected); }

void CommanderSkillButton::OnClick(engine::SceneObject*) {
  engine::log::Info("Skill Button Clicked");
  if (onClickCb) onClickCb(this);
}
