/*
 * Holds the startup until the backend's status page has arrived, and for good if the page reports
 * maintenance. Entering sends a web request if the check is switched on and an endpoint is known.
 * Each update then polls the request, sends a new one after a failure, and parses a good answer
 * into a CompatVersionInfo. An outdated client goes on like a current one, since only the
 * maintenance verdict is acted on.
 */
#include "client/startup/fragments/StartFrag_CheckClientVersion.h"

#include <charconv>

#include "client/core/runtime/Version.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/fragments/StartFrag_PrepareGameplayServices.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/StartupSequencer.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace WylApp {

// ---- Status page

static std::int32_t ReadChangelist(std::string_view text) {  // 0 if there is none
  // std::from_chars accepts no leading spaces, so " 120" has to be trimmed first.
  text = engine::Trim(text);
  std::int32_t changelist = 0;
  // Stops at the first character after the digits, so the text may run on to the end of the page.
  // If there is no number or it overflows, changelist keeps its 0.
  std::from_chars(text.data(), text.data() + text.size(), changelist);
  return changelist;
}

CompatVersionInfo CompatVersionInfo::ParseForSingle(std::string_view page, std::int32_t clientChangelist) {
  constexpr std::string_view kVersion = "dev_version:";
  CompatVersionInfo info{.isLocalServer = engine::ContainsText(page, "tag: LOCAL"),
                         .isServerMaintenance = engine::ContainsText(page, "mode: maintenance"),
                         .verClientChangelist = clientChangelist,
                         .listValidChangelists = {}};
  for (auto at = page.find(kVersion); at != page.npos; at = page.find(kVersion, at + 1)) {
    const std::int32_t changelist = ReadChangelist(page.substr(at + kVersion.size()));
    if (changelist > 0) info.listValidChangelists.push_back(changelist);
  }
  // A page with "dev_version: 120" followed by "dev_version: 118" gives the list {120, 118}, and
  // 120 here.
  if (!info.listValidChangelists.empty()) info.verServerExplicitChangelist = info.listValidChangelists.front();
  return info;
}

enClientCompat CompatVersionInfo::CheckVersionReasonable() const {
  // Tested first, so that maintenance also applies to a local server and to a client whose version
  // is accepted.
  if (isServerMaintenance) return COMPAT_ServerMaint;
  const bool isAccepted = isLocalServer || verClientChangelist == verServerExplicitChangelist ||
                          engine::Contains(listValidChangelists, verClientChangelist);
  return isAccepted ? COMPAT_ClientOkay : COMPAT_ClientOutdated;
}

// ---- Version check

void StartFrag_CheckClientVersion::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_CheckNetwork, StartFrag_AosAcquireAppPermissions,
                            StartFrag_PrepareGameplayServices, StartFrag_ZentroEndpointSelect>(*this);
}

void StartFrag_CheckClientVersion::StartFrag_Enter(StartupSequencer&) {
  if (ENABLE_VERSION_CHECK && !NetZentroFusionCog::GetInstance()->GetServerEndpoint().empty()) BeginQuery();
}

void StartFrag_CheckClientVersion::BeginQuery() {
  taskQueryServer = engine::WebRequest::Send(
      {.url = NetZentroFusionCog::GetInstance()->GetServerEndpoint(), .timeout = TIMEOUT_THRESH});
}

bool StartFrag_CheckClientVersion::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  // If StartFrag_Enter sent no request, the fragment is done at once. Once maintenance has been
  // found, it never gets done.
  if (isMaintenance_ || !taskQueryServer) return !isMaintenance_;
  if (!taskQueryServer->IsDone()) return false;
  // Empties the member, which may receive the next request below, while the local pointer keeps
  // this answer alive until it has been read.
  const std::shared_ptr<engine::WebRequest> query = std::exchange(taskQueryServer, nullptr);
  if (!query->IsOk() || query->Code() > 298 || query->Text().empty()) {
    BeginQuery();
    return false;
  }
  const std::int32_t changelist = ReadChangelist(Hux::Version::GetChangeList());
  const enClientCompat compatibility =
      CompatVersionInfo::ParseForSingle(query->Text(), changelist).CheckVersionReasonable();
  isMaintenance_ = compatibility == COMPAT_ServerMaint;
  if (isMaintenance_) NoxCriticalError::ShowMaintenanceMode();
  return !isMaintenance_;
}

}  // namespace WylApp
