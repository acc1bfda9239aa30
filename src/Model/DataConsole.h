#pragma once

#ifdef VEXA_DEBUG

#include "engine/core/Singles.h"
#include "engine/core/Value.h"
#include "src/Model/DataDump.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The developer console's command "dc": looks at the data
/// store and watches it change. What is secret reads "***".
class DataConsole : public Single<DataConsole> {
public:
    using Log = std::function<void(const std::string& line)>;

    /// The words after "dc".
    void debugHandleConsoleCommand(const std::vector<std::string>& args, const Log& log);
    void debugDumpPath(const std::string& path, const Log& log, const DataDump::Limits& limits = {}) const;

private:
    void debugListKeys(const std::string& path, const Log& log) const;
    void watch(const std::vector<std::string>& args, const Log& log);
    void setWatching(bool isOn);
    void debugWatchList(const Log& log) const;
    void debugWatchAdd(const std::string& path, const Log& log);
    void debugWatchRemove(const std::string& path, const Log& log);

    bool isWatching_ = false;
    std::vector<std::string> watchFields_;
};

#endif
