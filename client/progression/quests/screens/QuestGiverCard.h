/*
 * Declares a card that holds one quest and leaves it to its owner to act on a click.
 */
#pragma once

#include <string>

#include "client/progression/events/EventCenterCard.h"
#include "client/rules/data/QuestLog.h"
#include "toolkit/text/Label.h"

struct QuestsConfig;

// The event center's card of the player's next quest.
class QuestGiverCard : public engine::Component, public IEventCenterCard {
 public:
  Hux::Action<const std::string&, const std::string&> OnClickCard;  // quest id, giver id

  void Initialize(const QuestData& quest, const QuestsConfig& config);
  void Refresh() override;

  static void describe(auto& type) {
    // These references must be set before Initialize, which uses all four without a check.
    Fields<&QuestGiverCard::NotificationJewel, &QuestGiverCard::TitleLabel, &QuestGiverCard::SubtitleLabel,
           &QuestGiverCard::ButtonContainer>(type);
  }

 private:
  void OnClick();

  engine::Ref<engine::SceneObject> NotificationJewel, ButtonContainer;
  engine::Ref<toolkit::Label> TitleLabel, SubtitleLabel;
  // A copy, so the card does not depend on how long the quest passed to Initialize lives.
  QuestData data;
};
