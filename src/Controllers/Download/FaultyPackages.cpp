/*
 * Clears the records of packages that a server config lists as faulty. fetchAgain picks the
 * entries for the running build and for the player, isFirstTime lets each entry through once per
 * device, and clearErrorRes does the clearing and reports it. fetchAgainIfLossy stands apart: it
 * looks at one pack and, for two fixed keys, clears the record and requests a new download at
 * once.
 */
#include "src/Controllers/Download/FaultyPackages.h"

#include "engine/core/Text.h"
#include "engine/io/Store.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Lobby.h"

namespace {

/// False when this device has done it before.
bool isFirstTime(const std::string& mark)
{
    std::string key = "res_error_" + mark;
    if (Store::shared().integer(key) != 0) return false;
    // Set before the clearing is done, so an entry whose clearing fails is not tried again.
    Store::shared().set(key, 1);
    return true;
}

void ofBuild(const Value& errors, const std::string& version)
{
    for (const auto& [error, packages] : errors.fields())
        if (isFirstTime(version + error.toText())) FaultyPackages::clearErrorRes(packages);
}

void ofPlayer(const Value& errors, const std::string& player)
{
    for (const auto& [index, packages] : errors.fields()) {
        if (!isFirstTime(player + "_" + index.toText())) continue;
        // Each package is wrapped in a list of its own, since clearErrorRes expects a list of
        // packages. Those without a type or a key are passed over, though the entry already counts
        // as done.
        for (const auto& [place, package] : packages.fields())
            if (package[1].exists() && package[2].exists())
                FaultyPackages::clearErrorRes(Value::list({package}));
    }
}

} // namespace

void FaultyPackages::fetchAgain(int64_t player)
{
    Value errors = DataCenter::get("config.download_err_res");
    for (const auto& [key, entry] : errors.fields())
        if (key.toNumber() == Config::versionCode()) ofBuild(entry, std::to_string(Config::versionCode()));
    std::string id = std::to_string(player);
    ofPlayer(errors[id], id);
}

void FaultyPackages::clearErrorRes(const Value& list)
{
    if (!list.isTable()) return;
    std::vector<std::string> cleared;
    for (const Value& entry : list.list()) {
        std::string key = entry[2].toText();
        // Only packages for which clearMD5 returns true are reported: type 4 with key "x" becomes
        // "4_x".
        if (entry[1].isNumber() && !key.empty() &&
            DownloadController::getInstance().clearMD5(static_cast<DOWNLOAD_TYPE>(entry[1].integer()), key))
            cleared.push_back(entry[1].toText() + "_" + key);
    }
    send_codeInfo_VL(
        Splunk_Type::LOG,
        {{"msg", "clear_error_res"}, {"hotV", Config::HOTUPDATE_VERSION}, {"res", join(cleared, ",")}});
}

void FaultyPackages::fetchAgainIfLossy(const Res& res)
{
    auto& downloads = DownloadController::getInstance();
    // The key alone decides here; whatever type came in, it is the theme that is cleared.
    if (res.key == "12004") {
        downloads.clearMD5(DOWNLOAD_TYPE::THEME, res.key);
        Ports::Lobby::downloadTheme(12004);
    }
    if (res.key == "rize_vezid") {
        downloads.clearMD5(res.type, res.key);
        downloads.downloadRes(
            {res.type, res.key, [](const std::string&) {}, {}, {}, "downloadRes" + res.key});
    }
}
