#include <filesystem>
#include <memory>
#include <string>

#include "client/combat/session/CombatLordContext.h"
#include "client/combat/sim/FrameFables.h"
#include "client/combat/sim/SimFablerRelay.h"
#include "client/core/runtime/Coroutines.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Json.h"
#include "engine/core/Stream.h"
#include "engine/gui/DevMenu.h"
#include "engine/platform/Directories.h"

// Saves the state of a battle to disk and restores it later, so that developers can see the same moment again after
// changing how it is displayed. It can only be restored in a battle of the same players on the same map.
namespace {

using engine::Json;
using WylCombatSim::SnapshotKeeper;
using Knob = std::shared_ptr<WylCombatSim::SimContextKnob>;
using Snapshot = std::shared_ptr<const WylCombatSim::PendingFable>;

std::string SavedBattlePath() { return engine::directories::Persistent() + "/kept-battle.json"; }

// Returns the current battle if it is simulated on this device alone. Otherwise logs a message and returns null.
Knob LocalBattle() {
  const auto context = WylGameplay::CombatLordContext::CurrentCombatContext();
  Knob knob = context ? context->GetSimContextKnob() : nullptr;
  if (knob && !knob->IsNetworkedCombat()) return knob;
  engine::log::Info("{}", knob ? "The server decides this battle" : "There is no battle");
  return nullptr;
}

void Write(const WylCombatSim::PendingFable& snapshot) {
  const Json record = Json::Table({{"version", static_cast<std::int64_t>(snapshot.oskelFromSnapshot)},
                                   {"frame", snapshot.idxSnapshotFrameNumber},
                                   {"data", snapshot.strSnapshotPackedData},
                                   {"packed", snapshot.snapSizeCompressed},
                                   {"size", snapshot.snapSizeUncompressed},
                                   {"crc", static_cast<std::int64_t>(snapshot.crcSnapDataCompressed)},
                                   {"encoding", snapshot.strSnapEncodeFormat}});
  engine::WriteFile(SavedBattlePath(), engine::AsBytes(record.ToText()));
  engine::log::Info("Saved the battle as it is at frame {}", snapshot.idxSnapshotFrameNumber);
}

Hux::Coroutines::Routine SaveNextSnapshot() {
  constexpr float kTimeoutSeconds = 10;  // a paused battle takes no snapshot
  Snapshot snapshot;
  co_await engine::Until(
      [&] {
        snapshot = SnapshotKeeper::Take();
        return snapshot != nullptr;
      },
      kTimeoutSeconds);
  if (snapshot) Write(*snapshot);
}

const engine::DevMenu keep("Battle/Keep", [] {
  const Knob knob = LocalBattle();
  if (!knob) return;
  SnapshotKeeper::Request(*knob);
  Hux::Coroutines::Run(SaveNextSnapshot());
});

const engine::DevMenu back("Battle/Back", [] {
  const Knob knob = LocalBattle();
  if (!knob) return;
  if (!std::filesystem::exists(SavedBattlePath())) return engine::log::Info("No battle has been saved");
  const engine::Bytes text = engine::ReadFile(SavedBattlePath());
  const Json battle = engine::ReadJson(engine::AsText(text)).value;
  WylApp::FrameFables::GetInstance()->QueueCompressedSnapshotToApplyToLogic(
      *knob, {.oskelFromSnapshot = static_cast<std::uint32_t>(battle["version"].Integer()),
              .idxSnapshotFrameNumber = static_cast<int>(battle["frame"].Integer()),
              .strSnapshotPackedData = std::string(battle["data"].Text()),
              .snapSizeCompressed = static_cast<int>(battle["packed"].Integer()),
              .snapSizeUncompressed = static_cast<int>(battle["size"].Integer()),
              .crcSnapDataCompressed = static_cast<std::uint32_t>(battle["crc"].Integer()),
              .strSnapEncodeFormat = std::string(battle["encoding"].Text())});
});

}  // namespace
