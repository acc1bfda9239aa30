/*
 * Builds the messages with which the game logs in and reconnects. Both start from getSysInfo(),
 * which identifies the device, and share the build fields and the stored credential. The login
 * adds details of device and player, while the reconnect adds the theme that is being played.
 * Fields are laid on one after another, so a later one replaces an earlier one of the same name.
 */
#include "src/Controllers/Login/LoginRequest.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/io/Store.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/RunningTheme.h"
#include "src/Config/Config.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Login/LoginCredential.h"
#include "src/Ports/DeepLink.h"
#include "src/Ports/Theme.h"

#include <ctime>

namespace {

std::string localTime()
{
    // The zone offset is added first and the sum is then formatted as UTC, so the zone is not
    // applied twice. Clock 0 with an offset of 3600 gives "1970-01-01 01:00:00".
    auto local = static_cast<time_t>(Clock::wall() + Clock::zone());
    char text[32];
    tm parts{};
    strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", gmtime_r(&local, &parts));
    return text;
}

/// The country of the player's store account.
std::string storeCountry()
{
    const Device& device = Device::shared();
    // Only the iOS and Google stores are asked; elsewhere, or without a country code, the text
    // "UNKNOWN" is sent.
    if (!device.isIOS() && !device.isGoogle()) return "UNKNOWN";
    return Sdk::of(Sdk::Kind::Billing).ask("getStorefront")["countryCode"].text("UNKNOWN");
}

// Gives 1 for an iPhone, 2 for an iPad and 3 for anything else. The model is lowered first, so
// "iPhone14,5" matches.
int deviceKind()
{
    std::string model = toLower(Device::shared().profile().model);
    if (model.find("iphone") != model.npos) return 1;
    return model.find("ipad") != model.npos ? 2 : 3;
}

// Writes into the caller's message although the reference is const; the functions below rely on
// that. Existing keys are overwritten.
void add(const Value& message, const Value& fields)
{
    for (const auto& [key, value] : fields.fields()) message.set(key, value);
}

void addBuild(const Value& message)
{
    add(message, {{"package", Config::package()},
                  {"version", Config::version()},
                  {"versionCode", Config::versionCode()},
                  {"hotv", Config::HOTUPDATE_VERSION},
                  {"sysV", Device::shared().profile().systemVersion},
                  {"app_store", storeCountry()}});
#ifdef VEXA_DEBUG
    if (Store::shared().integer("PC_TESTAD") == 1) message.set("force_ad_flag", 1); // a switch for testers
#endif
}

void addTheme(const Value& message)
{
    Scene* scene = Stage::shared().scene();
    Value marks = scene ? scene->marks() : Value();
    // Outside a theme, or without a scene, the message gets no theme fields at all.
    if (!marks["themeid"].exists()) return;
    const ThemeEntry* entry = findTheme(static_cast<int>(marks["themeid"].integer()));
    // A theme may stand in for another: a nonzero useThemeID is sent instead of the scene's id. An
    // unknown theme or a useThemeID of 0 keeps the scene's.
    add(message, {{"theme_id", entry && entry->useThemeID ? Value(entry->useThemeID) : marks["themeid"]},
                  {"is_quest", marks["is_quest"]},
                  {"is_mansion_quest", marks["is_mansion"]},
                  {"is_mq_rank", marks["is_mansion_tournament"]},
                  {"is_golden_theme", marks["is_golden_theme"]},
                  {"enter_from", Ports::Theme::enterFrom().text("normal")},
                  {"high", Ports::Theme::isLounge() ? 1 : 0}});
    auto theme = RunningTheme::get();
    // A scene can carry a theme id while no theme is running; the room is then null and so are
    // both ids taken from it.
    Value room = theme ? theme->getReconnectExtraData() : Value();
    message.set("theme_room_id", room["theme_room_id"]);
    message.set("theme_seat_id", room["theme_seat_id"]);
}

} // namespace

Value LoginRequest::getSysInfo()
{
    const Device& device = Device::shared();
    if (!device.isSamsungCloud())
        return {
            {"macaddr", device.hardwareAddress()}, {"uuid", device.id()}, {"adid", device.advertisingId()}};
    Value ids = cloudIds();
    // On the cloud device the last known uuid takes the place of the device's id, which serves
    // only as fallback. Missing ids are sent as the text "nil". The advertising id comes from the
    // attribution SDK here.
    return {{"macaddr", device.hardwareAddress()},
            {"uuid", ids["LAST_UUID"].text(device.id())},
            {"tuuid", ids["TEMP_UUID"].text("nil")},
            {"luuid", ids["LAST_UUID"].text("nil")},
            {"adid", Sdk::of(Sdk::Kind::Attribution).ask("getAdid")}};
}

Value LoginRequest::cloudIds()
{
    return Sdk::of(Sdk::Kind::SignIn).ask("getCloudIds");
}

Value LoginRequest::login(const Value& extraData, const std::string& fcmToken)
{
    const Device& device = Device::shared();
    Value message = getSysInfo();
    // Laid over the device's ids, so that extra data can replace the uuid. The fields added
    // further down would in turn replace extra data of the same name.
    add(message, extraData);
    addBuild(message);
    add(message, {{"platform", Config::platform()},
                  {"ip", device.ipAddress()},
                  {"country", device.profile().country},
                  {"date", localTime()},
                  {"device_model", device.profile().model},
                  {"device", deviceKind()},
                  {"la", device.profile().language}});
    std::string link = Ports::DeepLink::getDeeplinkParam();
    if (Ports::DeepLink::isFromInvite()) message.set("invite_code", link);
    if (!fcmToken.empty()) message.set("fcm_token", fcmToken);
    // A credential in the extra data takes precedence; the stored one fills in only when none was
    // given.
    if (message["credential"].toText().empty()) message.set("credential", LoginCredential::read());
    return message;
}

Value LoginRequest::reconnect(const std::string& fcmToken)
{
    Value ids = getSysInfo();
    std::string model = Device::shared().profile().model;
    // Takes only uuid and adid from the ids; the hardware address and the cloud's additional ids
    // are left out.
    Value message{{"uuid", ids["uuid"]},
                  {"adid", ids["adid"]},
                  {"device_model", model.empty() ? "unknow" : model},
                  {"credential", LoginCredential::read()}};
    addTheme(message);
    addBuild(message);
    if (!fcmToken.empty()) message.set("fcm_token", fcmToken);
    return message;
}

// Splits a text of the form "a&b" and scales both numbers: "2100000&1050000" gives 2 and 1. A text
// without the separator is passed on unscaled with 0 as second value, so "512" gives 512 and 0.
LoginRequest::Memory LoginRequest::memory()
{
    constexpr double kMegabyte = 1050000;
    auto parts = split(Device::shared().profile().memory, '&');
    // A part that is not there counts as 0 instead of being read past the end.
    auto part = [&parts](size_t i) { return i < parts.size() ? Value(parts[i]).toNumber() : 0; };
    if (parts.size() < 2) return {part(0), 0};
    return {part(0) / kMegabyte, part(1) / kMegabyte};
}
