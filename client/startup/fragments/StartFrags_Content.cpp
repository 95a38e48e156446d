#include "client/startup/fragments/StartFrags_Content.h"

#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"
#include "client/startup/fragments/StartFrag_ZentroEndpointSelect.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_BundlesDownloadManifest::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

void StartFrag_BundlesMountLocal::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_BundlesDownloadManifest>(*this);
}

void StartFrag_BundlesDownloadRemote::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareContinentContext, StartFrag_BundlesDownloadManifest>(*this);
}

void StartFrag_BundlesMountRemote::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_BundlesDownloadRemote>(*this);
}

void StartFrag_DownloadOdr::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroEndpointSelect, StartFrag_ZentroLogin>(*this);
}

void StartFrag_DownloadOdrWait::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_DownloadOdr, StartFrag_ZentroLogin>(*this);
}

}  // namespace WylApp
