// What a tap on an island does, up to the battle.
#include "client/modes-extra/ave/store/AvEStore.h"

void AvEStore::OnWorldTouchTapped(const WorldTouchTapped&) {}
void AvEStore::OnMenuItemTapped(const MenuItemTapped&) {}
void AvEStore::HandleDisabledMenuItemTap(const MenuItemData&) {}
void AvEStore::ShowNodeLog(std::int32_t) {}
void AvEStore::OnInteractWithNode(const AvE::InteractWithNode&) {}
// For a bool the empty initializer is false, so the answer is no whatever the node; a caller that
// asks first goes no further.
bool AvEStore::VerifyCanInteract(const AvE::NodeData&) { return {}; }
void AvEStore::HandleNPCAction(const AvE::NodeData&) {}
void AvEStore::ShowMarchBuilder(const AvE::NodeData&, std::int32_t) {}
void AvEStore::OnStartAvEBattle(const StartAvEBattle&) {}
void AvEStore::ShowNoActionsOrStartCombat(const std::string&, const std::string&) {}
void AvEStore::CloseMarchBuilderAndStartCombat(const std::string&, const std::string&) {}
void AvEStore::OnClaimCrateResponse(const std::string&, const InstancePtr&) {}
void AvEStore::OnClaimTowerResponse(const std::string&, const InstancePtr&) {}
void AvEStore::OnActivateTower(const AvE::ActivateTower&) {}
void AvEStore::OnShareAvEHex(const AvE::ShareAvEHex&) {}
void AvEStore::OnBookmark(const AvE::BookmarkAvEHex&) {}
void AvEStore::DebugClearNode(std::int32_t) {}
