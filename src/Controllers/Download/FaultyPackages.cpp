#include "src/Controllers/Download/FaultyPackages.h"

#include "engine/io/Store.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/DataCenter.h"

namespace {

/// False when this device has done it before.
bool isFirstTime(const std::string& mark)
{
    std::string key = "res_error_" + mark;
    if (Store::shared().integer(key) != 0) return false;
    Store::shared().set(key, 1);
    return true;
}

void ofBuild(const Value& errors, const std::string& version)
{
    for (const auto& [error, packages] : errors.fields())
        if (isFirstTime(version + error.toText())) DownloadController::getInstance().clearErrorRes(packages);
}

void ofPlayer(const Value& errors, const std::string& player)
{
    for (const auto& [index, packages] : errors.fields()) {
        if (!isFirstTime(player + "_" + index.toText())) continue;
        for (const auto& [place, package] : packages.fields())
            if (package[1].exists() && package[2].exists())
                DownloadController::getInstance().clearErrorRes(Value::list({package}));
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
