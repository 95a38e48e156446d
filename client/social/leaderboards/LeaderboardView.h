#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/social/leaderboards/LBOverviewPopup.h"

// A whole leaderboard, with the player's own rank on top.
class LeaderboardView
    : public ReactiveViewLayer::View<LBCardProperties, std::optional<Hux::Zentro::LeaderboardS3::Entries>> {
 public:
  static void Open(const LBCardProperties& props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnPage(const std::string& error, const Hux::Zentro::LeaderboardS3::Entries& entries);
};

struct LBEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::int32_t rank = 0, score = 0;
  std::string name, icon;         // icon: the sprite beside the score, may be empty
  std::int64_t uid = 0, aid = 0;  // both are the alliance's id in a row of an alliance
  bool isAlliance = false;
  bool showRibbon = false;  // it is the player's own
};

// A row of a leaderboard.
class LBEntryView : public ReactiveViewLayer::View<LBEntryProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  static engine::Color ColorOfPlace(std::int32_t rank);  // gold, silver, bronze

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
