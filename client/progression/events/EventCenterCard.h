#pragma once

#include "client/progression/events/ChallengeCard.h"
#include "client/progression/events/ChallengeManager.h"

// What the event center has a card of: it is filled anew whenever something has changed.
struct IEventCenterCard {
  virtual ~IEventCenterCard() = default;
  virtual void Refresh() = 0;
};

// Fills the card of a challenge.
class EventCenterCard : public engine::Component, public IEventCenterCard {
 public:
  Hux::Action<const ChallengeManager::Event&, std::int32_t> OnClickEventCard;  // with the player's place, or 0

  void Initialize(const ChallengeManager::Event& event);  // what stays; Refresh fills the rest
  void Refresh() override;

 protected:
  void OnDestroy() override;

 private:
  void ShowRank();
  void ShowMilestones();
  void ShowTime();
  void OnPage(const Hux::Zentro::EventsEvent& event);
  void OnCardClicked(engine::SceneObject*);

  engine::Ref<ChallengeCard> card;
  ChallengeManager::Event evt;  // as it was last seen, if it has gone
  std::int32_t rank = 0;
  std::string leader;
};
