/*
 * Fills a talent card with its icon and either a lock or a rank, and reports taps by talent index.
 * Refresh must run first, since it stores both the index and the callback.
 */
#include "client/army/commanders/CommanderTalentCard.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"

REGISTER_CLASS(CommanderTalentCard, engine::Component);

void CommanderTalentCard::Refresh(const CommanderConfig& commander, std::int32_t commanderLevel, std::int32_t index,
                                  const Hux::Action<std::int32_t>& tapped, std::int32_t rank) {
  talentIndex = index;
  onClick = tapped;
  const CommanderConfig::TalentInfo& talent = commander.talents.at(index);
  const bool isLocked = commanderLevel < talent.unlockLevel;
  LockIcon->Owner().SetActive(isLocked);
  RankLabel->Owner().SetActive(!isLocked);
  // A negative rank asks the card to look it up: the owned commander's rank in this talent, or 1
  // if the commander isn't owned.
  if (rank < 0) {
    const auto ownedCommander = CommanderUtils::GetCommanderData(commander.id);
    rank = ownedCommander ? ClientCommanderUtils::GetTalentRank(*ownedCommander, talent.talentId) : 1;
  }
  RankLabel->SetText(std::to_string(rank));
  // Rank 0 uses the icon of rank 1.
  const CommanderTalentConfig* row = ClientCommanderUtils::GetTalentConfig(talent.talentId, std::max(1, rank));
  Icon->SetBaseTexturePath(row ? row->iconPath() : std::string());
}

void CommanderTalentCard::OnClick() {
  AudioClick::Play();
  if (onClick) onClick(talentIndex);
}
