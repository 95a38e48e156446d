#pragma once

#include <string>

#include "engine/core/RecordReader.h"

// The rules' data does not fit the code.
struct RulesException : engine::RecordError {
  explicit RulesException(const std::string& message = {})
      : RecordError(message + "\nRules data might be out of date. Try uploading the latest files.") {}
};
