#pragma once

#include <string>

// What a RemoteAssetClient does, or is to do next.
struct RemoteAssetClientActivity {
  enum class State {
    Idle = 0,
    ListFinished = 3,  // finds out what a list changes
    FileDownload = 5,
    Shutdown = 7,
  };
  enum class ErrorState { None = 0, NetworkError = 1, OutOfSpace = 4 };

  State state = State::Idle;
  ErrorState errorState = ErrorState::None;  // the latest of this list
  std::string errorDetails = {};
};
