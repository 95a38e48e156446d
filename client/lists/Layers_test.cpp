// Checks which folders of the client may include which others, as described in ARCHITECTURE.md.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>
#include <utility>

namespace {

// Returns the file's layer, from 0 at the bottom; 5 for families, which are not listed.
int LayerIndex(const std::string& file) {
  static const std::pair<const char*, int> kLayers[] = {
      {"core/", 0},    {"kernel/", 0}, {"assets/", 1},  {"sdk/", 1},
      {"rules/", 2},   {"ui/", 3},     {"session/", 4}, {"startup/cinematics/", 5},  // used by all families
      {"startup/", 6}, {"lists/", 7},  {"main.cpp", 7}};
  for (const auto& [start, layer] : kLayers) {
    if (file.starts_with(std::string("client/") + start)) return layer;
  }
  return file.starts_with("standins/") ? 2 : 5;
}

TEST(LayersTest, IncludesPointDown) {
  const std::regex ofTests("(_test|_bench)\\.cpp$|Test\\w*\\.h$");
  for (const char* top : {"client", "standins"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
      const std::string file = entry.path().generic_string();
      const int layer = LayerIndex(file);
      if (std::regex_search(file, ofTests) || (layer > 2 && !file.ends_with(".h"))) continue;
      std::ifstream text(file);
      for (std::string line; std::getline(text, line);) {
        if (!line.starts_with("#include \"client/")) continue;
        const std::string other = line.substr(10, line.size() - 11);
        EXPECT_LE(LayerIndex(other), layer) << file << " must not include " << other;
      }
    }
  }
}

}  // namespace
