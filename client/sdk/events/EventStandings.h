#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"

// The prizes and rankings of an event.
namespace Hux::Zentro {

class EventsEvent;
struct AwardedBox;
using AwardedBoxes = std::map<std::string, std::optional<AwardedBox>, std::less<>>;  // nullopt: nothing was awarded
using EventPrizes = std::vector<RedeemerItem>;

// A number of points that earns a prize.
struct Milestone {
  enum class MilestoneStatus { Awarded, NeedsContribution, NotAwarded, Claimed, NotQualified };

  std::string Id;
  std::int32_t Points;
  std::int32_t MinPoints;  // the player's own minimum contribution
  EventPrizes FeaturedPrizes, Prizes;
  MilestoneStatus Status = MilestoneStatus::NotAwarded;
  std::string ClaimUrl;  // empty unless awarded

  explicit Milestone(const engine::Json& table);
  bool IsValid() const { return !Id.empty() && Points >= 1 && !Prizes.empty(); }
  std::int32_t CompareTo(const Milestone& other) const { return (Points > other.Points) - (Points < other.Points); }
  std::string ToString() const;
};

struct MilestoneInfo {
  std::string Group;
  std::vector<Milestone> Milestones;
  std::int32_t MinAllianceMembership = 0;  // required seconds in the alliance

  MilestoneInfo() = default;
  explicit MilestoneInfo(const engine::Json& table);
  void ApplyAwards(const AwardedBoxes& awards);
  std::string ToString() const;
};

// A range of ranks that earns a prize.
struct RankedRange {
  enum class RankedRangeStatus { NotAwarded, Awarded, Claimed, NeedsContribution };

  std::string Id;
  std::string Type;  // "f": Min and Max are ranks; otherwise, percentages of all competitors
  std::int32_t Min, Max;
  EventPrizes FeaturedPrizes, Prizes, AlliancePrizes;
  RankedRangeStatus Status = RankedRangeStatus::NotAwarded;
  std::string ClaimUrl;

  explicit RankedRange(const engine::Json& table);
  bool IsValid() const;
  std::string ToString() const;
};

struct RankedRangesInfo {
  std::string Group;
  std::int32_t MinScore = 0;
  std::int32_t MinAllianceMembership = 0;
  std::vector<RankedRange> RankedRanges;

  RankedRangesInfo() = default;
  explicit RankedRangesInfo(const engine::Json& table);
  void ApplyAwards(const AwardedBoxes& awards);
  std::string ToString() const;
};

// An entry of a ranking: a player or an alliance.
struct CompetitorRank {
  Id UserID;
  std::string Name, Tag, FacebookID;
  std::int32_t Score = 0;
  // Called when points from a TagMultiplierEvent are reported, with the event and these points.
  Action<const std::shared_ptr<EventsEvent>&, std::int32_t> OnScoreChanged;
  std::int32_t Rank = -1;
  std::int32_t BonusPool = 0;
  std::int32_t Joined = -1, LastUpdated = -1;
  engine::Json Source;

  CompetitorRank() = default;
  explicit CompetitorRank(const engine::Json& table);
  bool IsValid() const { return UserID.Valid() && !Name.empty() && Score >= 0 && Rank >= 1; }
  bool IsLocalPlayer() const;
  bool IsLocalAlliance() const;
  void Update(const engine::Json& table, bool absolute);  // unless `absolute`, the score never decreases
  std::string ToString() const;
};

// What was awarded for a milestone or a rank.
struct AwardedBox {
  bool Claimed, AlreadyAwarded, NotQualified;
  std::string BoxID;
  std::vector<std::string> Prizes;
  std::string ClaimUrl;

  explicit AwardedBox(const engine::Json& table);
  std::string ToString() const;
};

struct CompetitorContribution {
  Id id;
  std::int32_t score = 0;
};

// The score and the awards of the local player or their alliance.
struct ScoreReport : CompetitorRank {
  AwardedBoxes AwardedMilestones, AwardedRanked;  // by the ids of milestones and ranges
  std::vector<CompetitorContribution> Contributions;
  std::map<std::string, std::string> PrizeGroupExclusions;
  engine::Json ExtraData = engine::Json::Table();

  bool Reported() const { return Joined > 0; }
  void Update(const engine::Json& table, bool absolute);  // keeps scores, ranks and awards that `table` lacks
  std::string ToString() const;
};

}  // namespace Hux::Zentro
