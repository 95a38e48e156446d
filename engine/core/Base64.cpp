/*
 * Converts between bytes and Base64 with OpenSSL's block functions, and adjusts the sizes around
 * them, since those work in whole groups of 3 bytes and 4 characters.
 */
#include "engine/core/Base64.h"

#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/Text.h"

namespace engine {

std::string ToBase64(BytesView bytes) {
  // 5 bytes give (5 + 2) / 3 * 4 = 8 characters, plus one for the zero that is removed below.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // OpenSSL appends a zero
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
  text.pop_back();
  return text;
}

Bytes FromBase64(std::string_view base64) {
  std::string text(base64);
  std::erase_if(text, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  if (text.empty()) return {};

  // Checks the syntax first, because OpenSSL accepts some invalid Base64.
  const std::size_t end = std::min(text.find('='), text.size());
  // Counts everything from the first '=' on; the check below then requires that all of it is '='.
  const std::size_t padding = text.size() - end;
  const bool isDigits = std::all_of(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(end), [](unsigned char c) {
    return IsAsciiLetter(c) || IsAsciiDigit(c) || c == '+' || c == '/';
  });
  if (text.size() % 4 != 0 || !isDigits || padding > 2 || text.find_first_not_of('=', end) != std::string::npos) {
    throw std::invalid_argument("the text is not valid Base64");
  }

  Bytes bytes(text.size() / 4 * 3);
  EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  // OpenSSL decodes padding as zero bytes. "QQ==" yields 3 bytes, of which 1 remains.
  bytes.resize(bytes.size() - padding);
  return bytes;
}

}  // namespace engine
