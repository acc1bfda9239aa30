/*
 * Writes a listing of download records as JSON into a folder from which a developer can fetch it.
 * Fixed member lists decide which values are written, in what order and in what form, and the text
 * is put together by hand from them. The target folder is found by trial writes, and if writing
 * there fails the file goes to the run's own folder. The caller gets the path that worked, or an
 * empty string.
 */
#include "src/Controllers/Download/DownloadRecordsFile.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "platform/Device.h"
#include "src/Config/Config.h"

namespace {

// Tells written() how to print a member. The two forms ending in OrNull print null when the value
// is missing; the others expect it to be there.
enum class Form { Whole, Decimals, Text, Boolean, NumberOrNull, TextOrNull };
struct Member {
    const char* name;
    Form form;
};
using Members = std::vector<Member>;

// The members appear in the file in this order. The names must match the keys that DownloadRecords
// puts in its summary.
const Members kSummary = {{"total", Form::Whole},           {"success", Form::Whole},
                          {"failed", Form::Whole},          {"loading", Form::Whole},
                          {"waiting", Form::Whole},         {"total_size", Form::Whole},
                          {"total_size_mb", Form::Decimals}};
// Matches the keys of rowOf() in DownloadRecords.cpp. A key of the row that is not listed here
// does not reach the file.
const Members kRecord = {{"down_type_enum", Form::Whole},
                         {"down_key", Form::Text},
                         {"down_type_name", Form::Text},
                         {"priority", Form::Whole},
                         {"priority_name", Form::Text},
                         {"order", Form::Whole},
                         {"zip_size", Form::Whole},
                         {"size_str", Form::Text},
                         {"state", Form::Whole},
                         {"state_name", Form::Text},
                         {"try_count", Form::Whole},
                         {"start_time", Form::NumberOrNull},
                         {"end_time", Form::NumberOrNull},
                         {"duration", Form::NumberOrNull},
                         {"error_code", Form::NumberOrNull},
                         {"error_msg", Form::TextOrNull},
                         {"zip_file", Form::Text},
                         {"md5_file", Form::Text},
                         {"force_type", Form::TextOrNull},
                         {"is_force_entrance", Form::Boolean}};

std::string quoted(std::string text)
{
    // The backslash has to come first. Were it replaced after the quote, the backslash just put
    // before a quote would itself be doubled, and the quote would end the string early.
    const char* const escapes[][2] = {
        {"\\", "\\\\"}, {"\"", "\\\""}, {"\n", "\\n"}, {"\r", "\\r"}, {"\t", "\\t"}};
    for (auto [what, by] : escapes) text = replaceAll(std::move(text), what, by);
    return "\"" + text + "\"";
}

std::string written(const Value& value, Form form)
{
    // Comes before the other forms so that a missing number or text is not read as one.
    if (!value.exists() && (form == Form::NumberOrNull || form == Form::TextOrNull)) return "null";
    if (form == Form::Decimals) return format("%.2f", value.number());
    if (form == Form::Boolean) return value.boolean() ? "true" : "false";
    if (form == Form::Text || form == Form::TextOrNull) return quoted(value.text());
    // Whole numbers end up here, and so do the NumberOrNull values that exist.
    return numberText(value.number());
}

// The indent is that of the closing brace, and members stand two spaces deeper. The opening brace
// gets none, because it follows a key or an indent that the caller has written.
std::string object(const Value& row, const Members& members, const std::string& indent)
{
    std::vector<std::string> lines;
    for (const Member& member : members)
        lines.push_back(indent + "  \"" + member.name + "\": " + written(row[member.name], member.form));
    return "{\n" + join(lines, ",\n") + "\n" + indent + "}";
}

std::string document(const Value& listing)
{
    std::vector<std::string> records;
    for (const Value& record : listing["records"].list())
        records.push_back("    " + object(record, kRecord, "    "));
    std::string text =
        "{\n  \"summary\": " + object(listing["summary"], kSummary, "  ") + ",\n  \"records\": [\n";
    // Joining puts commas only between records, as JSON allows none after the last. With no
    // records the array closes on the next line.
    if (!records.empty()) text += join(records, ",\n") + "\n";
    text += "  ]\n";
    // The message is optional and comes last, so it brings its own comma; without it the text ends
    // properly after the array.
    if (listing["message"]) text += "  ,\"message\": " + quoted(listing["message"].text()) + "\n";
    return text + "}";
}

/// Below the run's own folder, like everything that a device has.
std::string publicFolder()
{
    if (!Device::shared().isAndroidPlatform()) return Files::inHome("");
    std::string own = "Android/data/" + Config::package() + "/files/";
    // Tried in this order, and the first folder that takes a file wins. The shared roots come
    // before the program's own folder on the same storage.
    for (const std::string& name :
         {std::string("sdcard/"), std::string("storage/emulated/0/"), "sdcard/" + own,
          "storage/emulated/0/" + own, std::string("data/local/tmp/")}) {
        // A trial write shows whether the folder can be used at this moment. The second write
        // empties the probe again, and both must succeed. This happens anew at each call.
        std::string probe = Files::inHome(name + ".download_test");
        if (Files::writePath(probe, "test") && Files::writePath(probe, "")) return Files::inHome(name);
    }
    return Files::inHome("");
}

} // namespace

// On Android even asking for the path writes probe files, through publicFolder(). The name is
// appended as it stands; write() checks it beforehand.
std::string recordsFile::path(const std::string& name)
{
    return publicFolder() + name;
}

std::string recordsFile::write(const std::string& name, const Value& listing)
{
    // Refused before anything is built or probed, because the name becomes part of a path.
    if (!Files::isSafeName(name)) return {};
    std::string text = document(listing);
    std::string file = path(name);
    if (Files::writePath(file, text)) {
        logs::debug("Download records written to: " + file);
        logs::debug("ADB download command: adb pull " + file);
        return file;
    }
    // A folder that passed the probe may still refuse the real file, so the same text is tried
    // once more in the run's own folder.
    file = Files::inHome(name);
    if (Files::writePath(file, text)) {
        logs::debug("Download records written to (fallback): " + file);
        logs::debug("Note: This path may require root access for adb pull");
        return file;
    }
    logs::debug("Failed to write file: " + file);
    return {};
}
