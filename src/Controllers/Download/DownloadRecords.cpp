/*
 * Keeps a debug log with a single record per pack and renders it as text, as table rows or as
 * sums. The start and force hooks look a pack up first and begin a record when there is none; the
 * success and error hooks change a record that exists and pass over other packs. Just the hooks
 * that begin records ask for debug mode, so nothing is logged while it is off. The text and the
 * table take their records from the same sorted selection, and printing and the file are built on
 * those two.
 */
#include "src/Controllers/Download/DownloadRecords.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadConfig.h"
#include "src/Controllers/Download/DownloadRecordsFile.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

using State = DOWNLOAD_RES_STATE;

constexpr double kMegabyte = 1024 * 1024;
constexpr size_t kManyRecords = 50;

// Cut to whole seconds, the unit in which lineOf() prints a duration.
int64_t now()
{
    return static_cast<int64_t>(Clock::wall());
}

// The enumerator's value is the index, from ENTRANCE at 0 to PRELOAD at 6. A priority inserted in
// the enum needs its name at the same place here, or the later ones shift and the last reads past
// the array.
const char* nameOf(DOWNLOAD_PRIORITY priority)
{
    static const char* const names[] = {"ENTRANCE", "HIGHEST",  "HIGH",   "NORMAL",
                                        "ERROR",    "LANGUAGE", "PRELOAD"};
    return names[static_cast<int>(priority)];
}

// The states begin at 1, so WAITING finds its name at index 1 and the entry at 0 merely fills the
// gap.
const char* nameOf(State state)
{
    static const char* const names[] = {"UNKNOWN", "WAITING", "LOADING", "SUCCESS", "FAILED"};
    return names[static_cast<int>(state)];
}

// Cuts to two decimals rather than rounding, so a size is not shown larger than it is: 2096000
// bytes are 1.9989 megabytes and give 1.99, not 2.00.
double megabytes(double bytes)
{
    return std::floor(bytes / kMegabyte * 100) / 100;
}

// From one megabyte up the size has two decimals; below that it is in whole kilobytes with the
// rest dropped, so 1536 bytes give 1KB and 1000 bytes give 0KB.
std::string sizeText(double bytes)
{
    if (bytes >= kMegabyte) return format("%.2fMB", megabytes(bytes));
    return format("%dKB", static_cast<int>(bytes / 1024));
}

// Nothing for a pack that has not started. Without an end the time runs up to now, so the result
// grows from call to call while a download is under way.
std::optional<int64_t> durationOf(const DownloadRecord& record)
{
    if (!record.start_time) return {};
    return record.end_time.value_or(now()) - *record.start_time;
}

// onForced() gives a pack that is already there one time as both start and end. table() goes by
// that equality to leave it out.
bool wasPresent(const DownloadRecord& record)
{
    return record.state == State::SUCCESS && record.start_time == record.end_time;
}

std::string lineOf(const DownloadRecord& record)
{
    std::string line = format("[%s] %s | Priority:%s(%d) Order:%d | Size:%s | State:%s | Try:%d",
                              nameOf(record.state), DownloadConfig::uniqueName(record.res).c_str(),
                              nameOf(record.priority), static_cast<int>(record.priority), record.order,
                              sizeText(record.zip_size).c_str(), nameOf(record.state), record.try_count);
    if (auto duration = durationOf(record))
        line += " duration:" + std::to_string(*duration) + (record.end_time ? "s" : "s(ongoing)");
    // A code or a text alone is enough for this part: with no code it reads error:[:text]. A
    // failed attempt that will be retried shows up here too, while the state is still LOADING.
    if (record.error_code || !record.error_msg.empty())
        line += " error:[" + (record.error_code ? std::to_string(*record.error_code) : "") + ":" +
                record.error_msg + "]";
    if (record.is_force_entrance) line += " | Force:" + record.force_type;
    return line;
}

// Turns a missing number into an empty Value, which recordsFile then writes as null instead of as
// a misleading 0.
template <class T>
Value valueOf(const std::optional<T>& number)
{
    return number ? Value(*number) : Value();
}

Value textOrNothing(const std::string& text)
{
    return text.empty() ? Value() : Value(text);
}

