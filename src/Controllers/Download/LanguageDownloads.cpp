/*
 * Requests the system packs that carry the texts of one language, leaving out activities that are
 * not wanted now. downloadAllLanguageRes remembers the language it last started, so asking for it
 * again does nothing.
 */
#include "src/Controllers/Download/LanguageDownloads.h"

#include "engine/core/Text.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Services.h"

namespace {
constexpr const char* kEnglish = "en"; // what every pack speaks by itself
}

void LanguageDownloads::downloadAllLanguageRes(const std::string& language)
{
    if (toLower(language) == kEnglish || language == chosen_) return;
    // Comes before the new requests, so that it cannot drop them.
    queue_.cleanWaiting(DOWNLOAD_PRIORITY::LANGUAGE);
    chosen_ = language;
    for (const auto& [key, entry] : config_.of(DOWNLOAD_TYPE::SYSTEM)) {
        if (entry.language != language || !isWanted(key, language)) continue;
        DOWNLOAD_RES_PARAM params{DOWNLOAD_TYPE::SYSTEM, key};
        params.cbKey = "Language";
        // The key is copied because the callback can run after the loop has moved on.
        params.onSuccess = [key = key](const std::string&) {
            EventCenter::pushEvent(EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH,
                                   {{"down_type_enum", DOWNLOAD_TYPE::SYSTEM}, {"down_key", key}});
        };
        downloads_.downloadRes(params);
    }
}

std::string LanguageDownloads::getResLanguageKey(const std::string& key)
{
    size_t place = key.rfind('_');
    if (place == key.npos) return "";
    // For "quest_de" the service is asked about "de".
    return Services::value("LanguageController.getResLanguageKey", key.substr(place + 1)).text();
}

/// The texts of an activity are wanted while it can be played.
bool LanguageDownloads::isWanted(const std::string& key, const std::string& language)
{
    std::string suffix = "_" + toLower(language);
    size_t place = key.find(suffix);
    // Takes the language out of the key wherever it stands: "quest_de_2" with "de" becomes
    // "quest_2". A key without it is asked about as it is.
    std::string base = place == key.npos ? key : key.substr(0, place) + key.substr(place + suffix.size());
    return Ports::Activities::isPackageWanted(base);
}
