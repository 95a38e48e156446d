#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "client/sdk/events/LeaderboardS3.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

struct LBOverviewState {
  bool isLocal = true;  // those of the player's continent; else the whole world's
};

// Who is the best at what: a card for each ranking.
class LBOverviewPopup : public ReactiveViewLayer::View<ReactiveViewLayer::GameObjectProperties, LBOverviewState> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTabSelected(int tab) { SetState({tab == 0}); }
};

struct LBCardProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Hux::Zentro::LeaderboardS3> leaderboard;
  bool isLocal = true;
  std::optional<Hux::Zentro::LeaderboardS3Entry> localEntry;  // the player's, or his alliance's
};

struct LBCardState {
  bool fetchComplete = false;
  std::optional<Hux::Zentro::LeaderboardS3Entry> leader, localEntry;
  std::string others;  // who stand behind the leader, each in a line
};

// A ranking: who leads it, and where the player stands.
class LBCardView : public ReactiveViewLayer::View<LBCardProperties, LBCardState> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Entries = Hux::Zentro::LeaderboardS3::Entries;

  void OnPage(const std::string& error, const Entries& entries);
  void OnOwnPlace(const std::string& error, const Entries& entries);
  bool TakeOwn(const Entries& entries);
  std::string TextOfOwnPlace() const;
  void ShowInfo();
  void OpenBoard();

  LBCardState known_;  // what the next render shows
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
