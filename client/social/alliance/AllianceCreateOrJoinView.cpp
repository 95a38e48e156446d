#include "client/social/alliance/AllianceCreateOrJoinView.h"

#include "client/session/FeatureKillManager.h"

void AllianceCreateOrJoinView::Open(bool) { FeatureKillManager::DisabledUI(); }
