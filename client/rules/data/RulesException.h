#pragma once

#include <stdexcept>
#include <string>

// The rules' data does not fit the code.
struct RulesException : std::runtime_error {
  explicit RulesException(const std::string& message = {})
      : std::runtime_error(message + "\nRules data might be out of date. Try uploading the latest files.") {}
};
