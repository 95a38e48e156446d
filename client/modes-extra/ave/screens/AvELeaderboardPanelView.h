#pragma once

#include <string>
#include <vector>

#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/ave/AvEData.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

enum class AvELeaderboardStyle { Modal, BriefingRoom };
enum class AvELeaderboardType { Overall, Team };

struct AvELeaderboardPanelProperties : ReactiveViewLayer::GameObjectProperties {
  AvELeaderboardStyle style = AvELeaderboardStyle::Modal;
  std::string aveConfigId;
  std::vector<AvE::AvEParticipantData> participants;  // in any order
  AvELeaderboardType leaderboardType = AvELeaderboardType::Overall;
  int leaderboardHeight = AvEUIConfig::Instance().BriefingRoomLeaderboardHeight;
  bool showActionsSpent = false;
  std::string scrollViewContentID;  // a different id scrolls back to the start
};

// The participants of a run, sorted by score.
class AvELeaderboardPanelView : public ReactiveViewLayer::View<AvELeaderboardPanelProperties> {
 public:
  using Style = AvELeaderboardStyle;
  using LeaderboardType = AvELeaderboardType;

  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
};

struct AvELeaderboardEntryProperties : ReactiveViewLayer::GameObjectProperties {
  int rank = 0;  // from 1
  AvE::AvEParticipantData participant;
  bool showActionsSpent = false;
};

// An entry of the leaderboard. A tap opens the options for that player.
class AvELeaderboardEntryView : public ReactiveViewLayer::View<AvELeaderboardEntryProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTapped();

  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};  // renders again when names and pictures arrive
};
