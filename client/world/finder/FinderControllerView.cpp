#include "client/world/finder/FinderControllerView.h"

#include "client/region/scene/HomeMapController.h"

void Finder::FinderControllerView::Open(std::string_view itemId) {
  HomeMapController::RegionFindItem(itemId, "Collect");
}
