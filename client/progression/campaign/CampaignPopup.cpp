#include "client/progression/campaign/CampaignPopup.h"

#include "engine/core/Log.h"

void CampaignPopup::Open(const Hux::Action<bool>& closed, const std::string& nid, std::string_view fromMode) {
  engine::log::Info("The campaign has no map yet; asked for {} from {}", nid, fromMode);
  closed(false);
}
