#include "client/startup/ProgressCog.h"

namespace WylApp {

void ProgressCog::StartTimer() {
  timer = 0;
  timerIsRunning = true;
}

void ProgressCog::PreloadFactionSelectPrefabs() {}

}  // namespace WylApp
