#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <string_view>

/// The packs that can be downloaded, as the table "Controllers/DownloadConfig" lists them. Changes last for
/// the run.
class DownloadConfig {
public:
    using Entries = std::map<std::string, RES_CONFIG>; // by key

    DownloadConfig();

    /// Null for an unknown pack.
    RES_CONFIG* find(const Res& res);
    const RES_CONFIG* find(const Res& res) const { return const_cast<DownloadConfig*>(this)->find(res); }
    Entries& of(DOWNLOAD_TYPE type) { return entries_[type]; }
    std::map<DOWNLOAD_TYPE, Entries>& all() { return entries_; }
    void set(const Res& res, RES_CONFIG entry) { entries_[res.type][res.key] = std::move(entry); }

    /// "system"; empty for a kind that has no packs.
    static std::string typeName(DOWNLOAD_TYPE type);
    static DOWNLOAD_TYPE typeOf(std::string_view name);
    /// "system_inbox"
    static std::string uniqueName(const Res& res) { return typeName(res.type) + "_" + res.key; }
    /// Converts a key (a number, a string, or a function that returns one) to a string; empty for no key.
    static std::string keyOf(const Value& key);

private:
    std::map<DOWNLOAD_TYPE, Entries> entries_;
};
