#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/sdk/social/Alliance.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

struct AllianceMemberListProps : ReactiveViewLayer::GameObjectProperties {
  Hux::Zentro::Id aid;
  std::string defaultStat;
};

// The members of an alliance, best first, sorted by rank or by a statistic.
class AllianceMemberListPopup : public ReactiveViewLayer::View<AllianceMemberListProps> {
 public:
  static constexpr const char *RANK_STAT = "rank", *CAMPAIGN_STAT = "camp";

  static void Open(const Hux::Zentro::Alliance& alliance, const std::string& defaultStat = RANK_STAT);

  explicit AllianceMemberListPopup(const Properties& properties) : currentStat(properties.defaultStat) {}
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  // GetSortedList keeps the alliance's order for equal scores. The alliance owns the members.
  using Scores = std::vector<std::pair<std::int32_t, const Hux::Zentro::AllianceMember*>>;
  static Scores GetSortedList(const Hux::Zentro::Alliance& alliance, const std::string& stat);

 private:
  using AlliancePtr = std::shared_ptr<Hux::Zentro::Alliance>;

  void OnAllianceChange(const AlliancePtr&) { MarkDirty(); }
  void OnMemberChange(const Hux::Zentro::Alliance::Member&, const AlliancePtr&) { MarkDirty(); }
  void OnSelectStat();
  void OnStatSelected(const std::string& stat);

  std::string currentStat;
  AlliancePtr alliance;  // last known state, so that a player who is kicked out doesn't see an empty list
};

struct AllianceMemberEntryProps : ReactiveViewLayer::GameObjectProperties {
  std::int32_t rank = 0;    // position in the list, from 1
  bool rankLabels = false;  // marks the first three in gold, silver and bronze
  std::string name, score;
  std::string icon;  // the sprite beside the score, may be empty
  std::int64_t uid = 0;
  std::int32_t lastActive = 0;  // in seconds of the server's clock
};

class AllianceMemberEntryView : public ReactiveViewLayer::View<AllianceMemberEntryProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTapped();

  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
