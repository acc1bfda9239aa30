/*
 * Answers the `dc` console commands of debug builds, which print parts of the DataCenter's tree
 * and watch it for changes. The first word selects the command, the remaining words form a path,
 * and valueAt() looks it up. Answers go to the log function that the caller passes, whereas
 * watched changes go to the program's own log, with the call stack. Besides the build flag, the
 * commands need Config::appDebugMode at run time.
 */
#include "src/Model/DataConsole.h"

#ifdef VEXA_DEBUG

#include "engine/core/CallStack.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "platform/Secrets.h"
#include "src/Config/Config.h"
#include "src/Model/DataCenter.h"

#include <algorithm>
#include <ctime>

namespace {

constexpr const char* kWatchUsage = "用法: dc watch on|off|list|add <path>|del <path>";

// This table is only printed. The words are matched in debugHandleConsoleCommand() and watch(), so
// a new command needs a change in both places.
const std::pair<const char*, const char*> kHelp[] = {
    {"dc help", "显示本帮助"},
    {"dc keys xxx", "打印 xxx 下所有子字段，不会递归打印"},
    {"dc get user", "递归打印目标字段，例如 user"},
    {"dc get user.xxx.yyy", "递归打印指定路径的值，例如 user.xxx.yyy"},
    {"dc user.xxx", "简写，等同 dc get user.xxx"},
    {"dc watch on|off", "字段变更监控开关"},
    {"dc watch list", "打印当前监控字段列表"},
    {"dc watch add <path>", "添加监控路径"},
    {"dc watch del <path>", "移除监控路径"},
};

void showHelp(const DataConsole::Log& log)
{
    log("=== DataCenter (dc) ===");
    for (const auto& [command, meaning] : kHelp) log(format("  %-30s - %s", command, meaning));
}

std::string pathFrom(const std::vector<std::string>& args, size_t first)
{
    // Words are joined with dots, so "dc get user coins" asks for "user.coins" just as the dotted
    // form does. Too few words give an empty path.
    return args.size() > first ? join({args.begin() + static_cast<long>(first), args.end()}, ".") : "";
}

std::string lastKey(const std::string& path)
{
    // Without a dot npos + 1 wraps to 0, and the whole path is the key.
    return path.substr(path.rfind('.') + 1);
}

/// A false value counts too.
Value valueAt(const std::string& path)
{
    if (path.empty()) return DataCenter::roots();
    Value value = DataCenter::roots().at(path);
    // A missing value stays missing even under a secret name, so callers can still report that the
    // path does not exist.
    return value.exists() && isSecret(lastKey(path)) ? Value("***") : value;
}

std::string localTime()
{
    // gmtime() applies no time zone, so the offset is added to the seconds before.
    time_t seconds = static_cast<time_t>(Clock::wall()) + Clock::zone();
    char text[32];
    strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", gmtime(&seconds));
    return text;
}

void logChange(const char* what, const std::string& path, const Value& before, const Value& after)
{
    auto text = [&](const Value& value) {
        std::string key = lastKey(path);
        // The value is wrapped in a table under its own key, because masking needs the name to
        // judge it, and is then taken out again.
        Value shown = masked({{key, value}})[key];
        return shown.isTable() ? json::write(shown) : shown.toText();
    };
    std::string line =
        format("[%s] [DataCenter] [INFO] %s | 字段: %s", localTime().c_str(), what, path.c_str());
    // Values are shown only for a replacement; a field that appears or goes away is logged with
    // its path alone.
    if (before.exists() && after.exists()) line += " | 旧值: " + text(before) + " -> 新值: " + text(after);
    logs::info(line + "\n调用堆栈:\n" + CallStack::now());
}

} // namespace

