/*
 * Turns queued measurements into JSON payloads and posts them to the backend. On a main tick with
 * a session and a known player, waiting payloads are sent first, then a job takes over the queued
 * events, serializes them on a worker thread and hands back the result. The mutex guards just the
 * list of unsent events; the endpoint and the deferred payloads are used without it.
 */
#include "client/session/MetricalsCog.h"

#include <fmt/format.h>

#include "client/core/data/JSON.h"
#include "client/kernel/CogManager.h"
#include "client/kernel/LaborPoolCog.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/platform/Platform.h"

namespace WylApp {
namespace {

struct MetricEventsBatch {
  static constexpr int METRICALS_VERSION = 2;

  int verMetricals = METRICALS_VERSION;
  std::vector<MetricalEvent> listMetricEvents;

  static void describe(auto& type) {
    Fields<&MetricEventsBatch::verMetricals, &MetricEventsBatch::listMetricEvents>(type);
  }
};

}  // namespace

// Serializes all unsent measurements on a worker thread. The cog outlives these threads.
class MetricalsCog::LaborerPrepAndSendMetricals : public WylCommon::ILabor {
 public:
  explicit LaborerPrepAndSendMetricals(MetricalsCog& parent) : parent(parent) {}

  void Labor_Run() override {
    MetricEventsBatch batch;
    {
      const std::lock_guard lock(parent.unsentMutex_);
      // Swapping takes all events at once and leaves an empty list behind. The lock is held for
      // the swap alone, so threads that queue events do not wait for the serialization.
      batch.listMetricEvents.swap(parent.listMetricsUnsent);
    }
    // A second job may be queued before the first has run, and then finds nothing. Its payload
    // stays empty, and Labor_Complete sends nothing.
    if (!batch.listMetricEvents.empty()) msgPayloadJson = Hux::JSON::Stringify(engine::WriteRecord(batch));
  }

  void Labor_Complete() override {
    if (msgPayloadJson.empty()) return;
    // Checked again here because the session may have ended while the worker was busy.
    if (parent.IsConnectToApi()) {
      parent.DispatchMetricals(msgPayloadJson);
    } else {
      parent.listDeferredMetricalsPayloads.push_back(std::move(msgPayloadJson));
    }
  }

 private:
  MetricalsCog& parent;
  std::string msgPayloadJson;
};

void MetricalsCog::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  cogLabor = mgrCogs.CogMgr_GetCog<WylCommon::LaborPoolCog>();
  mgrCogs.CogMgr_GetCog<NetZentroFusionCog>()->AttachEarlobe(*this);
}

void MetricalsCog::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<NetZentroFusionCog>()->DetachEarlobe(*this);
}

// Fetched anew after each successful login, because a failure or the end of the session sets the
// pointer to null.
void MetricalsCog::ZENTROSTAT_ConnectSuccess() { netZentroApi = Hux::Zentro::Hub::Instance()->ApiEndPoint(); }

void MetricalsCog::QueueMetrical(MetricalEvent met) {
  if (!ENABLE_METRICALS) return;
  const std::lock_guard lock(unsentMutex_);
  listMetricsUnsent.push_back(std::move(met));
}

void MetricalsCog::CountForCombat(std::string_view eventName) {
  MetricalsCog* cog = GetInstance();
  if (!cog) return;
  // The plain 1 selects the integer constructor, so the count ends up in valInt and not in valDec.
  cog->QueueMetrical({METCAT_Combat, METTYPE_GenIncr,
                      fmt::format("ClientCombat.CLC.{}.{}", GetNetworkConnectionTypeLabel(), eventName), 1});
}

std::string MetricalsCog::GetNetworkConnectionTypeLabel() {
  using engine::platform::Reachability;
  switch (engine::platform::GetReachability()) {
    case Reachability::None: return "NoInternet";
    case Reachability::MobileData: return "CarrierData";
    case Reachability::LocalNetwork: return "WifiLan";
  }
  return "Unknown";
}

void MetricalsCog::CheckAndSendUnsentMetricals() {
  // A user id of 0 means that no player is known yet. Events stay queued until then.
  if (!netZentroApi || Hux::Zentro::Hub::Instance()->LocalUserId() == 0) return;
  // The exchange empties the member before sending, so a payload goes out once.
  for (const std::string& payload : std::exchange(listDeferredMetricalsPayloads, {})) DispatchMetricals(payload);
  {
    // Avoids starting a job on ticks without new events. The lock is released before the job is
    // queued, and the job takes it again.
    const std::lock_guard lock(unsentMutex_);
    if (listMetricsUnsent.empty()) return;
  }
  cogLabor->QueueLaborTask(std::make_shared<LaborerPrepAndSendMetricals>(*this));
}

// Sends a batch without retries, because a lost batch does no harm.
void MetricalsCog::DispatchMetricals(const std::string& payload) {
  const Hux::Zentro::RequestPtr request = netZentroApi->Post("/metricals_routes/mets_sseq");
  request->AddData("query", payload);
  request->numRetries = 0;
  request->mayFail = true;
  netZentroApi->Service(request);
}

}  // namespace WylApp
