#pragma once

#include <string>

// What a RemoteAssetClient is doing, or will do next.
struct RemoteAssetClientActivity {
  enum class State {
    Idle = 0,
    ListFinished = 3,  // compares a list with the stored files
    FileDownload = 5,
    Shutdown = 7,
  };
  enum class ErrorState { None = 0, NetworkError = 1, OutOfSpace = 4 };

  State state = State::Idle;
  ErrorState errorState = ErrorState::None;  // latest error of the current list
  std::string errorDetails = {};
};
