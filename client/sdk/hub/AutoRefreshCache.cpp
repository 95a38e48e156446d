/*
 * Keeps a JSON data set per name on the device: an encrypted file in a folder per player, and a
 * record in SecurePrefs with the file's name, a signature of that name and a hash of the data.
 * Saving writes the file first and the record last; loading hands out the data only if both hashes
 * match. SetKeys has to run before either, since both need the signing key and the encryption key.
 */
#include "client/sdk/hub/AutoRefreshCache.h"

#include "client/core/data/Crypto.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/HmacStream.h"
#include "client/core/data/JSON.h"
#include "client/core/data/SecurePrefs.h"
#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Log.h"
#include "engine/core/PathInside.h"
#include "engine/platform/Directories.h"

namespace Hux::Zentro {
namespace {

namespace fs = std::filesystem;

std::string PreferenceKey(const std::string& system) { return system + "_cache"; }

std::string Sign(Hmac& hmac, std::string_view text) { return Encoding::ToBase64Url(hmac.Update(text).Final()); }

}  // namespace

void AutoRefreshCache::SetKeys(const Json& loginData) {
  if (const std::string key = Dot::String("ccs", loginData); !key.empty()) {
    _clientCacheKey = Hmac::Sha1(Crypto::CreateKey(key));
  }
  _encryptKey = Dot::String("eKey", loginData);
}

// For the system "prizes" and player 7 this is prizes/7 in the persistent directory. The
// SecurePrefs record carries no player id, so GetCacheCheck must also look for the file in this
// folder.
fs::path AutoRefreshCache::GetCachePath(const std::string& system) const {
  const Id uid = Hub::Instance()->LoginManager->LocalUserId();
  return fs::path(engine::directories::Persistent()) / system / uid.ToString();
}

std::string AutoRefreshCache::GetCacheCheck(const std::string& system) const {
  const Json cacheInfo = SecurePrefs::GetJSON(PreferenceKey(system));
  const std::string name = Dot::String("fileName", cacheInfo);
  const auto file = engine::PathInside(GetCachePath(system), name);
  if (name.empty() || !file || !fs::exists(*file)) return {};
  // Without a signing key the name is returned unverified, but LoadCache still gives null, because
  // it requires the key itself.
  return !_clientCacheKey || Dot::String("fileNameHash", cacheInfo) == Sign(*_clientCacheKey, name) ? name : "";
}

void AutoRefreshCache::SaveCache(const std::string& system, const Json& data, const std::string& check) {
  // The old record goes first, so every early return or failure below leaves no entry that
  // LoadCache could find.
  ClearCache(system);
  if (_encryptKey.empty()) {
    Debug::LogError("System Cache failed.  Server didn't provide an encryptKey.");
    return;
  }
  const auto file = engine::PathInside(GetCachePath(system), check);  // the backend's file name must stay in the folder
  if (!file || !_clientCacheKey) return;
  try {
    engine::AtomicFile output(*file);
    const auto encrypted = Crypto::CreateEncryptionStream(engine::AsBytes(_encryptKey), output);
    // The hash is taken of the plain JSON on its way into the encryption, so LoadCache has to
    // compute it behind the decryption.
    HmacStream stream(_clientCacheKey->Reset(), *encrypted);
    const bool isWritten = JSON::Stringify(data, stream);
    const std::string dataHash = Encoding::ToBase64Url(stream.Final());
    encrypted->Close();
    if (!isWritten) {
      engine::log::Warning("Save Cache for system {} failed.  success: False, dataHash: {}", system, dataHash);
      return;
    }
    SecurePrefs::SetJSON(
        PreferenceKey(system),
        Json::Table({{"fileName", check}, {"dataHash", dataHash}, {"fileNameHash", Sign(*_clientCacheKey, check)}}));
  } catch (const std::exception& error) {
    engine::log::Warning("Save Cache for system {} failed: {}", system, error.what());
  }
}

engine::Json AutoRefreshCache::LoadCache(const std::string& system) {
  const std::string name = GetCacheCheck(system);
  if (name.empty() || _encryptKey.empty() || !_clientCacheKey) return {};
  try {
    engine::FileStream file = engine::FileStream::Open(GetCachePath(system) / name);
    const auto plain = Crypto::CreateDecryptionStream(engine::AsBytes(_encryptKey), file);
    // The signer is reused for names and data, so it is reset before a new stream.
    HmacStream stream(_clientCacheKey->Reset(), *plain);
    const Json data = JSON::Parse(stream);
    const std::string dataHash = Encoding::ToBase64Url(stream.Final());
    const bool isIntact = dataHash == Dot::String("dataHash", SecurePrefs::GetJSON(PreferenceKey(system)));
    // The hash is complete only once the parser has read the stream, so the parsed data is judged
    // afterwards.
    return isIntact && data.IsTable() ? data : Json();
  } catch (const std::exception& error) {
    engine::log::Warning("Load Cache for system {} failed: {}", system, error.what());
    return {};
  }
}

void AutoRefreshCache::ClearCache(const std::string& system) {
  // With the record emptied first, the cache counts as empty even if the folder cannot be removed.
  SecurePrefs::SetJSON(PreferenceKey(system), Json::Table());
  std::error_code error;
  fs::remove_all(GetCachePath(system), error);
  if (error) Debug::Log("Delete Folder {0} failed: {1}", GetCachePath(system).string(), error.message());
}

}  // namespace Hux::Zentro
