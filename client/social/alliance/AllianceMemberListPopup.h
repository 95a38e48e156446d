#pragma once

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

// The members of an alliance, the best first: by their rank, or by something that is counted of them.
class AllianceMemberListPopup : public ReactiveViewLayer::View<AllianceMemberListProps> {
 public:
  static constexpr const char *RANK_STAT = "rank", *CAMPAIGN_STAT = "camp";

  static void Open(const Hux::Zentro::Alliance& alliance, const std::string& defaultStat = RANK_STAT);

  explicit AllianceMemberListPopup(const Properties& properties) : currentStat(properties.defaultStat) {}
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  // Those of one score stand as they do in the alliance, which has them.
  using Scores = std::vector<std::pair<std::int32_t, const Hux::Zentro::AllianceMember*>>;
  static Scores GetSortedList(const Hux::Zentro::Alliance& alliance, const std::string& stat);

 private:
  using AlliancePtr = std::shared_ptr<Hux::Zentro::Alliance>;

  void OnAllianceChange(const AlliancePtr&) { MarkDirty(); }
  void OnMemberChange(const Hux::Zentro::Alliance::Member&, const AlliancePtr&) { MarkDirty(); }
  void OnSelectStat();
  void OnStatSelected(const std::string& stat);

  std::string currentStat;
  AlliancePtr alliance;  // as it was last known: who is thrown out meanwhile does not look at an empty list
};

struct AllianceMemberEntryProps : ReactiveViewLayer::GameObjectProperties {
  std::int32_t rank = 0;    // his place in the list, from 1
  bool rankLabels = false;  // the first three wear gold, silver and bronze
  std::string name, score, icon;  // the sprite beside the score, if any
  std::int64_t uid = 0;
  std::int32_t lastActive = 0;  // in seconds of the server's clock
};

// One of them.
class AllianceMemberEntryView : public ReactiveViewLayer::View<AllianceMemberEntryProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnTapped();

  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
