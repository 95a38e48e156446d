#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/sdk/events/LeaderboardS3.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

struct LBOverviewState {
  bool isLocal = true;  // leaderboards of the player's continent; false: the global ones
};

// The overview of all leaderboards, with a card for each.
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
  std::optional<Hux::Zentro::LeaderboardS3Entry> localEntry;  // the player's, or their alliance's
};

struct LBCardState {
  bool fetchComplete = false;
  std::optional<Hux::Zentro::LeaderboardS3Entry> leader, localEntry;
};

// The card of a leaderboard: the leader, and the player's own rank.
class LBCardView : public ReactiveViewLayer::View<LBCardProperties, LBCardState> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Entries = Hux::Zentro::LeaderboardS3::Entries;

  void OnPage(const std::string& error, const Entries& entries);
  void OnOwnRank(const std::string& error, const Entries& entries);
  bool SetOwnEntry(const Entries& entries);
  std::string OwnRankText() const;
  void ShowInfo();
  void OpenBoard();

  LBCardState nextState_;  // what the next render shows
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