// The file takes its members from these keys by name, through kRecord in DownloadRecordsFile.cpp.
// A key that is renamed or added here has to be changed there as well to reach the file.
Value rowOf(const DownloadRecord& record)
{
    return {{"down_type_enum", record.res.type},
            {"down_key", record.res.key},
            {"down_type_name", DownloadConfig::typeName(record.res.type)},
            {"priority", record.priority},
            {"priority_name", nameOf(record.priority)},
            {"order", record.order},
            {"zip_size", record.zip_size},
            {"size_str", sizeText(record.zip_size)},
            {"state", record.state},
            {"state_name", nameOf(record.state)},
            {"try_count", record.try_count},
            {"start_time", valueOf(record.start_time)},
            {"end_time", valueOf(record.end_time)},
            {"duration", valueOf(durationOf(record))},
            {"error_code", valueOf(record.error_code)},
            {"error_msg", textOrNothing(record.error_msg)},
            {"zip_file", record.zip_file},
            {"md5_file", record.md5_file},
            {"force_type", textOrNothing(record.force_type)},
            {"is_force_entrance", record.is_force_entrance}};
}

// Running totals over whichever records the caller adds, so the caller's filter decides what they
// cover. The counters are indexed by the state's value, 1 to 4, which is why there are five.
struct Sums {
    int total = 0, ofState[5] = {};
    double size = 0, successSize = 0;

    void add(const DownloadRecord& record)
    {
        ++total;
        ++ofState[static_cast<int>(record.state)];
        size += record.zip_size;
        if (record.state == State::SUCCESS) successSize += record.zip_size;
    }
    int of(State state) const { return ofState[static_cast<int>(state)]; }
    // Holds the sums that both table() and stats() report; stats() adds successSize itself, and
    // table() adds the size in megabytes.
    Value table() const
    {
        return {{"total", total},
                {"success", of(State::SUCCESS)},
                {"failed", of(State::FAILED)},
                {"loading", of(State::LOADING)},
                {"waiting", of(State::WAITING)},
                {"total_size", size}};
    }
};

} // namespace

// --- Keeping ---

DownloadRecord* DownloadRecords::find(const Res& res)
{
    // The pointer goes into records_, so it holds only until the next record is added, which may
    // move them all.
    auto found = std::find_if(records_.begin(), records_.end(),
                              [&](const DownloadRecord& record) { return record.res == res; });
    return found == records_.end() ? nullptr : &*found;
}

// Does not look for an earlier record, so callers try find() first to keep one per pack. The
// reference is valid until the next call. What is not set here keeps its default, such as the
// state WAITING.
DownloadRecord& DownloadRecords::begin(const Pack& pack)
{
    DownloadRecord record;
    record.res = pack.res;
    record.zip_size = pack.zip_size;
    records_.push_back(std::move(record));
    return records_.back();
}

// Runs again for a retry and then reuses the record: the start time moves to the new attempt and
// the last error is cleared, while the force marks stay.
void DownloadRecords::onStart(const Pack& pack, const DownloadTask& task)
{
    if (!Config::appDebugMode) return;
    DownloadRecord* known = find(pack.res);
    DownloadRecord& record = known ? *known : begin(pack);
    record.state = State::LOADING;
    record.priority = task.priority;
    record.order = task.order;
    record.try_count = task.try_count;
    record.start_time = now();
    record.end_time.reset();
    record.error_code.reset();
    record.error_msg.clear();
    record.zip_file = pack.zip_file;
    record.md5_file = pack.md5_file;
}

// Needs no check of the debug mode, since a pack without a record is passed over. The errors of
// earlier attempts are wiped, but try_count still tells of them.
void DownloadRecords::onSuccess(const Res& res)
{
    DownloadRecord* record = find(res);
    if (!record) return;
    record->state = State::SUCCESS;
    record->end_time = now();
    record->error_code.reset();
    record->error_msg.clear();
}

void DownloadRecords::onError(const DownloadTask& task, int code, const std::string& text, bool isFinal)
{
    DownloadRecord* record = find(task.res);
    if (!record) return;
    record->try_count = task.try_count;
    record->error_code = code;
    record->error_msg = text;
    // With a retry to come, the record keeps its state and gets no end time, so its duration goes
    // on running.
    if (!isFinal) return;
    record->state = State::FAILED;
    record->end_time = now();
}

