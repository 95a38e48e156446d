/*
 * Fetches the advertising ID from the device. The step creates a named scene object and hands its
 * name and a method name to DeviceBridge. The reply arrives there as JSON, goes into Hux::Version
 * and marks the component as answered, which the step polls with each update.
 */
#include "client/startup/fragments/StartFrags_Permissions.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/Version.h"
#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/StartupSequencer.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

namespace WylApp {

static constexpr const char* kAdvertRetriever = "TransientAosFetchAdvertIdResponseHandlerGO";

// Receives the device's advertising id.
class TransientAosFetchAdvertId : public engine::Component {
 public:
  bool HasAnswer() const { return hasAnswer_; }

  // The bridge is given the method as text, so this name must match the one passed in
  // StartFrag_Enter.
  static void describe(auto& type) { type.method("ReceiveResult", &TransientAosFetchAdvertId::ReceiveResult); }

 private:
  void ReceiveResult(const std::string& reply) {
    engine::Json answer;
    engine::Guarded("reading the advertising ID", [&] { answer = Hux::JSON::Parse(reply); });
    // Unless err reads "okay", in upper or lower case, the ID is cleared and tracking is off. Such
    // a reply still counts as an answer, so a device that refuses does not hold up the startup.
    const bool isKnown = engine::ToLower(answer["err"].Text()) == "okay";
    Hux::Version::AndroidAdvertisingId = isKnown ? std::string(answer["advertId"].Text()) : "";
    Hux::Version::AndroidAdvertisingAllowTracking = isKnown && answer["advertAllowTrack"].Bool();
    hasAnswer_ = true;
  }

  bool hasAnswer_ = false;
};
REGISTER_CLASS(TransientAosFetchAdvertId, engine::Component);

void StartFrag_AosRetrieveAdvertId::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_CheckNetwork>(*this);
}

void StartFrag_AosRetrieveAdvertId::StartFrag_Enter(StartupSequencer&) {
  goAosAdvertRetriever = engine::SceneObject::Create(kAdvertRetriever);
  goAosAdvertRetriever->KeepAcrossScenes();
  goAosAdvertRetriever->Add<TransientAosFetchAdvertId>();
  Hux::DeviceBridge::Instance().FetchAdvertisingId(kAdvertRetriever, "ReceiveResult");
}

bool StartFrag_AosRetrieveAdvertId::StartFrag_UpdateUntilDone(StartupSequencer&, float dt) {
  if (goAosAdvertRetriever->Get<TransientAosFetchAdvertId>()->HasAnswer()) return true;
  tmrWhiner -= dt;
  if (tmrWhiner > 0) return false;
  tmrWhiner = WHINER_DELAY;
  // The counter rises about once per second of waiting. The first five rounds are silent, so
  // logging begins with the sixth, after about 6 seconds, and the step goes on waiting.
  if (++cntWhiner > kSkippedWarnings) engine::log::Error("Awaiting Advert fetch response (cnt: {})", cntWhiner);
  return false;
}

// KeepAcrossScenes lets the object outlive scene changes, so the step has to remove it itself.
StartFrag_AosRetrieveAdvertId::~StartFrag_AosRetrieveAdvertId() { engine::DestroyNow(goAosAdvertRetriever); }

void StartFrag_AosAcquireAppPermissions::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_CheckNetwork>(*this);
}

}  // namespace WylApp
