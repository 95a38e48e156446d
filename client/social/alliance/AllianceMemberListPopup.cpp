#include "client/social/alliance/AllianceMemberListPopup.h"

#include "client/session/FeatureKillManager.h"

void AllianceMemberListPopup::Open(const Hux::Zentro::Alliance&, const std::string&) {
  FeatureKillManager::DisabledUI();
}
