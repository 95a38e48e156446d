/*
 * Implements the finding functions of HomeMapController so that they find nothing, as an
 * alternative to HomeMapControllerItemFinder.cpp: both define the same functions, so a program can
 * link only one of them.
 */
#include "client/region/scene/HomeMapController.h"

bool HomeMapController::HasValidGoTo(std::string_view, std::int32_t, std::int32_t, std::string_view) { return false; }
std::optional<ItemSourceInfo> HomeMapController::FindGotoTypes(std::string_view, std::string_view, std::int32_t,
                                                               std::int32_t) {
  return std::nullopt;
}
// Unlike the full search, this false comes without closing popups.
bool HomeMapController::RegionFindItem(std::string_view, std::string_view, bool, std::int32_t, std::int32_t) {
  return false;
}
bool HomeMapController::RegionFindRegionBuilding(std::string_view) { return false; }
bool HomeMapController::RegionFindEventCenter() { return false; }
bool HomeMapController::RegionFindMeetGiver() { return false; }
bool HomeMapController::GotoItemInRegion(std::string_view, std::string_view, bool) { return false; }
