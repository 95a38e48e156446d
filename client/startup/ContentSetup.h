#pragma once

namespace Hux {

// Begins to mount the packs that the game came with. Hux::Assets::IsInitialized tells when they are there.
void MountContent();

}  // namespace Hux
