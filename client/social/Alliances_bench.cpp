/*
 * Times three alliance operations, each next to a simpler counterpart: finding allies against a
 * hash set, reading a reply against a bare JSON parse, and sorting members against sorting pairs
 * of numbers. Setup runs before the timed loops, so only the loop bodies count. Both sides of a
 * pair must keep the same amount of data, or their times can't be compared.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <rapidjson/document.h>

#include <algorithm>
#include <unordered_set>

#include "client/core/data/JSON.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/social/alliance/AllianceMemberListPopup.h"
#include "client/social/AllianceUtils.h"

// Benchmarks of alliance membership checks, of reading an alliance's reply and of sorting its members.
namespace Hux::Zentro {
namespace {

// The reply below states its member count as a literal 100, so change both together. Uids are 7
// apart, from 1,000,000 to 1,000,693.
constexpr int kMembers = 100;
constexpr std::int64_t kFirst = 1'000'000;

// Returns an alliance in the backend's JSON, with ten statistics for each member.
std::string AllianceText() {
  std::string members;
  for (int i = 0; i < kMembers; ++i) {
    // Doubled braces are fmt's way to write a literal brace. The text around the members isn't
    // formatted, so its braces are single.
    members += fmt::format(
        R"({}{{"uid":"{}","name":"Player {}","rank":"{}","login_time_last":1766620000,"time_last_active":1766620100,)"
        R"("time_join":1766000000,"stats":{{"lvl":{},"pcs":{},"camp":{},"davec":{},"pvp":{},"cpvp":{},"ac":{},)"
        R"("won":{},"lost":{},"power":{}}}}})",
        i ? "," : "", kFirst + i * 7, i, i == 0 ? "leader" : "member", 1 + i % 30, i * 17, -1234567 * i, i * 3, i * 5,
        i, i * 2, i * 11, i * 9, i * 7919 % 1000);
  }
  return R"({"alliance":{"uid":"20000000001","tag":"REED","name":"Reeds","count":100,"pubType":"o","data":)"
         R"({"badge":1118481},"res":{"xp":{"v":4000}}},"members":[)" +
         members + "]}";
}

void CheckThousandAllies(benchmark::State& state) {
  AlliancesManager alliances;
  const engine::Json reply = JSON::Parse(AllianceText());
  alliances.DB.SetCurrentAlliance(reply["alliance"], /*keepExistingMembers=*/false);
  alliances.DB.currentAlliance->AddMembers(reply["members"]);
  // The thousand consecutive uids include all 100 members, so 900 of the lookups are for
  // strangers.
  for (auto _ : state) {
    int allies = 0;
    for (int i = 0; i < 1000; ++i) allies += AllianceUtils::IsAlly(kFirst + i);
    benchmark::DoNotOptimize(allies);
  }
}
BENCHMARK(CheckThousandAllies);

void CheckThousandAlliesBaseline(benchmark::State& state) {
  std::unordered_set<std::int64_t> uids;
  for (int i = 0; i < kMembers; ++i) uids.insert(kFirst + i * 7);
  for (auto _ : state) {
    int allies = 0;
    for (int i = 0; i < 1000; ++i) allies += static_cast<int>(uids.count(kFirst + i));
    benchmark::DoNotOptimize(allies);
  }
}
BENCHMARK(CheckThousandAlliesBaseline);

void ReadAlliance(benchmark::State& state) {
  const std::string text = AllianceText();
  AlliancesDB db;
  // The reply names the ranks leader and member, so both are configured before ApplyRanks runs.
  db.SetConfig(JSON::Parse(R"({"ranks": {"leader": {"entitlements": ["ownership"]}, "member": {}}})"), {});
  for (auto _ : state) {
    const engine::Json reply = JSON::Parse(text);
    db.SetCurrentAlliance(reply["alliance"], /*keepExistingMembers=*/false);
    db.currentAlliance->AddMembers(reply["members"]);
    db.ApplyRanks();
  }
}
BENCHMARK(ReadAlliance);

void ReadAllianceByRapidJson(benchmark::State& state) {
  const std::string text = AllianceText();
  for (auto _ : state) {
    rapidjson::Document document;
    document.Parse(text.data(), text.size());
    benchmark::DoNotOptimize(document.MemberCount());
  }
}
BENCHMARK(ReadAllianceByRapidJson);

void SortMembers(benchmark::State& state) {
  AlliancesManager alliances;
  const engine::Json reply = JSON::Parse(AllianceText());
  Alliance alliance(reply["alliance"]);
  alliance.AddMembers(reply["members"]);
  for (auto _ : state) benchmark::DoNotOptimize(AllianceMemberListPopup::GetSortedList(alliance, "power"));
}
BENCHMARK(SortMembers);

void SortMembersBaseline(benchmark::State& state) {
  std::vector<std::pair<std::int32_t, int>> scores;
  // 7919 and 1000 share no factor, so the hundred scores all differ (0, 919, 838, ...) and the
  // index never has to break a tie.
  for (int i = 0; i < kMembers; ++i) scores.emplace_back(i * 7919 % 1000, i);
  for (auto _ : state) {
    // Each pass sorts a fresh copy, because a second pass over the same vector would find it
    // already in order.
    auto sorted = scores;
    std::ranges::stable_sort(sorted, std::greater());
    benchmark::DoNotOptimize(sorted);
  }
}
BENCHMARK(SortMembersBaseline);

}  // namespace
}  // namespace Hux::Zentro
