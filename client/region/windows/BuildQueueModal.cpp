#include "client/region/windows/BuildQueueModal.h"

REGISTER_CLASS(BuildQueueModal, NoxModal);

Hux::WindowInfoPtr BuildQueueModal::Open(Style) { return nullptr; }
