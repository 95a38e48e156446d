/*
 * Measures how far the shared battle clock is from the server's by exchanging timestamps, and
 * corrects it. While the socket is connected, Update sends a query about every 250 ms; a reply to
 * a query that is still pending can become a sample, and the median of three samples moves the
 * clock unless it is tiny. The reply must carry the query's id and send time back, because the
 * pending map does not keep the send time.
 */
#include "client/combat/channel/CombatHorologist.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "client/combat/channel/PortalCombatConnector.h"
#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Class.h"
#include "engine/core/Guid.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace WylGameplay {
namespace {

constexpr std::int64_t QUERY_INTERVAL = 250, THRESH_TransitSuspectMillis = 750;  // in milliseconds
constexpr std::int64_t NOISE_FILTER_THRESH = 10;                                 // in milliseconds
constexpr std::size_t ADJUST_MAX_SAMPLES = 3;

}  // namespace

std::int64_t CombatHorologist::GetSystemTimeMillis() { return Hux::Time::ToPosixTimeMS(engine::UtcNow()); }

void CombatHorologist::Update() {
  if (!flagQueryActive) return;
  const std::int64_t now = GetSystemTimeMillis();
  // Without its entry, a late reply gives no sample.
  std::erase_if(mapPendingInquiries, [now](const auto& inquiry) { return now >= inquiry.second; });
  if (now < tymNextQuery) return;
  tymNextQuery = now + QUERY_INTERVAL;
  QueryProdderTime(now);
}

void CombatHorologist::QueryProdderTime(std::int64_t now) {
  static std::int64_t idxSeqNext = 0;
  const CombatTempoQueryReply query{.uuidInquiry = engine::Guid::New().ToString(),
                                    .idxInquirySeq = ++idxSeqNext,
                                    .tymQuerySentMillis = CombatWallTimeMillis()};
  mapPendingInquiries[query.uuidInquiry] = now + THRESH_TransitSuspectMillis;
  portalCombatConn.combatComms.SendRequest(
      PortalCombatMessages::MessageCombatTicker,
      engine::Json::Table({{"ts", now}, {"payload", engine::WriteRecord(query).ToText()}}),
      [this](PortalCombat::enPortalErrorCodes, const std::string& error, const engine::Json&,
             const engine::Json& reply) {
        if (error.empty()) HandleOnReplyProdderTime(reply);
      });
}

void CombatHorologist::HandleOnReplyProdderTime(const engine::Json& reply) {
  const std::string payload(reply["payload"].Text());
  if (payload.empty()) return;
  auto tempo = engine::ReadRecordText<CombatTempoQueryReply>(payload);
  tempo.tymReplyReadMillis = CombatWallTimeMillis();
  if (mapPendingInquiries.erase(tempo.uuidInquiry) != 0) AddSample(tempo);
}

// Time that the server spends on the request counts as transit, because a reply after a long delay is unreliable.
void CombatHorologist::AddSample(const CombatTempoQueryReply& tempo) {
  const std::int64_t t0 = tempo.tymQuerySentMillis, t1 = tempo.tymQueryReadMillis;
  const std::int64_t t2 = tempo.tymReplySentMillis, t3 = tempo.tymReplyReadMillis;
  // The round trip without the server's own time, set even if the sample is then rejected. With t0
  // = 1000, t1 = 1540, t2 = 1550 and t3 = 1110 the ping is 110 - 10 = 100.
  portalCombatConn.SetPing(static_cast<int>((t3 - t0) - (t2 - t1)));
  const std::int64_t transit = (t3 - t0) + (t2 - t1);
  if (transit > THRESH_TransitSuspectMillis) return;
  // The first half estimates the server's lead; the second aims this clock half a transit ahead of
  // the server. With the numbers above: 980 / 2 + 120 / 2 = 550.
  listSampledAdjust.push_back((t1 + t2 - t3 - t0) / 2 + transit / 2);
  if (listSampledAdjust.size() < ADJUST_MAX_SAMPLES) return;
  std::ranges::sort(listSampledAdjust);
  // The median ignores one outlier: 40, 45 and 550 give 45. The list is emptied first, because its
  // samples were measured against the clock before this correction.
  ApplyAdjust(std::exchange(listSampledAdjust, {})[ADJUST_MAX_SAMPLES / 2]);
}

void CombatHorologist::ApplyAdjust(std::int64_t adjustment) {
  if (std::abs(adjustment) < NOISE_FILTER_THRESH) return;
  Hux::Time::AdjustCombatTimeOffset(adjustment, /*forceExplicit=*/false);
  engine::NotifyAll("CombatHorologist.OnCombatClockAdjust", OnCombatClockAdjust);
}

}  // namespace WylGameplay
