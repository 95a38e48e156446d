/*
 * Reads event prizes and standings from JSON tables and matches the prizes with the boxes that
 * were awarded. ScoreReport::Update collects the awards by id, after CompetitorRank::Update has
 * read the fields that all standings share. ApplyAwards then looks up each milestone or ranked
 * range in such a map and sets its status, so it has to run again when the awards change. Updates
 * may be partial: several fields keep their earlier value if the table lacks them.
 */
#include "client/sdk/events/EventStandings.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Format.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

Id LocalUid() {
  const auto* login = Hub::Find<LoginManager>();
  return login ? login->LocalUserId() : Id::Null;
}

// Three cases must stay distinct: an id that is absent has no result yet, an empty table becomes
// nullopt, meaning no box was awarded, and other tables become a box. {"m1": {}, "m2": {"c":
// true}} gives nullopt for m1 and a claimed box for m2. If `tables` is not a table, the earlier
// awards stay.
void ReadAwards(const Json& tables, AwardedBoxes& awards) {
  if (!tables.IsTable()) return;
  awards.clear();
  for (const auto& [id, table] : tables.Members()) {
    awards.emplace(id, table.Size() > 0 ? std::optional(AwardedBox(table)) : std::nullopt);
  }
}

std::string ListPrizes(const EventPrizes& prizes) {
  std::string text;
  for (const RedeemerItem& prize : prizes) text += prize.ToString() + ",";
  return text;
}

template <class T>
std::string ListGroup(const std::string& group, const std::vector<T>& items) {
  std::string text = fmt::format("Group:{} Count:{}\n", group, items.size());
  for (const T& item : items) text += "\t" + item.ToString();
  return text;
}

}  // namespace

// Missing points are stored as -1, which tells them apart from a real 0, while a missing minimum
// contribution counts as 1.
Milestone::Milestone(const Json& table)
    : Id(Dot::String("pgrid", table)),
      Points(Dot::Integer("points", table, -1)),
      MinPoints(Dot::Integer("minContribution", table, 1)),
      FeaturedPrizes(Dot::List<RedeemerItem>("featured", table)),
      Prizes(Dot::List<RedeemerItem>("prizes", table)) {}

std::string Milestone::ToString() const {
  return fmt::format("Status:{} Points:{}-> Prizes-[{}] Featured-[{}]", engine::EnumName(Status), Points,
                     ListPrizes(Prizes), ListPrizes(FeaturedPrizes));
}

MilestoneInfo::MilestoneInfo(const Json& table)
    : Group(Dot::String("group", table)),
      Milestones(Dot::List<Milestone>("items", table)),
      MinAllianceMembership(Dot::Integer("minAllianceMembership", table)) {}

void MilestoneInfo::ApplyAwards(const AwardedBoxes& awards) {
  using enum Milestone::MilestoneStatus;
  for (Milestone& milestone : Milestones) {
    const auto award = awards.find(milestone.Id);
    // Without an entry nothing has been decided, so the milestone keeps its status.
    if (award == awards.end()) continue;
    const auto& box = award->second;
    if (!box) {
      milestone.Status = NotAwarded;
    } else if (box->NotQualified) {
      milestone.Status = NotQualified;
    } else {
      milestone.Status = box->Claimed ? Claimed : Awarded;
    }
    // Only the last branch above can set Awarded, and it runs only if there is a box, so `box` is
    // not null here.
    if (milestone.Status == Awarded) milestone.ClaimUrl = box->ClaimUrl;
  }
}

std::string MilestoneInfo::ToString() const { return ListGroup(Group, Milestones); }

RankedRange::RankedRange(const Json& table)
    : Id(Dot::String("pgrid", table)),
      Type(Dot::String("type", table, "f")),
      Min(Dot::Integer("min", table, -1)),
      Max(Dot::Integer("max", table, -1)),
      FeaturedPrizes(Dot::List<RedeemerItem>("featured", table)),
      Prizes(Dot::List<RedeemerItem>("prizes", table)),
      AlliancePrizes(Dot::List<RedeemerItem>("alliancePrizes", table)) {}

// Ranks count from 1, and a range may cover a single rank. Min 4 and Max 10 pass; a missing bound
// is read as -1 and fails. Prizes for the player or for the alliance are enough, but featured
// prizes alone are not.
bool RankedRange::IsValid() const {
  return !Id.empty() && Min > 0 && Max >= Min && !(Prizes.empty() && AlliancePrizes.empty());
}

std::string RankedRange::ToString() const {
  return fmt::format("Status:{} Min:{}Max:{}-> Prizes-[{}] Featured-[{}]", engine::EnumName(Status), Min, Max,
                     ListPrizes(Prizes), ListPrizes(FeaturedPrizes));
}

RankedRangesInfo::RankedRangesInfo(const Json& table)
    : Group(Dot::String("group", table)),
      MinScore(Dot::Integer("minScore", table)),
      MinAllianceMembership(Dot::Integer("minAllianceMembership", table)),
      RankedRanges(Dot::List<RankedRange>("items", table)) {}

