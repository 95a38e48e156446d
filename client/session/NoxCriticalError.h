#pragma once

namespace WylApp {

// What the player has to answer before the game can go on.
class NoxCriticalError {
 public:
  static void ShowDownloadRequired();  // whether to fetch the rest of the game now
};

}  // namespace WylApp
