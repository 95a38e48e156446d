#pragma once

namespace Hux {

// Whether what ships with the game is there and can be read. If not, the log says so, and no game can start.
bool HasContent();

// Begins to mount the packs that the game came with. Hux::Assets::IsInitialized tells when they are there. What
// developers' tools need, content/bundles/DevTools/, comes for them alone.
void MountContent(bool isForDevelopers = false);

}  // namespace Hux
