#include "client/progression/campaign/CampaignPopup.h"

#include "engine/core/Log.h"

Hux::WindowInfoPtr CampaignPopup::Open(const Hux::Action<bool>& cb, const std::string& nid, std::string_view fromMode) {
  engine::log::Info("The campaign has no map yet; asked for {} from {}", nid, fromMode);
  cb(false);
  return nullptr;
}
