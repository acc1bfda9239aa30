#pragma once

#include "src/Common/ClassRegistry.h"
#include "src/Common/DataFile.h"

#include <map>

/// Makes the classes that a feature has entered in the ClassRegistry below one folder, for names that come
/// from a table. A class that the code knows is simply constructed.
struct LoadObject {
    std::string src;

    /// Null when there is no such class, or its package is not on the device.
    template <class T>
    std::shared_ptr<T> createSrcObject(std::string_view path, const Value& data = {},
                                       Once<> closed = {}) const
    {
        return ClassRegistry::create<T>(src + "/" + std::string(path), data, std::move(closed));
    }
};

/// The data tables that a feature's package brings, by name. Fixed tables are typed rows in C++ instead.
struct LoadConfig {
    std::map<std::string, std::string> paths;

    /// Reads the table anew at each call, since a download may replace it. Null while the package is missing.
    Value getStaticConfig(const std::string& name) const { return dataFile::read("table", paths.at(name)); }
};
