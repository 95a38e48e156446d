/*
 * Turns a shader file into programs for the device. The constructor reads the JSON header into
 * passes and default values, joins the file and its includes into one text, and then collects the
 * keywords from that text. Program compiles the text on demand, once per pass and set of keyword
 * bits, after SourceFor has put the matching #defines in front. The keyword list must not change
 * after loading, since a bit's position stands for a keyword in every cached program.
 */
#include "engine/render/Shader.h"

#include <charconv>
#include <stdexcept>

#include "engine/assets/Catalog.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/render/Device.h"

namespace engine {

REGISTER_CLASS(Shader, Asset);

namespace {

// The variable exists for its initializer, which registers the loader.
const bool areShadersLoaded =
    resources::AddLoader<Shader>("shaders", [](const AssetFile& file) { return std::make_unique<Shader>(file); });

// Each keyword takes one bit of a std::uint64_t; a shift by 64 or more would be undefined.
constexpr std::size_t kMaxKeywords = 64;

// GLSL wants #version ahead of all other code, so SourceFor begins with one of these. ES also
// needs a default precision for floats in fragment shaders.
constexpr const char* kDesktopStart = "#version 330 core\n";
constexpr const char* kEsStart = "#version 300 es\nprecision highp float;\nprecision highp int;\n";

bool IsWordCharacter(char character) {
  return IsAsciiLetter(static_cast<unsigned char>(character)) || IsAsciiDigit(static_cast<unsigned char>(character)) ||
         character == '_';
}

}  // namespace

Shader* Shader::Find(std::string_view name) { return resources::Find<Shader>(name); }

// ---- Reading a file

Shader::Shader(const AssetFile& file) {
  SetName(file.address);
  std::string_view text = AsText(file.bytes);
  Json header;
  // The header stays in the text that goes to Include: for GLSL it is a comment, and keeping it
  // makes line numbers match the file.
  if (text.starts_with("/*")) {
    const std::size_t end = text.find("*/");
    const ParsedJson read = ReadJson(text.substr(2, end - 2));
    if (!read.error.empty()) throw std::runtime_error(read.error);
    header = read.value;
  }
  ReadHeader(header);
  Include(text, file.address, file);
  // Needs the complete text, because included files can bring in keywords, too.
  FindKeywords();
}

void Shader::ReadHeader(const Json& header) {
  PassState shared;
  // A header without "passes" yields one pass, made from this empty table.
  Json passes = Json::List({Json::Table()});
  for (const auto& [key, value] : header.Members()) {
    if (key == "queue") {
      queue_ = static_cast<int>(value.Integer());
    } else if (key == "properties") {
      for (const auto& [name, defaultValue] : value.Members()) ReadProperty(name, defaultValue);
    } else if (key == "passes") {
      passes = value;
    } else if (!shared.Read(key, value)) {
      throw std::runtime_error(fmt::format("unknown key {} of a shader", key));
    }
  }
  // Passes are built only now because "passes" may precede shared keys such as "cull". Each starts
  // with a copy of the shared state, which its own keys then override.
  for (const Json& passData : passes.Items()) {
    Pass& pass = passes_.emplace_back();
    pass.state = shared;
    for (const auto& [key, value] : passData.Members()) {
      if (key == "name") {
        pass.name = value.Text();
      } else if (!pass.state.Read(key, value)) {
        throw std::runtime_error(fmt::format("unknown key {} of a pass", key));
      }
    }
  }
}

void Shader::ReadProperty(Property property, const Json& value) {
  if (value.IsNumber()) {
    defaults_.SetFloat(property, static_cast<float>(value.Number()));
  } else if (value.IsList() && value.Size() <= 4) {
    // Missing components stay 0: [1, 0.5] becomes (1, 0.5, 0, 0).
    Vector4 vector(0);
    for (std::size_t i = 0; i < value.Size(); ++i) vector[static_cast<int>(i)] = static_cast<float>(value[i].Number());
    defaults_.SetVector(property, vector);
  } else if (value.Text() == "White" || value.Text() == "Black") {
    defaults_.SetTexture(property, value.Text() == "White" ? Texture::White() : Texture::Black());
    defaults_.SetVector(property.ScaleAndOffset(), {1, 1, 0, 0});
  } else {
    throw std::runtime_error(fmt::format("{} cannot be {}", property.Name(), value.ToText()));
  }
}

// Appends a file and all files that it includes, each only once. #line tells the compiler where a line comes from.
void Shader::Include(std::string_view text, const std::string& name, const AssetFile& file) {
  constexpr std::string_view kInclude = "#include \"";
  const std::size_t fileIndex = files_.size();
  // Listed before its lines are read, so files that include each other do not recurse forever.
  files_.push_back(name);
  source_ += fmt::format("#line 1 {}\n", fileIndex);
  int number = 0;
  for (const std::string_view line : Split(text, '\n')) {
    ++number;
    if (!line.starts_with(kInclude)) {
      source_ += line;
      source_ += '\n';
      continue;
    }
    // Takes the name between the quotes: Corner from #include "Corner".
    const std::string other(line.substr(kInclude.size(), line.find('"', kInclude.size()) - kInclude.size()));
    if (!Contains(files_, other)) {
      const auto included = file.catalog->ReadReferenced(other, typeid(Shader));
      if (!included) throw std::runtime_error(fmt::format("line {}: shader text {} not found", number, other));
      Include(AsText(*included), other, file);
    }
    source_ += fmt::format("#line {} {}\n", number + 1, fileIndex);
  }
}

// Finds the shader's keywords: the words that appear in its #if and #elif lines.
void Shader::FindKeywords() {
  for (std::string_view line : Split(source_, '\n')) {
    if (!line.starts_with("#if") && !line.starts_with("#elif")) continue;
    // Drops the directive itself, up to the first blank or parenthesis.
    line.remove_prefix(std::min(line.find_first_of(" \t("), line.size()));
    while (!line.empty()) {
      const auto end = std::ranges::find_if_not(line, IsWordCharacter);
      const std::string_view word(line.begin(), end);
      // Removes at least one character, or the loop would never get past a symbol. "#if
      // defined(INVERTED) || PASS == 1" yields only INVERTED.
      line.remove_prefix(std::max<std::size_t>(word.size(), 1));
      const bool isBuiltIn =
          word == "VERTEX" || word == "FRAGMENT" || word == "PASS" || word == "defined" || word == "GL_ES";
      if (word.empty() || isBuiltIn || IsAsciiDigit(static_cast<unsigned char>(word[0]))) continue;
      const auto isKnown = [&](Property property) { return property.Name() == word; };
      if (std::ranges::none_of(keywords_, isKnown)) keywords_.emplace_back(word);
    }
  }
  if (keywords_.size() > kMaxKeywords) throw std::runtime_error("too many keywords");
}

int Shader::FindPass(std::string_view name) const { return IndexOf(passes_, name, &Pass::name); }

// ---- Compiling

std::uint64_t Shader::KeywordBits(const Keywords& enabled) const {
  std::uint64_t keywordBits = 0;
  for (std::size_t i = 0; i < keywords_.size(); ++i) {
    if (enabled.Has(keywords_[i])) keywordBits |= std::uint64_t(1) << i;
  }
  return keywordBits;
}

ShaderProgram* Shader::Program(int pass, std::uint64_t keywordBits) {
  auto& programs = passes_.at(pass).programs;
  const auto cached = programs.find(keywordBits);
  // A cached null is an answer, too: it keeps a broken shader from being compiled and logged at
  // each draw. A program whose context is gone is built anew.
  if (cached != programs.end() && (!cached->second || cached->second->IsAlive())) return cached->second.get();
  auto& program = programs[keywordBits];
  // If the constructor throws, this null remains as the record of the failure.
  program = nullptr;
  try {
    program = std::make_unique<ShaderProgram>(SourceFor("VERTEX", pass, keywordBits),
                                              SourceFor("FRAGMENT", pass, keywordBits));
  } catch (const std::exception& error) {
    log::Error("{}", DescribeError(error.what()));
  }
  return program.get();
}

std::string Shader::SourceFor(const char* stage, int pass, std::uint64_t keywordBits) const {
  std::string text = render::Device::Current()->IsEs() ? kEsStart : kDesktopStart;
  text += fmt::format("#define {} 1\n#define PASS {}\n", stage, pass);
  // Lets both stages share one declaration: "varying vec2 uv;" is an output of the vertex stage
  // and an input of the fragment stage.
  text += stage == std::string_view("VERTEX") ? "#define varying out\n" : "#define varying in\n";
  for (std::size_t i = 0; i < keywords_.size(); ++i) {
    if (keywordBits >> i & 1) text += fmt::format("#define {} 1\n", keywords_[i].Name());
  }
  // source_ starts with its own #line, so the lines in front do not shift reported numbers.
  return text + source_;
}

// Returns the compiler's first error, such as "1:12(5): error: ...", with the file's name instead of its number.
std::string Shader::DescribeError(std::string message) const {
  message.resize(std::min(message.find('\n'), message.size()));
  std::size_t number = 0;
  const auto [end, error] = std::from_chars(message.data(), message.data() + message.size(), number);
  // A message without a known file number is passed on with the shader's name. Otherwise `end`
  // points behind the number: with Corner as file 1, "1:12(5): error" becomes
  // "shaders/Corner.glsl:12(5): error".
  if (error != std::errc() || number >= files_.size()) return fmt::format("shader {}: {}", Name(), message);
  return fmt::format("shaders/{}.glsl{}", files_[number],
                     std::string_view(message).substr(static_cast<std::size_t>(end - message.data())));
}

}  // namespace engine
