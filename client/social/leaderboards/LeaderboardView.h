#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/social/leaderboards/LBOverviewPopup.h"

// A whole ranking, with the player's own place above it.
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
  std::string name, icon;         // the sprite beside the score, if any
  std::int64_t uid = 0, aid = 0;  // a row of alliances has the latter only
  bool isAlliance = false;
  bool showRibbon = false;  // it is the player's own
};

// A place in a ranking.
class LBEntryView : public ReactiveViewLayer::View<LBEntryProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  static engine::Color ColorOfPlace(std::int32_t rank);  // gold, silver, bronze

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
