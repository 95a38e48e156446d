#include "client/economy/crafting/ParallelCraftUI.h"

REGISTER_CLASS(ParallelCraftUI, NoxPopup);

void ParallelCraftUI::Open(const std::shared_ptr<BuildingData>& building) { Show<ParallelCraftUI>(InitInfo{building}); }
void ParallelCraftUI::SelectCraft(const std::string&) {}
void ParallelCraftUI::Refresh() {}
void ParallelCraftUI::ClosePopup() { CloseWindow(); }
void ParallelCraftUI::PointToCraftItem(std::string_view) {}
void ParallelCraftUI::PointToCraftButton() {}