// Works like the method for milestones, but the box's NotQualified flag plays no part: a range
// with a box is either claimed or awarded.
void RankedRangesInfo::ApplyAwards(const AwardedBoxes& awards) {
  using enum RankedRange::RankedRangeStatus;
  for (RankedRange& range : RankedRanges) {
    const auto award = awards.find(range.Id);
    if (award == awards.end()) continue;
    const auto& box = award->second;
    if (!box) {
      range.Status = NotAwarded;
    } else {
      range.Status = box->Claimed ? Claimed : Awarded;
    }
    if (range.Status == Awarded) range.ClaimUrl = box->ClaimUrl;
  }
}

std::string RankedRangesInfo::ToString() const { return ListGroup(Group, RankedRanges); }

CompetitorRank::CompetitorRank(const Json& table) : Source(table) { Update(table, /*absolute=*/false); }

// The validity check matters because LocalUid returns Id::Null if there is no login manager, and a
// row without an id must not match that.
bool CompetitorRank::IsLocalPlayer() const { return UserID.Valid() && UserID == LocalUid(); }

// In standings of alliances, UserID holds the alliance's id, which is why it is compared with
// `aid` here.
bool CompetitorRank::IsLocalAlliance() const {
  const auto* alliances = Hub::Find<AlliancesManager>();
  const auto alliance = alliances ? alliances->DB.currentAlliance : nullptr;
  return alliance && alliance->aid == UserID;
}

// Unless `absolute` is set, the score can only rise, so a late or outdated table does not lower
// it. With a Score of 50 and "s" of 40, the result is 50, or 40 if `absolute` is set.
void CompetitorRank::Update(const Json& table, bool absolute) {
  if (!table.IsTable()) return;
  UserID = Dot::ZentroId("_id", table);
  if (!UserID.Valid()) UserID = Dot::ZentroId("id", table);
  Name = Dot::String("n", table);
  // From here on, the present value serves as the default, so fields that the table lacks stay
  // unchanged. The id and the name above are read anew each time.
  const std::int32_t score = Dot::Integer("s", table, Score);
  Score = absolute ? score : std::max(score, Score);
  Rank = Dot::Integer("r", table, Rank);
  BonusPool = Dot::Integer("xp", table, BonusPool);
  Joined = Dot::Integer("j", table, Joined);
  LastUpdated = Dot::Integer("u", table, LastUpdated);
  FacebookID = Dot::String("fbid", table, FacebookID);
  Tag = Dot::String("tag", table, Tag);
}

std::string CompetitorRank::ToString() const {
  return fmt::format(
      "UserID:{}\nName:{}\nScore:{}\nRank:{}\nBonusPool:{}\nJoined:{}\nLastUpdated:{}\nFacebookID:{}\nTag:{}\n",
      UserID.ToString(), Name, Score, Rank, BonusPool, Joined, LastUpdated, FacebookID, Tag);
}

AwardedBox::AwardedBox(const Json& table)
    : Claimed(Dot::Bool("c", table)),
      AlreadyAwarded(Dot::Bool("aa", table)),
      NotQualified(Dot::Bool("nq", table)),
      BoxID(Dot::String("b", table)),
      Prizes(Dot::StringList("p", table)),
      ClaimUrl(Dot::String("curl", table)) {}

std::string AwardedBox::ToString() const {
  return engine::Format("Box:{0} Prizes:{1} Claimed:{2}", BoxID, Prizes.size(), Claimed);
}

void ScoreReport::Update(const Json& table, bool absolute) {
  if (!table.IsTable()) return;
  CompetitorRank::Update(table, absolute);
  ReadAwards(table["am"], AwardedMilestones);
  // Added after "am" has been read, because ReadAwards clears the map. If both list the same id,
  // the entry from "nqm" wins.
  for (const auto& [id, box] : table["nqm"].Members()) {
    AwardedMilestones.insert_or_assign(std::string(id), AwardedBox(box));
  }
  ReadAwards(table["ar"], AwardedRanked);
  // Replaces the whole list, but only if the table brings a new one. Entries whose key is not a
  // valid player id are skipped.
  if (table["c"].IsTable()) {
    Contributions.clear();
    for (const auto& [id, score] : table["c"].Members()) {
      if (const Zentro::Id uid{Json(id)}; uid.Valid()) Contributions.push_back({uid, Dot::Integer("", score)});
    }
  }
  // Cleared on each update, so an exclusion lasts only as long as tables repeat it. Only the local
  // player's entries are kept: for player 7, {"g1": {"7": {"c": "x"}}} stores "x" under "g1", and
  // entries for other players are ignored.
  PrizeGroupExclusions.clear();
  const std::string localUid = LocalUid().ToString();
  for (const auto& [group, players] : table["pge"].Members()) {
    if (players[localUid].IsTable()) PrizeGroupExclusions.emplace(group, Dot::String("c", players[localUid]));
  }
  ExtraData = Dot::Object("ed", table, Json::Table());
}

std::string ScoreReport::ToString() const {
  // A single ranked award is written out, or left empty if it has no box; otherwise only the
  // number of awards appears.
  std::string rankedText = std::to_string(AwardedRanked.size());
  if (AwardedRanked.size() == 1) {
    const auto& onlyAward = AwardedRanked.begin()->second;
    rankedText = onlyAward ? onlyAward->ToString() : "";
  }
  return fmt::format("{}AwardedMilestones:{}\nAwardedRanked:{}\n", CompetitorRank::ToString(), AwardedMilestones.size(),
                     rankedText);
}

}  // namespace Hux::Zentro
