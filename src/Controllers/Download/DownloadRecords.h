#pragma once

#include "src/Controllers/Download/DownloadQueue.h"

/// What became of a pack's download in this run.
struct DownloadRecord {
    Res res;
    DOWNLOAD_PRIORITY priority = DOWNLOAD_PRIORITY::ENTRANCE;
    int order = 1;
    double zip_size = 0;
    DOWNLOAD_RES_STATE state = DOWNLOAD_RES_STATE::WAITING;
    int try_count = 0;
    std::optional<int64_t> start_time, end_time; // of the latest attempt, on the device's clock
    std::optional<int> error_code;
    std::string error_msg;
    std::string zip_file, md5_file;
    std::string force_type; // only of forced packs
    bool is_force_entrance = false, is_force_theme = false;
};

/// A log of this run's downloads, for developers. Only kept in debug mode.
class DownloadRecords {
public:
    /// The details of a pack that a new record needs.
    struct Pack {
        Res res;
        double zip_size = 0;
        std::string zip_file, md5_file;
        bool isThere = false;
    };

    void onStart(const Pack& pack, const DownloadTask& task);
    void onSuccess(const Res& res);
    void onError(const DownloadTask& task, int code, const std::string& text, bool isFinal);
    void onForced(const Pack& pack, const std::string& force_type, bool isForTheme);

    using Filter = std::optional<DOWNLOAD_RES_STATE>; // nullopt: all records
    const std::vector<DownloadRecord>& all() const { return records_; }
    std::string text(Filter state = {}) const;
    /// {records, summary, message}. Leaves out the packs that were found present.
    Value table(Filter state = {}) const;
    Value stats() const;
    using Print = std::function<void(const std::string& line)>;
    void print(Filter state = {}, bool writeToFile = false, Print logFn = {}) const;
    /// The path, or empty when it could not be written.
    std::string writeFile(const std::string& name = "download_records.json") const;

private:
    DownloadRecord* find(const Res& res);
    DownloadRecord& begin(const Pack& pack);
    std::vector<const DownloadRecord*> sorted(Filter state) const;

    std::vector<DownloadRecord> records_; // in the order they began
};