// A pack with a record keeps its state, priority and times and merely gains the mark. It can carry
// both marks, one from the entrance and one from a theme.
void DownloadRecords::onForced(const Pack& pack, const std::string& force_type, bool isForTheme)
{
    if (!Config::appDebugMode) return;
    DownloadRecord* record = find(pack.res);
    if (!record) {
        record = &begin(pack);
        record->priority = isForTheme ? DOWNLOAD_PRIORITY::HIGHEST : DOWNLOAD_PRIORITY::ENTRANCE;
        record->zip_file = pack.zip_file;
        record->md5_file = pack.md5_file;
        if (pack.isThere) {
            record->state = State::SUCCESS;
            // One call of now() serves both times. Two calls could fall on either side of a
            // second, and wasPresent() would then miss the pack.
            record->start_time = record->end_time = now();
        }
    }
    record->force_type = force_type.empty() ? DOWN_FORCE_TYPE::DEFAULT : force_type;
    (isForTheme ? record->is_force_theme : record->is_force_entrance) = true;
}

// --- Looking ---

std::vector<const DownloadRecord*> DownloadRecords::sorted(Filter state) const
{
    // Holds pointers into records_, so the result must be used before another record is added.
    std::vector<const DownloadRecord*> chosen;
    for (const DownloadRecord& record : records_)
        if (!state || record.state == *state) chosen.push_back(&record);
    // Orders by priority, then by order, then by start time. A record that has not started counts
    // as 0 and so comes before started ones of the same rank.
    auto place = [](const DownloadRecord* record) {
        return std::tuple(record->priority, record->order, record->start_time.value_or(0));
    };
    // Stable, so records that tie on all three stay in the order they began.
    std::stable_sort(chosen.begin(), chosen.end(), [&](auto* a, auto* b) { return place(a) < place(b); });
    return chosen;
}

// Each early return gives a single sentence in place of a listing; table() reuses the first two as
// its message.
std::string DownloadRecords::text(Filter state) const
{
    if (!Config::appDebugMode) return "Download records only available in debug mode";
    if (records_.empty()) return "No download records";
    auto chosen = sorted(state);
    if (chosen.empty()) return "No matching download records";
    std::vector<std::string> lines = {format("=== Download Records (Total: %zu) ===", chosen.size()), ""};
    Sums sums;
    for (const DownloadRecord* record : chosen) {
        sums.add(*record);
        lines.push_back(lineOf(*record));
    }
    lines.push_back("");
    lines.push_back(format("Summary: Total=%d Success=%d Failed=%d Loading=%d TotalSize=%.2fMB", sums.total,
                           sums.of(State::SUCCESS), sums.of(State::FAILED), sums.of(State::LOADING),
                           megabytes(sums.size)));
    return join(lines, "\n");
}

// Rows and sums both skip the packs found present, unlike text(). With three records, one of them
// present, the total is 2 here and 3 there.
Value DownloadRecords::table(Filter state) const
{
    Value rows = Value::table();
    Sums sums;
    for (const DownloadRecord* record : sorted(state)) {
        if (wasPresent(*record)) continue;
        sums.add(*record);
        rows.add(rowOf(*record));
    }
    Value summary = sums.table();
    Value listing = {{"summary", summary}, {"records", rows}};
    if (sums.total > 0)
        summary.set("total_size_mb", megabytes(sums.size));
    else if (!Config::appDebugMode || records_.empty())
        listing.set("message", text());
    else
        listing.set("message", "No matching download records");
    return listing;
}

// Counts the packs found present too, so its totals can be higher than those of table().
Value DownloadRecords::stats() const
{
    Sums sums;
    for (const DownloadRecord& record : records_) sums.add(record);
    Value table = sums.table();
    table.set("success_size", sums.successSize);
    return table;
}

void DownloadRecords::print(Filter state, bool writeToFile, Print logFn) const
{
    Print print = logFn ? logFn : [](const std::string& line) { logs::info(line); };
    size_t count = table(state)["records"].length();
    // Only a hint: the whole listing is still printed after it. The limit itself passes, so it
    // takes 51 records to bring it up.
    if (count > kManyRecords)
        print(format("Too many records (%zu), consider using getDownloadRecordsTable() or "
                     "writeDownloadRecordsToFile()",
                     count));
    // Passed on line by line, so that logFn gets each line in a call of its own.
    for (const std::string& line : split(text(state), '\n')) print(line);
    if (!writeToFile) return;
    std::string name = state ? std::to_string(static_cast<int>(*state)) : "all";
    std::string path = writeFile("download_records_" + name + ".json");
    if (path.empty()) return;
    print("Records also written to file: " + path);
    print("ADB download: adb pull " + path);
}

// An empty result means either that debug mode is off or that no place could be written to;
// print() then leaves out the lines about the file.
std::string DownloadRecords::writeFile(const std::string& name) const
{
    if (Config::appDebugMode) return recordsFile::write(name, table());
    logs::info("writeDownloadRecordsToFile: only available in debug mode");
    return {};
}