void DataConsole::debugHandleConsoleCommand(const std::vector<std::string>& args, const Log& log)
{
    // A first word that is no command becomes the start of a path: "dc user.coins" reaches the
    // last branch and is joined from word 0, while "dc get user.coins" is joined from word 1.
    std::string command = args.empty() ? "help" : args[0];
    if (!Config::appDebugMode)
        log("[DataCenter] 仅 Debug 模式可用");
    else if (command == "help")
        showHelp(log);
    else if (command == "keys")
        debugListKeys(pathFrom(args, 1), log);
    else if (command == "watch")
        watch(args, log);
    else if (command == "get" && args.size() == 1)
        log("用法: dc get <path>");
    else
        debugDumpPath(pathFrom(args, command == "get" ? 1 : 0), log);
}

void DataConsole::debugListKeys(const std::string& path, const Log& log) const
{
    Value value = valueAt(path);
    if (!value.exists()) return log("路径不存在: " + path);
    if (!value.isTable())
        return log(path + " = " + DataDump::text(value) + " (" + DataDump::kind(value) + ")");
    log("keys@" + (path.empty() ? "root" : path) + ":");
    for (const auto& [key, field] : DataDump::sorted(value))
        log("  " + key.toText() + " : " + DataDump::kind(field));
}

void DataConsole::debugDumpPath(const std::string& path, const Log& log, const DataDump::Limits& limits) const
{
    // valueAt() would answer an empty path with all the roots, so it is refused before the lookup.
    // debugListKeys() accepts it and lists the roots.
    if (path.empty()) return log("[DataCenter] 请指定路径，例如: dc get user");
    Value value = valueAt(path);
    if (!value.exists()) return log("路径不存在: " + path);
    for (const std::string& line : DataDump::lines(path, value, limits)) log(line);
}

void DataConsole::watch(const std::vector<std::string>& args, const Log& log)
{
    std::string command = args.size() > 1 ? args[1] : "";
    std::string path = pathFrom(args, 2);
    if (command == "on" || command == "off") {
        setWatching(command == "on");
        log(isWatching_ ? "DataCenter 字段监控已开启" : "DataCenter 字段监控已关闭");
    } else if (command == "list") {
        debugWatchList(log);
    } else if (command == "add") {
        debugWatchAdd(path, log);
    } else if (command == "del" || command == "remove") {
        debugWatchRemove(path, log);
    } else {
        log(kWatchUsage);
    }
}

void DataConsole::setWatching(bool isOn)
{
    isWatching_ = isOn;
    // The watched paths stay in the list, so turning the watch on again resumes with them.
    if (!isOn) return DataCenter::setWatcher(nullptr);
    // The store keeps this function with a pointer to the console, so the console must live until
    // the watch is off. The list is read at each change, so added and removed paths take effect at
    // once.
    DataCenter::setWatcher(
        [this](const char* what, const std::string& path, const Value& before, const Value& after) {
            // A path matches when it contains the watched text: "user.coins" also catches
            // "user.coins.bonus", but not a write that replaces "user" as a whole.
            auto isPart = [&](const std::string& field) { return path.find(field) != path.npos; };
            if (std::any_of(watchFields_.begin(), watchFields_.end(), isPart))
                logChange(what, path, before, after);
        });
}

void DataConsole::debugWatchList(const Log& log) const
{
    log(std::string("watch enabled: ") + (isWatching_ ? "true" : "false"));
    log(watchFields_.empty() ? "watchFields: (empty)" : "watchFields:");
    for (const std::string& field : watchFields_) log("  " + field);
}

void DataConsole::debugWatchAdd(const std::string& path, const Log& log)
{
    if (path.empty()) return log("用法: dc watch add <path>");
    // Only a path that has a value now can be added; a field that the server sends later has to be
    // added after it has arrived.
    if (!valueAt(path).exists()) return log("路径不存在: " + path);
    if (std::find(watchFields_.begin(), watchFields_.end(), path) != watchFields_.end())
        return log("已在监控列表: " + path);
    watchFields_.push_back(path);
    log("已添加监控: " + path);
}

void DataConsole::debugWatchRemove(const std::string& path, const Log& log)
{
    // std::erase() returns how many entries it removed, and 0 selects the message that nothing was
    // found.
    log((std::erase(watchFields_, path) ? "已移除监控: " : "未找到监控项: ") + path);
}

#endif
