/*
 * Keeps translations in memory and in a JSON file in the temporary cache directory. A request
 * marks its text as pending, notifies the listeners and posts to the backend; OnTranslated()
 * merges the reply, clears the mark, saves and notifies again. Entries are found by a hash of the
 * text and hold one translation per language. The constructor loads the file if there is one, and
 * Save() is where old entries are dropped.
 */
#include "client/social/chat/TranslationStore.h"

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

using engine::Json;

static std::filesystem::path CacheFile() {
  return std::filesystem::path(engine::directories::TemporaryCache()) / "trans" / "tCache.json";
}

TranslationStore::TranslationStore() {
  RegisterHandler(&TranslationStore::OnContinentContextChanged);
  if (!std::filesystem::exists(CacheFile())) return;
  engine::Guarded("reading the saved translations", [this] {
    const engine::Bytes bytes = engine::ReadFile(CacheFile());
    if (const Json cache = Hux::JSON::Parse(engine::AsText(bytes)); cache.IsTable()) MutableState().Cache = cache;
  });
}

// Forgets pending requests: after the end of a session they are never answered, and would prevent new requests for the
// same texts. Also allows new attempts for texts that could not be translated.
void TranslationStore::OnContinentContextChanged(const ContinentContextChanged&) {
  MutableState().Translating.clear();
  MutableState().Untranslated.clear();
  Notify();
}

// Remembers the hash of each text, as views may ask for the same one repeatedly. The returned
// reference survives later insertions, because a std::map doesn't move its elements.
const std::string& TranslationStore::KeyOf(std::string_view text) {
  auto& keys = MutableState().HashCache;
  if (const std::string* key = engine::FindByKey(keys, text)) return *key;
  std::string key = Hux::Encoding::ToHexString(Hux::Digest::MD5().Hash(engine::AsBytes(text)));
  return keys.emplace(text, std::move(key)).first->second;
}

Json TranslationStore::FindOrAddEntry(std::string_view text) {
  const std::string& key = KeyOf(text);
  // `ts` is set on creation and not renewed. A French translation added on day 6 to an entry from
  // day 0 expires together with the German one.
  if (!MutableState().Cache[key].IsTable()) MutableState().Cache.Set(key, Json::Table({{"ts", Hux::Time::Now()}}));
  return MutableState().Cache[key];
}

std::string TranslationStore::GetTranslation(std::string_view text, std::string_view toLang) {
  if (text.empty() || GetState()->Cache.Size() == 0) return "";
  return std::string(GetState()->Cache[KeyOf(text)][toLang].Text());
}

void TranslationStore::RequestTranslation(const std::string& text, const std::string& toLang) {
  if (text.empty()) return log.Error("Can't translate empty text");
  // Pending texts are tracked without their language, so a second language has to wait for the
  // first reply.
  if (IsTranslating(text)) return log.Warn("Already translating");
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (!GetTranslation(text, toLang).empty() || !hub) return Notify();
  FindOrAddEntry(text);
  // Marked before posting, so that the reply finds the mark to remove.
  MutableState().Translating.insert(text);
  Notify();
  hub->ApiEndPoint()->Post(
      "/translation/translate", {{"text", text}, {"toLang", toLang}},
      [this, text, toLang](const std::string&, const Json& translations) { OnTranslated(text, toLang, translations); });
}

void TranslationStore::OnTranslated(const std::string& text, const std::string& toLang, const Json& translations) {
  for (const auto& [language, translation] : translations.Members()) {
    if (language.empty() || translation.Text().empty()) continue;
    Json entry = FindOrAddEntry(text);
    // A translation that is already cached wins over a new one.
    if (!entry.Has(language)) entry.Set(language, translation);
  }
  MutableState().Translating.erase(text);
  // The error isn't examined: what counts is whether the requested language has a translation now.
  if (GetTranslation(text, toLang).empty()) MutableState().Untranslated.insert(text);
  Save();
  Notify();
}

// HashCache can stay, since its keys depend only on the texts.
void TranslationStore::DropCache() {
  MutableState().Cache = Json::Table();
  Save();
}

void TranslationStore::Save() {
  Json validEntries = Json::Table();
  for (const auto& [key, entry] : GetState()->Cache.Members()) {
    // An entry from second 1000 is kept up to and including 605800. Until the next save,
    // GetTranslation() can still return an older one.
    if (entry["ts"].Integer() + State::kValidForSeconds >= Hux::Time::Now()) validEntries.Set(key, entry);
  }
  MutableState().Cache = validEntries;
  engine::Guarded("saving the translations",
                  [&] { engine::WriteFile(CacheFile(), engine::AsBytes(Hux::JSON::Stringify(validEntries))); });
}
