#include "client/progression/tours/TourManager.h"

bool TourManager::GoThere(const LocationInfo&) { return false; }
void TourManager::GoThere(const ItemSourceInfo&) {}
