#pragma once

#include <cstdint>
#include <string>

#include "client/progression/events/ChallengeCard.h"
#include "client/progression/events/ChallengeManager.h"

// A card of the event center. It is refreshed after every change.
struct IEventCenterCard {
  virtual ~IEventCenterCard() = default;
  virtual void Refresh() = 0;
};

// Fills the card of a challenge.
class EventCenterCard : public engine::Component, public IEventCenterCard {
 public:
  Hux::Action<const ChallengeManager::Event&, std::int32_t> OnClickEventCard;  // with the player's rank, or 0

  void Initialize(const ChallengeManager::Event& event);  // sets what never changes; Refresh does the rest
  void Refresh() override;

 protected:
  void OnDestroy() override;

 private:
  void ShowRank();
  void ShowMilestones();
  void ShowTime();
  void OnLeaderboardReceived(const Hux::Zentro::EventsEvent& event);
  void OnCardClicked(engine::SceneObject*);

  engine::Ref<ChallengeCard> card;
  ChallengeManager::Event evt;  // the last known state, if the event is gone
  std::int32_t rank = 0;        // the player's; 0: none
  bool ineligible = false;      // the player can't take part in this event of alliances
  std::string leader;           // text that names the first in the ranking; if empty, the card shows the player's rank
};
