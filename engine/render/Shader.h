#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/render/Keywords.h"
#include "engine/render/PassState.h"
#include "engine/render/Property.h"
#include "engine/render/ShaderProgram.h"

namespace engine {

struct AssetFile;

// Describes how surfaces are drawn: a file below content/shaders/, whose format is explained in content/README.md. Each
// combination of keywords is compiled when it is first used.
class Shader : public Asset {
 public:
  static Shader* Find(std::string_view name);  // by name, such as "HuxG/UI/Opaque"; null if there is none

  explicit Shader(const AssetFile& file);  // throws if the file is invalid

  int RenderQueue() const { return queue_; }
  const PropertyBlock& Defaults() const { return defaults_; }  // its properties and their default values
  int PassCount() const { return static_cast<int>(passes_.size()); }
  int FindPass(std::string_view name) const;  // -1 if there is none

  // ---- For drawing
  const PassState& State(int pass) const { return passes_.at(pass).state; }
  // Returns one bit for each keyword of this shader that is enabled.
  std::uint64_t KeywordBits(const Keywords& enabled) const;
  // Returns a pass as compiled for these keywords; null if it does not compile, which is logged once.
  ShaderProgram* Program(int pass, std::uint64_t keywordBits);

 private:
  struct Pass {
    std::string name;
    PassState state;
    std::map<std::uint64_t, std::unique_ptr<ShaderProgram>> programs;  // by keyword bits; null: it does not compile
  };
  void ReadHeader(const Json& header);
  void ReadProperty(Property property, const Json& value);
  void Include(std::string_view text, const std::string& name, const AssetFile& file);
  void FindKeywords();
  std::string SourceFor(const char* stage, int pass, std::uint64_t keywordBits) const;
  std::string DescribeError(std::string message) const;

  int queue_ = 2000;
  PropertyBlock defaults_;
  std::vector<Pass> passes_;
  std::vector<std::string> files_;  // the files that source_ consists of, in the order of their #line numbers
  std::string source_;
  std::vector<Property> keywords_;
};

}  // namespace engine
