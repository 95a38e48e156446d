#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/social/alliance/AllianceStore.h"
#include "client/social/leaderboards/LBOverviewPopup.h"

// The first 100 places of a leaderboard, with the player's own above them.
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
  std::string name;
  std::string icon;               // the sprite beside the score, may be empty
  std::int64_t uid = 0, aid = 0;  // for an alliance's row, both are the alliance's id
  bool isAlliance = false;
  bool showRibbon = false;  // marks the player's own row
};

// A row of a leaderboard.
class LBEntryView : public ReactiveViewLayer::View<LBEntryProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  static engine::Color RankColor(std::int32_t rank);  // gold, silver, bronze; transparent without a rank

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
