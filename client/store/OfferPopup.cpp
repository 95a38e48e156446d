#include "client/store/OfferPopup.h"

#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(OfferPopup, NoxModal);

Hux::WindowInfoPtr OfferPopup::Open(const Offer& offer, const std::string&) { return Show<OfferPopup>(offer); }

bool OfferPopup::IsOpen() { return Hux::WindowManager::Instance()->IsInStack(QueltWindowLayer::Modal(), kName); }
