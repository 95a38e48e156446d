#include "client/world/details/WorldDetailsPopup.h"

#include "client/session/FeatureKillManager.h"

void WorldDetailsPopup::Open(Mode, const std::string&) { FeatureKillManager::DisabledUI(); }
