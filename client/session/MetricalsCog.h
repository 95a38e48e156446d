#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/kernel/Cog.h"
#include "client/session/NetZentroFusionCog.h"

namespace Hux::Zentro {
class EndPoint;
}
namespace WylCommon {
class LaborPoolCog;
}

namespace WylApp {

enum enMetricalCategory : std::int32_t { METCAT_Common = 0, METCAT_StartSeq = 1, METCAT_Combat = 2 };
enum enMetricalType : std::int32_t {
  METTYPE_Undefined = 0,
  METTYPE_GenIncr = 1,
  METTYPE_GenDecr = 2,
  METTYPE_GenTime = 3,
  METTYPE_GenDial = 4,
  METTYPE_GenHist = 5,
};

// A single measurement.
struct MetricalEvent {
  MetricalEvent() = default;
  MetricalEvent(enMetricalCategory cat, enMetricalType type, std::string key, std::int64_t value)
      : cat(cat), type(type), key(std::move(key)), valInt(value) {}
  MetricalEvent(enMetricalCategory cat, enMetricalType type, std::string key, std::int32_t value)
      : MetricalEvent(cat, type, std::move(key), std::int64_t{value}) {}
  MetricalEvent(enMetricalCategory cat, enMetricalType type, std::string key, float value)
      : cat(cat), type(type), key(std::move(key)), valDec(value) {}

  enMetricalCategory cat = METCAT_Common;
  enMetricalType type = METTYPE_Undefined;
  std::string key = "UnknownKey";  // such as "Fragments.Duration.ZentroLogin"
  std::int64_t valInt = 0;
  float valDec = 0;

  static void describe(auto& type) {
    Fields<&MetricalEvent::cat, &MetricalEvent::type, &MetricalEvent::key, &MetricalEvent::valInt,
           &MetricalEvent::valDec>(type);
  }
};

// Collects measurements, and sends them to the backend in batches once the player is known.
class MetricalsCog : public WylCommon::Cog<MetricalsCog>, public IZentroStatusEarlobe {
 public:
  static inline bool ENABLE_METRICALS = false;  // set before startup; if false, measurements are dropped

  void QueueMetrical(MetricalEvent met);  // any thread may call this
  // Counts an event under the key "ClientCombat.CLC." + network type + "." + `eventName`.
  static void CountForCombat(std::string_view eventName);
  bool IsConnectToApi() const { return netZentroApi; }
  bool flagIsLoggedIn() const { return IsConnectToApi(); }
  // Returns how the device reaches the internet, for the keys of measurements: "NoInternet", "CarrierData" or
  // "WifiLan".
  static std::string GetNetworkConnectionTypeLabel();

  void ZENTROSTAT_ConnectSuccess() override;
  void ZENTROSTAT_ConnectFailure(const std::string&) override { netZentroApi = nullptr; }
  void ZENTROSTAT_ConnectTerminate() override { netZentroApi = nullptr; }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager&, float) override {
    if (ENABLE_METRICALS) CheckAndSendUnsentMetricals();
  }

 private:
  class LaborerPrepAndSendMetricals;

  void CheckAndSendUnsentMetricals();
  void DispatchMetricals(const std::string& payload);

  Hux::Zentro::EndPoint* netZentroApi = nullptr;  // the session's endpoint; null without a session
  WylCommon::LaborPoolCog* cogLabor = nullptr;
  std::mutex unsentMutex_;
  std::vector<MetricalEvent> listMetricsUnsent;
  // Batches that were ready only after the session had ended. They are sent in the next session.
  std::vector<std::string> listDeferredMetricalsPayloads;
};

}  // namespace WylApp
